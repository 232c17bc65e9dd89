import { use, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '../base/Press';
import { ToneProvider, Txt } from '../base/Txt';
import { shared, space, tones } from '../base/tokens';
import { Icon } from '../Icon';
import { BackArrow } from '../page/BackArrow';
import { FootedPage } from '../page/FootedPage';
import { HelpContext } from '../page/PageBoundary';
import { SafeArea } from '../page/SafeArea';
import type { ScrollHandle } from '../page/Scroll';
import { TopBar } from '../page/TopBar';
import { ChooseRideSheet, type ChooseRideSheetProps } from './ChooseRideSheet';

export type PlanScreenProps = Pick<
  ChooseRideSheetProps,
  'backLabel' | 'onBack' | 'disabled' | 'footer' | 'children' | 'resetKey'
> & {
  title: string;
  /** Stands above the title. */
  step: string;
  /** The page on which places are searched has a head of its own. */
  destinationEntry?: boolean;
  /** When the ride is to come, if not now */
  pickupTime?: string;
  onLater?: () => void;
  /** Makes it the map with the rides to choose from in a sheet; `children` is then the list of them. */
  chooseRide?: Pick<ChooseRideSheetProps, 'map' | 'selected'>;
};

/** One step of planning a ride. It fills a layer of the kind `bleed`. */
export const PlanScreen = ({ chooseRide, ...step }: PlanScreenProps) => (
  <ToneProvider value={tones.plan}>
    {chooseRide ? <ChooseRideSheet {...step} {...chooseRide} /> : <StepPage {...step} />}
  </ToneProvider>
);

function StepPage({ footer, children, resetKey, ...head }: Omit<PlanScreenProps, 'chooseRide'>) {
  const page = useRef<ScrollHandle>(null);
  const toTop = useEffectEvent((_key: unknown) => page.current?.toTop());
  useEffect(() => toTop(resetKey), [resetKey]);
  return (
    <SafeArea>
      <FootedPage
        scroll={page}
        top={head.destinationEntry ? <EntryHead {...head} /> : <StepHead {...head} />}
        footer={footer}
      >
        {children}
      </FootedPage>
    </SafeArea>
  );
}

type HeadProps = Pick<
  PlanScreenProps,
  'title' | 'step' | 'backLabel' | 'onBack' | 'disabled' | 'pickupTime' | 'onLater'
>;

const EntryHead = ({ backLabel, onBack, disabled, pickupTime, onLater }: HeadProps) => (
  <TopBar
    title="Where to?"
    centred
    backLabel={backLabel}
    onBack={onBack}
    disabled={disabled}
    right={
      <Press
        label={pickupTime ? `${pickupTime}: change the pickup time` : 'Later: schedule this ride'}
        disabled={disabled || !onLater}
        onPress={() => onLater?.()}
        style={styles.later}
      >
        <Icon name="calendar" size={18} color={tones.plan.accent} />
        <Txt as="small" color={tones.plan.accent} style={styles.laterText}>
          {pickupTime || 'Later'}
        </Txt>
      </Press>
    }
  />
);

function StepHead({ title, step, backLabel, onBack, disabled }: HeadProps) {
  return (
    <View style={styles.head}>
      <BackArrow
        label={backLabel}
        color={tones.plan.ink}
        disabled={disabled}
        onPress={onBack}
        style={styles.back}
      />
      <View style={styles.titles}>
        <Txt as="small" muted>
          {step}
        </Txt>
        <Txt as="title" header>
          {title}
        </Txt>
      </View>
      {use(HelpContext)}
    </View>
  );
}

const styles = StyleSheet.create({
  later: { flexDirection: 'row', alignItems: 'center', gap: space.xs, paddingHorizontal: space.s },
  // A day and its time stand one below the other where text is large.
  laterText: { maxWidth: 112, fontWeight: '600' },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    backgroundColor: shared.white,
  },
  back: { borderRadius: 22, backgroundColor: '#F1F4F9' },
  titles: { flex: 1 },
});
