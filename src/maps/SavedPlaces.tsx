import { useRef, useState } from 'react';
import { type HostInstance, Keyboard, View } from 'react-native';
import { useRest } from '../core/resting';
import { useAction } from '../core/useAction';
import { Txt } from '../ui/base/Txt';
import { Button, Copy, ErrorNotice, Heading, styles } from '../ui/kits/riderKit';
import { Group, ListRow } from '../ui/page/layout';
import { useReveal } from '../ui/page/Scroll';
import { type PlaceKind, placeKinds, placesStore, type SavedPlace } from './placesStore';
import { type PlaceDraft, SavedPlaceForm } from './SavedPlaceForm';
import { useSavedPlaces } from './useSavedPlaces';

type Props = { userId: string; initialKind?: string };

export function SavedPlaces({ userId, initialKind = 'favourite' }: Props) {
  const places = useSavedPlaces(userId);
  const { busy, error, run } = useAction();
  const [draft, setDraft] = useState<PlaceDraft | null>(null);
  const [removing, setRemoving] = useState('');
  useRest(() => setRemoving(''));
  const [done, setDone] = useState('');

  const page = useRef<HostInstance>(null);
  const reveal = useReveal();

  // The outcome stands at the top, and a long list or the form may have pushed that out of sight.
  const act = async (action: () => Promise<void>) => {
    Keyboard.dismiss();
    await run(action);
    reveal(page.current);
  };
  const open = (next: PlaceDraft) => {
    setDone('');
    setDraft(next);
  };
  const save = (next: PlaceDraft) =>
    act(async () => {
      const { point } = next;
      if (!point) return;
      await placesStore.save(userId, { ...next, point });
      setDraft(null);
      setDone('Place saved on this phone.');
    });
  const remove = (id: string) =>
    act(async () => {
      setDone('');
      await placesStore.remove(userId, id);
      setRemoving('');
      setDone('Saved place removed.');
    });

  return (
    <View ref={page} style={styles.stack}>
      <Copy muted>Home, Work and favourites · saved on this phone</Copy>
      <ErrorNotice message={places.error || error} />
      {done ? <Txt live>{done}</Txt> : null}
      <Group>
        {places.data.map((place) => (
          <PlaceRow
            key={place.id}
            place={place}
            busy={busy}
            removing={place.id === removing}
            onEdit={() => open(place)}
            onAsk={(asked) => setRemoving(asked ? place.id : '')}
            onRemove={() => remove(place.id)}
          />
        ))}
        {places.data.length === 0 ? (
          <View style={{ padding: 18, gap: 4 }}>
            <Heading>No saved places yet</Heading>
            <Copy muted>Add a place to choose it quickly next time.</Copy>
          </View>
        ) : null}
      </Group>
      <Button
        title="Add saved place"
        disabled={busy || draft !== null}
        onPress={() => open(newPlace(initialKind))}
      />
      {draft ? (
        <SavedPlaceForm
          key={draft.id ?? 'new'}
          initial={draft}
          busy={busy}
          onSave={save}
          onCancel={() => setDraft(null)}
        />
      ) : null}
    </View>
  );
}

function newPlace(asked: string): PlaceDraft {
  const kind = placeKinds.find((each) => each === asked) ?? 'favourite';
  return { kind, name: { home: 'Home', work: 'Work', favourite: '' }[kind], point: null };
}

const icons = { home: 'home', work: 'work', favourite: 'star' } as const satisfies Record<PlaceKind, string>;

type RowProps = {
  place: SavedPlace;
  busy: boolean;
  removing: boolean;
  onEdit: () => void;
  onAsk: (asked: boolean) => void;
  onRemove: () => void;
};
const PlaceRow = ({ place: { kind, name, point }, busy, removing, onEdit, onAsk, onRemove }: RowProps) => (
  <View>
    <ListRow
      title={name}
      subtitle={point.address}
      icon={icons[kind]}
      label={`Edit saved place ${name}`}
      onPress={onEdit}
    />
    <View style={{ padding: 14, gap: 10 }}>
      <Button secondary title={`Remove saved place ${name}`} disabled={busy} onPress={() => onAsk(true)} />
      {removing ? (
        <>
          <Copy>Remove {name} from this phone?</Copy>
          <Button danger title="Confirm place removal" disabled={busy} final onPress={onRemove} />
          <Button secondary title="Keep saved place" onPress={() => onAsk(false)} />
        </>
      ) : null}
    </View>
  </View>
);
