/*
 * Draws a page of special rides as radio choices, of which one at most is marked. Props say which
 * ride is applied and which are on offer, while the page keeps a draft of its own that starts at
 * the applied ride and reaches the caller through Apply. Clearing and going back call the caller
 * directly and leave the draft alone. One helper turns availability and party size into the props
 * that cards and rows spread onto their pressable.
 */
import { type ReactNode, useState } from 'react';
import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Press } from '../../../ui/base/Press';
import { ToneProvider, Txt } from '../../../ui/base/Txt';
import { radius, shared, space, tones } from '../../../ui/base/tokens';
import { RadioMark } from '../../../ui/Check';
import { Icon, type IconName } from '../../../ui/Icon';
import { IconTile } from '../../../ui/IconTile';
import { PlanButton, PlanSection } from '../../../ui/kits/planKit';
import { ErrorNotice } from '../../../ui/kits/riderKit';
import { Layer } from '../../../ui/layers/Layer';
import { FootedPage } from '../../../ui/page/FootedPage';
import { TopBar } from '../../../ui/page/TopBar';
import { ServicePicture } from '../../home/ServicePicture';
import type { WomenRide } from '../plan';
import type { SpecialRide } from '../rideFilters';

type PageProps = {
  passengers: number;
  assistedAvailable: boolean;
  assistedSelected: boolean;
  bakkieAvailable: boolean;
  bakkieSelected: boolean;
  /**
   * Null when no Women ride is applied.
   */
  womenValue: WomenRide | null;
  womenAvailable: boolean;
  /** Why there are no Women rides for this rider. */
  womenReason?: string;
  /** Why the last choice was refused. */
  error: string;
  /**
   * Locks all the choices and both footer buttons, but not the way back.
   */
  disabled?: boolean;
  onClose: () => void;
  /**
   * Gets the drafted ride. The page does not close itself afterwards, so that is up to the caller,
   * who can also keep it open and pass an error.
   */
  onApply: (choice: SpecialRide) => void;
  onClear: () => void;
};

export const RiderSpecialRides = ({ visible, ...page }: PageProps & { visible: boolean }) => (
  <Layer open={visible} label="Special rides" onClose={page.onClose}>
    <SpecialRidesPage {...page} />
  </Layer>
);

const pink = { ink: '#C2258A', fill: '#FFF0FA' };

/** One special kind of ride at a time, and who may have it. */
export function SpecialRidesPage({ passengers, disabled = false, ...props }: PageProps) {
  // Folds three props into one value, and the order decides if more than one is set: assisted
  // comes before bakkie, and bakkie before Women. With assistedSelected true and womenValue
  // 'WOMEN_PLUS' the result is 'ASSISTED'; with none set it is null, which hides the clear button.
  const applied: SpecialRide | null = props.assistedSelected
    ? 'ASSISTED'
    : props.bakkieSelected
      ? 'BAKKIE'
      : props.womenValue;
  // The applied ride is read on the first render only. Later props do not move the mark; the draft
  // starts afresh when the page is mounted again.
  const [chosen, setChosen] = useState(applied);
  // The mark does not depend on open, so an applied ride that is no longer on offer still shows as
  // chosen while it cannot be pressed. Callers fold the seat limit into open: with 4 passengers
  // the bakkie test 4 <= 3 fails, and its card is disabled even if the tier is available.
  const choice = (kind: SpecialRide, open: boolean) => ({
    checked: chosen === kind,
    disabled: disabled || !open,
    // Changes the draft alone; the caller hears nothing until Apply.
    onPress: () => setChosen(kind),
  });
  return (
    <ToneProvider value={tones.plan}>
      <FootedPage
        top={
          <TopBar title="Special rides" centred backLabel="Back to Choose a ride" onBack={props.onClose} />
        }
        footer={
          <>
            {applied ? (
              <PlanButton secondary title="Clear special ride" disabled={disabled} onPress={props.onClear} />
            ) : null}
            <PlanButton
              title="Apply"
              label="Apply special ride"
              disabled={disabled || !chosen}
              onPress={() => chosen && props.onApply(chosen)}
            />
          </>
        }
      >
        <ErrorNotice message={props.error} />
        <Card
          {...choice('ASSISTED', props.assistedAvailable)}
          icon="heart"
          title="Assisted"
          text="Extra mobility support with a CARE-capable Driver and approved vehicle."
          notes={[
            'No medical or wheelchair-accessibility promise · no added surcharge.',
            !props.assistedAvailable && 'No standard passenger category is available right now.',
          ]}
          picture={<ServicePicture kind="assisted" width={148} height={104} />}
          badge="Reference placeholder"
        />
        <Card
          {...choice('BAKKIE', props.bakkieAvailable && passengers <= 3)}
          icon="pickupTruck"
          title="Bakkie Passenger"
          text="Up to 3 passengers · actual passenger-seat capacity applies."
          notes={[
            passengers > 3
              ? 'Reduce the passenger count yourself to 3 or fewer.'
              : !props.bakkieAvailable && 'No Bakkie Passenger tier is available right now.',
          ]}
          picture={<Image source={bakkie} resizeMode="contain" style={styles.bakkie} aria-hidden />}
          badge="Mockup-reference Bakkie image"
        />
        <PlanSection title="Women rides">
          <View style={styles.rows}>
            <WomenRow
              {...choice('WOMEN_PLUS', props.womenAvailable && passengers <= 2)}
              icon="shield"
              title="Women+"
              text="Economy · 2 passengers"
            />
            <WomenRow
              {...choice('WOMEN_PLUS_PLUS', props.womenAvailable && passengers <= 3)}
              icon="crown"
              title="Women++"
              text="Comfort · 3 passengers"
            />
          </View>
          <Note
            icon="users"
            text="Female riders are matched with Women-eligible female drivers for Women+ and Women++."
          />
          {props.womenReason && !props.womenAvailable ? <Note icon="info" text={props.womenReason} /> : null}
          <Note
            icon="info"
            text="Availability depends on your area and the current eligible Driver supply."
          />
        </PlanSection>
      </FootedPage>
    </ToneProvider>
  );
}

