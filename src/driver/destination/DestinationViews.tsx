import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useClockValue } from '../../core/useClock';
import { Field } from '../../ui/base/Field';
import { Notice } from '../../ui/base/Notice';
import { Row } from '../../ui/base/Row';
import { Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { Switch } from '../../ui/Check';
import { Icon, type IconName } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { DriverAction, DriverPanel, VURO_PALE } from '../../ui/kits/driverKit';
import type { Tab } from '../../ui/page/TabBar';
import { SearchPicker } from '../../ui/SearchPicker';
import { TextLink } from '../../ui/TextLink';
import { type DestinationSettings, dayLabel, isSaved, mostDays, type PlaceDraft } from './destination';
import { PlaceSearch } from './PlaceSearch';
import type { DestinationState } from './useDestination';

export type PageProps = Omit<DestinationState, 'back' | 'pin' | 'removePlace'> & {
  onBack: () => void;
  onTab: (tab: Tab) => void;
  /** Chooses on the map. */
  onPin: () => void;
  onRemove: () => void;
};
type Loaded = PageProps & { settings: DestinationSettings };

export function SetupView(page: Loaded) {
  const { settings, choice, choose, edit, openAutomatic } = page;
  const kept = (kind: 'home' | 'work', name: string, icon: IconName) => {
    const point = settings[kind];
    return (
      <Place
        icon={icon}
        title={point ? name : `Add ${name}`}
        address={point?.address}
        onPress={() => (point ? choose({ label: name, point }) : edit(kind))}
        onEdit={point ? () => edit(kind) : undefined}
        editLabel={`Edit ${name}`}
      />
    );
  };
  return (
    <>
      <Txt muted>Get trip requests heading your way.</Txt>
      <PlaceSearch
        label="Where are you heading?"
        value={choice?.point ?? null}
        onChange={(point) => choose(point && { label: point.address, point })}
        onPin={page.onPin}
      />
      {choice ? null : <Txt>Choose a destination to start.</Txt>}
      <View>
        <Txt as="heading" header>
          Saved places
        </Txt>
        {kept('home', 'Home', 'home')}
        {kept('work', 'Work', 'work')}
        {settings.favourites.map(({ id, name, point }) => (
          <Place
            key={id}
            icon="star"
            title={name}
            address={point.address}
            onPress={() => choose({ label: name, point })}
            onEdit={() => edit('favourite', id)}
            editLabel={`Edit ${name}`}
          />
        ))}
        <Place icon="plus" title="Add Favourite" onPress={() => edit('favourite')} />
        <Place icon="home" title="Automatic Home destination" onPress={openAutomatic} />
      </View>
      <ArriveBy {...page} />
      {settings.is_online === false ? (
        <Notice mood="warn" text="Go online before setting a destination." />
      ) : null}
    </>
  );
}

type PlaceProps = {
  icon: IconName;
  title: string;
  address?: string;
  onPress: () => void;
  onEdit?: () => void;
  editLabel?: string;
};
const Place = ({ icon, title, address, onPress, onEdit, editLabel }: PlaceProps) => (
  <View style={styles.row}>
    <View style={styles.grow}>
      <Row
        last
        title={title}
        detail={address}
        lead={<Icon name={icon} color={tones.driver.accent} />}
        end={onEdit ? undefined : <Icon name="chevron" size={17} color={tones.driver.accent} />}
        onPress={onPress}
      />
    </View>
    {onEdit ? <TextLink title="Edit" label={editLabel} onPress={onEdit} /> : null}
  </View>
);

function ArriveBy({ arrival, arrive }: Loaded) {
  const { wanted, day, time } = arrival;
  const [choosing, setChoosing] = useState(false);
  const today = useClockValue((now) => new Date(now).setHours(12, 0, 0, 0));
  const days = Array.from({ length: mostDays + 1 }, (_, offset) => ({
    id: String(offset),
    title: dayLabel(offset, today),
  }));
  return (
    <DriverPanel>
      <View style={styles.row}>
        <Icon name="clock" color={tones.driver.accent} />
        <View style={styles.grow}>
          <Switch
            label="Arrive by"
            detail="Set a preferred arrival time."
            value={wanted}
            onChange={(on) => arrive({ wanted: on })}
          />
        </View>
      </View>
      {wanted ? (
        <>
          <DriverAction secondary title={dayLabel(day, today)} onPress={() => setChoosing(true)} />
          <Field
            label="Preferred arrival time"
            value={time}
            placeholder="18:30"
            keyboardType="numbers-and-punctuation"
            maxLength={5}
            onChangeText={(text) => arrive({ time: text })}
          />
          <Txt as="small" muted>
            We'll aim to match trips that fit your arrival time. Arrival is not guaranteed.
          </Txt>
        </>
      ) : null}
      <SearchPicker
        open={choosing}
        title="Choose arrival date"
        options={days}
        value={String(day)}
        onSelect={(id) => {
          arrive({ day: Number(id) });
          setChoosing(false);
        }}
        onClose={() => setChoosing(false)}
      />
    </DriverPanel>
  );
}

export const AutomaticHomeView = ({ settings, automatic, switchAutomatic, edit }: Loaded) => (
  <>
    <View style={styles.hero}>
      <IconTile icon="home" size={64} color={tones.driver.accent} fill={VURO_PALE} />
      <Txt as="title" header center>
        Head towards Home automatically
      </Txt>
      <Txt muted center>
        When you have 30 minutes of driving time left, automatically filter new requests towards Home.
      </Txt>
    </View>
    <DriverPanel>
      <Switch label="Enable automatic Home" value={automatic} onChange={switchAutomatic} />
      <Row
        last
        title="Home"
        detail={settings.home?.address ?? 'Add Home to enable this feature.'}
        value="Change"
        lead={<Icon name="home" color={tones.driver.accent} />}
        onPress={() => edit('home')}
      />
    </DriverPanel>
    {[
      'Only if no destination is active',
      'Requires a saved Home address',
      'Applies to new trip requests',
    ].map((text) => (
      <View key={text} style={styles.row}>
        <Icon name="check" size={20} color={tones.driver.accent} />
        <Txt style={styles.grow}>{text}</Txt>
      </View>
    ))}
    <Notice icon="info" text="Your current trip continues unchanged." />
  </>
);

export function EditPlaceView({ settings, place, changePlace, ...page }: Loaded & { place: PlaceDraft }) {
  const { kind, name, point } = place;
  return (
    <>
      <Txt muted>Save this place for quick destination selection.</Txt>
      {kind === 'favourite' ? (
        <Field
          label="Place name"
          accessibilityLabel="Favourite place name"
          value={name}
          placeholder="e.g. Gym"
          maxLength={50}
          onChangeText={(text) => changePlace({ name: text })}
        />
      ) : null}
      <PlaceSearch
        label="Search for an address"
        value={point}
        onChange={(found) => changePlace({ point: found })}
        onPin={page.onPin}
      />
      {point ? (
        <Txt as="small" muted>{`Map pin: ${point.lat.toFixed(5)}, ${point.lng.toFixed(5)}`}</Txt>
      ) : null}
      {isSaved(settings, place) ? (
        <View style={styles.link}>
          <TextLink title="Remove Saved Place" color={shared.danger} onPress={page.onRemove} />
        </View>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  grow: { flex: 1 },
  hero: { alignItems: 'center', gap: space.s },
  link: { alignItems: 'flex-start' },
});
