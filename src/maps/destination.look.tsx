import { View } from 'react-native';
import type { Looks } from '../ui/look/Stage';
import { DestinationField } from './DestinationField';
import { DestinationResults } from './DestinationResults';
import { AddStop, CurrentLocation } from './destinationRows';
import type { PlaceChoice } from './placeSearch';

const act = () => undefined;
const field = { active: false, disabled: false, onFocus: act, onChange: act, onMap: act };
const place = (name: string, maki: string, subtitle = 'Hatfield, Pretoria'): PlaceChoice => ({
  id: name,
  name,
  subtitle,
  point: { lat: -25.75, lng: 28.24, address: name },
  maki,
});
const places = [
  place('University of Pretoria', 'college'),
  place(
    'Hatfield Station',
    'rail',
    'Corner of Grosvenor and Arcadia Street, Hatfield, Pretoria, Gauteng, South Africa',
  ),
  place('A shopping centre whose name is longer than any line can be', 'shop'),
];
const results = {
  searching: false,
  places: [],
  suggestions: [],
  nearby: [],
  nearbyLoading: false,
  error: '',
  empty: false,
  disabled: false,
  onPlace: act,
  onSuggestion: act,
};
const pad = { padding: 16, gap: 12 };

export default {
  fields: (
    <View style={pad}>
      <DestinationField
        {...field}
        kind="pickup"
        label="Pickup"
        text="12 Church Street, Pretoria Central, Pretoria"
      />
      <DestinationField {...field} kind="destination" label="Destination" text="" active />
      <DestinationField {...field} kind="stop" label="Stop 1" text="Brooklyn Mall" onRemove={act} />
      <DestinationField {...field} kind="stop" label="Stop 2" text="" onRemove={act} disabled />
      <AddStop disabled={false} onPress={act} />
      <CurrentLocation disabled={false} onPress={act} />
    </View>
  ),
  found: (
    <View style={pad}>
      <DestinationResults {...results} places={places} />
    </View>
  ),
  nearby: (
    <View style={pad}>
      <DestinationResults {...results} nearby={places} />
    </View>
  ),
  'nothing found': (
    <View style={pad}>
      <DestinationResults {...results} empty />
    </View>
  ),
  waiting: (
    <View style={pad}>
      <DestinationResults
        {...results}
        searching
        nearbyLoading
        error="Live place search is unavailable. You can still choose a place on the map."
      />
    </View>
  ),
} satisfies Looks;
