import { ActivityIndicator, View } from 'react-native';
import { Box } from '../ui/base/Box';
import { Notice } from '../ui/base/Notice';
import { Txt } from '../ui/base/Txt';
import { space, tones } from '../ui/base/tokens';
import { NearbyCard, ResultRow } from './destinationRows';
import type { PlaceChoice, Suggestion } from './placeSearch';

type Props = {
  searching: boolean;
  places: readonly PlaceChoice[];
  suggestions: readonly Suggestion[];
  nearby: readonly PlaceChoice[];
  nearbyLoading: boolean;
  error: string;
  /** The search has ended without a place. */
  empty: boolean;
  disabled: boolean;
  onPlace: (place: PlaceChoice) => void;
  onSuggestion: (suggestion: Suggestion) => void;
};

/** What the search for the active field has found, or the places near the pickup while nothing is typed. */
export function DestinationResults({ searching, places, suggestions, nearby, disabled, ...props }: Props) {
  return (
    <>
      {searching ? <Waiting text="Finding places…" /> : null}
      {!searching && props.empty ? (
        <Txt muted live>
          No place was found. Check the spelling, add a suburb or town, or choose it on the map.
        </Txt>
      ) : null}
      {!searching && places.length > 0 ? (
        <Box border={tones.plan.line} gap={0}>
          <Txt as="heading" header>
            Places
          </Txt>
          <Txt as="small" muted>
            Named places matching your search
          </Txt>
          {places.map((place) => (
            <ResultRow key={place.id} {...place} disabled={disabled} onPress={() => props.onPlace(place)} />
          ))}
        </Box>
      ) : null}
      {!searching && suggestions.length > 0 ? (
        <Box border={tones.plan.line} gap={0}>
          {suggestions.map((suggestion) => (
            <ResultRow
              key={suggestion.mapbox_id}
              name={suggestion.name}
              subtitle={suggestion.place_formatted}
              maki={suggestion.maki}
              categories={suggestion.poi_category}
              disabled={disabled}
              onPress={() => props.onSuggestion(suggestion)}
            />
          ))}
        </Box>
      ) : null}
      {props.nearbyLoading || nearby.length > 0 ? (
        <View style={{ gap: space.s }}>
          <Txt as="heading" header>
            Suggested nearby
          </Txt>
          <Txt as="small" muted>
            Suggested places near your pickup
          </Txt>
          {props.nearbyLoading ? <Waiting text="Finding places near your pickup…" /> : null}
          {nearby.map((place) => (
            <NearbyCard key={place.id} {...place} disabled={disabled} onPress={() => props.onPlace(place)} />
          ))}
        </View>
      ) : null}
      <Notice mood="bad" text={props.error} />
    </>
  );
}

const Waiting = ({ text }: { text: string }) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: space.s }}>
    <ActivityIndicator color={tones.plan.accent} aria-hidden />
    <Txt muted live>
      {text}
    </Txt>
  </View>
);