/**
 * The bundler resolves this path at build time, so it must stay a literal string. Standing below
 * the component is fine, because the page renders only after the module has loaded.
 */
const bakkie = require('../../../../assets/bakkie-passenger-nobadge-v0990.png');

/**
 * The last three fields are what the choice helper returns; the callers write out the rest.
 */
type ChoiceProps = {
  icon: IconName;
  title: string;
  text: string;
  checked: boolean;
  disabled: boolean;
  onPress: () => void;
};

type CardProps = ChoiceProps & {
  /**
   * False entries come from conditions written with && and are skipped when drawn. The texts serve
   * as React keys, so they must differ within a card.
   */
  notes: readonly (string | false)[];
  picture: ReactNode;
  /** Says that the picture shows no real car or driver. */
  badge: string;
};

/**
 * The rest object carries checked, disabled and onPress to the pressable as they are. The whole
 * card is one radio named by its title alone, and the tests find it by that name.
 */
function Card({ icon, title, text, notes, picture, badge, ...press }: CardProps) {
  // The text column's basis grows with the reader's font size: 140 at scale 1, 280 at scale 2. As
  // the row may wrap, the 150 wide picture drops below the text once both no longer fit side by
  // side, instead of squeezing large words.
  const { fontScale } = useWindowDimensions();
  return (
    <Press {...press} role="radio" label={title} style={[styles.card, press.checked && styles.chosen]}>
      <View style={styles.title}>
        <Icon name={icon} color={tones.plan.accent} />
        <Txt as="heading" style={styles.texts}>
          {title}
        </Txt>
        <RadioMark on={press.checked} />
      </View>
      <View style={styles.about}>
        <View style={[styles.words, { flexBasis: 140 * fontScale }]}>
          <Txt as="small">{text}</Txt>
          {notes.map((note) =>
            note ? (
              <Txt key={note} as="caption" muted>
                {note}
              </Txt>
            ) : null,
          )}
        </View>
        <View style={styles.picture}>
          {picture}
          <Txt as="caption" muted center>
            {badge}
          </Txt>
        </View>
      </View>
    </Press>
  );
}

/**
 * Has no notes of its own, since the reason for missing Women rides is shown once below both rows.
 */
const WomenRow = ({ icon, title, text, ...press }: ChoiceProps) => (
  <Press {...press} role="radio" label={title} style={[styles.row, press.checked && styles.chosen]}>
    <IconTile icon={icon} size={40} iconSize={20} color={pink.ink} fill={pink.fill} />
    <View style={styles.texts}>
      <Txt as="value">{title}</Txt>
      <Txt as="small" muted>
        {text}
      </Txt>
    </View>
    <RadioMark on={press.checked} />
  </Press>
);

/**
 * The text takes the remaining width, so long sentences wrap beside the icon and not under it.
 */
const Note = ({ icon, text }: { icon: IconName; text: string }) => (
  <View style={styles.note}>
    <Icon name={icon} size={18} color={tones.plan.muted} />
    <Txt as="small" muted style={styles.texts}>
      {text}
    </Txt>
  </View>
);

/**
 * Spread into both card and row while the style sheet is being built, so it has to be defined
 * above it.
 */
const edge = { borderWidth: 1, borderColor: tones.plan.line, borderRadius: radius.l };

const styles = StyleSheet.create({
  card: { ...edge, gap: space.s, padding: space.l },
  chosen: { borderColor: tones.plan.accent, backgroundColor: shared.info.fill },
  about: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
  words: { flexGrow: 1, flexShrink: 1, gap: space.xs },
  title: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  texts: { flex: 1 },
  picture: { width: 150, alignItems: 'center' },
  bakkie: { width: 150, height: 86 },
  rows: { gap: space.s },
  row: {
    ...edge,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    padding: space.m,
  },
  note: { flexDirection: 'row', gap: space.s },
});
