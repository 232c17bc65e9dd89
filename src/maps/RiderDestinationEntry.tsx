import { useState } from 'react';
import { Keyboard, View } from 'react-native';
import type { ApiClient } from '../core/apiClient';
import type { Point } from '../core/records/trip';
import { space } from '../ui/base/tokens';
import { DestinationField } from './DestinationField';
import { DestinationResults } from './DestinationResults';
import { AddStop, CurrentLocation } from './destinationRows';
import { LocationPicker } from './LocationPicker';
import { useDestinationSearch } from './useDestinationSearch';

export type FieldKey = 'pickup' | 'destination' | `stop-${number}`;

export type DestinationEntryProps = {
  api: ApiClient;
  activeKey: FieldKey;
  pickup: Point | null;
  destination: Point | null;
  stops: readonly (Point | null)[];
  /** What was typed into each field. */
  drafts: Readonly<Partial<Record<FieldKey, string>>>;
  /** The host is busy. */
  disabled: boolean;
  onActive: (key: FieldKey) => void;
  onPoint: (key: FieldKey, point: Point | null) => void;
  onDraft: (key: FieldKey, text: string) => void;
  onAddStop: () => void;
  onRemoveStop: (index: number) => void;
  onLocate: () => void;
  onSelected: (key: FieldKey) => void;
};

const mostStops = 3;

/** Pickup, destination and stops, each found by typing, near the pickup, by position or on the map. */
export function RiderDestinationEntry({ api, activeKey, disabled, ...host }: DestinationEntryProps) {
  const { pickup, destination, stops, drafts } = host;
  const [onMap, setOnMap] = useState<FieldKey | null>(null);

  const fields = [
    { key: 'pickup' as FieldKey, label: 'Pickup', place: pickup },
    { key: 'destination' as FieldKey, label: 'Destination', place: destination },
    ...stops.map((place, index) => ({ key: `stop-${index}` as FieldKey, label: `Stop ${index + 1}`, place })),
  ];
  const place = fields.find(({ key }) => key === activeKey)?.place ?? null;
  const typed = drafts[activeKey] ?? '';
  const search = useDestinationSearch(api, {
    field: activeKey,
    typed,
    place,
    pickup,
    onMap: onMap !== null,
  });
  const chosenOnMap = fields.find(({ key }) => key === onMap);

  const edit = (key: FieldKey, text: string) => {
    search.clearError();
    host.onActive(key);
    host.onDraft(key, text);
    host.onPoint(key, null);
  };
  const fill = (key: FieldKey, point: Point) => {
    search.clearError();
    host.onDraft(key, '');
    host.onPoint(key, point);
    Keyboard.dismiss();
    host.onSelected(key);
  };

  return (
    <View style={{ gap: space.m }}>
      {fields.map(({ key, label, place: chosen }, index) => (
        <DestinationField
          key={key}
          kind={index === 0 ? 'pickup' : index === 1 ? 'destination' : 'stop'}
          label={label}
          text={chosen?.address ?? drafts[key] ?? ''}
          active={key === activeKey}
          disabled={disabled}
          onFocus={() => host.onActive(key)}
          onChange={(text) => edit(key, text)}
          onRemove={index > 1 ? () => host.onRemoveStop(index - 2) : undefined}
          onMap={() => {
            Keyboard.dismiss();
            host.onActive(key);
            setOnMap(key);
          }}
        />
      ))}
      {stops.length < mostStops ? <AddStop disabled={disabled} onPress={host.onAddStop} /> : null}
      {activeKey === 'pickup' && !place && !typed.trim() ? (
        <CurrentLocation disabled={disabled} onPress={host.onLocate} />
      ) : null}
      <DestinationResults
        {...search}
        disabled={disabled}
        onPlace={({ point }) => fill(activeKey, point)}
        onSuggestion={async (suggestion) => {
          const point = await search.confirm(suggestion);
          if (point) fill(activeKey, point);
        }}
      />
      {chosenOnMap ? (
        <LocationPicker
          label={chosenOnMap.label}
          value={chosenOnMap.place}
          onConfirm={(point) => fill(chosenOnMap.key, point)}
          onClose={() => setOnMap(null)}
        />
      ) : null}
    </View>
  );
}
