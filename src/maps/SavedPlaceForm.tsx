import { useState } from 'react';
import { View } from 'react-native';
import type { Point } from '../core/records/trip';
import { Field } from '../ui/base/Field';
import { Button, Card, Heading, styles } from '../ui/kits/riderKit';
import { LocationField } from './LocationField';
import type { PlaceKind } from './placesStore';

/** A place while it is written; one that was saved before has an id. */
export type PlaceDraft = { id?: string; kind: PlaceKind; name: string; point: Point | null };

const kinds = [
  ['home', 'Home'],
  ['work', 'Work'],
  ['favourite', 'Favourite'],
] as const;

type Props = {
  initial: PlaceDraft;
  busy: boolean;
  onSave: (draft: PlaceDraft) => void;
  onCancel: () => void;
};

export function SavedPlaceForm({ initial, busy, onSave, onCancel }: Props) {
  const [{ id, kind, name, point }, setDraft] = useState(initial);
  const change = (next: Partial<PlaceDraft>) => setDraft((draft) => ({ ...draft, ...next }));
  return (
    <Card>
      <Heading>{id ? 'Edit place' : 'Save a place'}</Heading>
      <Field
        label="Saved place name"
        autoFocus
        value={name}
        onChangeText={(text) => change({ name: text })}
        maxLength={50}
        editable={!busy}
      />
      <View style={styles.row}>
        {kinds.map(([each, title]) => (
          <Button
            key={each}
            title={title}
            secondary={each !== kind}
            selected={each === kind}
            disabled={busy}
            onPress={() => change({ kind: each })}
          />
        ))}
      </View>
      <LocationField
        label="Saved location"
        value={point}
        onChange={(chosen) => change({ point: chosen })}
        disabled={busy}
      />
      <Button
        title="Save place"
        disabled={busy || !name.trim() || !point}
        onPress={() => onSave({ id, kind, name, point })}
      />
      <Button secondary title="Cancel place edit" disabled={busy} onPress={onCancel} />
    </Card>
  );
}
