import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Switch } from '../../ui/Check';
import { H, Info, TitledCard } from '../../ui/kits/driverCards';
import { DriverAction, DriverPanel, VURO_BLUE } from '../../ui/kits/driverKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { TextLink } from '../../ui/TextLink';
import { RouteArt, SectionStep, Status } from './safetyKit';
import type { DezoRuvovState } from './useDezoRuvov';

type Props = DezoRuvovState & { onNavigate: (to: 'about' | 'privacy') => void };

export const DezoRuvovPage = ({ onNavigate, ...state }: Props) => (
  <>
    <RouteArt />
    <H text="A little extra awareness during your trips." />
    <Txt>Get a message if we detect a possible safety issue during an active trip.</Txt>
    <Setting {...state} />
    <H text="What Does DezoRuvov Look For?" />
    <TitledCard title="Prolonged Stop" icon="pin">
      <Txt>An unusually long stop during an active trip may trigger a safety check-in.</Txt>
    </TitledCard>
    <TitledCard title="Unusually Long Trip" icon="clock">
      <Txt>
        If a trip takes significantly longer than expected, DezoRuvov may ask whether everything is okay.
      </Txt>
    </TitledCard>
    <TitledCard title="Meaningful Route Deviation" icon="navigation">
      <Txt>
        If your route changes significantly from the expected journey, DezoRuvov may send a safety check-in.
      </Txt>
    </TitledCard>
    <Info text="These are possible safety signals, not confirmed emergencies. Every stop, delay or change of route does not automatically cause an alert." />
    <H text="How DezoRuvov Works" />
    <SectionStep
      number={1}
      icon="car"
      title="Start Your Trip"
      description="DezoRuvov applies to an in-progress trip when enabled."
    />
    <SectionStep
      number={2}
      icon="search"
      title="Vuro Looks for Possible Safety Signals"
      description="Certain unusual trip patterns may trigger a check-in."
    />
    <SectionStep
      number={3}
      icon="message"
      title="Receive a Safety Check-In"
      description="Vuro asks whether everything is okay."
    />
    <SectionStep
      number={4}
      icon="lock"
      title="Respond to the Check-In"
      description="Your normal Safety PIN can resolve the check-in. Your separate Duress PIN discreetly requests Vuro's configured support flow."
    />
    <Info text="An ordinary incorrect PIN does not resolve the check-in." />
    <TextLink title="Learn More About DezoRuvov" onPress={() => onNavigate('about')} />
    <TitledCard title="Your Privacy Matters" icon="shield">
      <Txt muted>
        DezoRuvov checks for possible safety signals during enabled, in-progress trips. It does not mean every
        delay or route change is an emergency.
      </Txt>
      <TextLink title="View Privacy Notice" onPress={() => onNavigate('privacy')} />
    </TitledCard>
  </>
);

function Setting({ setting, reading, error, busy, notice, unconfirmed, save, refresh }: DezoRuvovState) {
  const { enabled = false } = setting ?? {};
  return (
    <DriverPanel>
      <Switch
        label="DezoRuvov"
        spoken="Enable DezoRuvov during active trips"
        value={enabled}
        disabled={!setting || busy || unconfirmed}
        onChange={save}
      />
      {setting ? (
        <>
          <Status on={enabled} />
          <Txt>
            Vuro monitors your in-progress trip for certain signals that may indicate a safety concern.
          </Txt>
          <Info
            text={
              enabled
                ? 'DezoRuvov is enabled. Vuro may send you a safety check-in if it detects a possible issue during an active trip.'
                : 'DezoRuvov is currently disabled. New DezoRuvov check-in messages will not be issued. An existing check-in remains open until resolved.'
            }
          />
        </>
      ) : (
        <Txt muted>
          {reading
            ? 'Loading your DezoRuvov preference…'
            : 'DezoRuvov setting is unavailable. No setting has been changed.'}
        </Txt>
      )}
      {busy ? (
        <View style={styles.row}>
          <ActivityIndicator color={VURO_BLUE} aria-hidden />
          <Txt muted live>
            Saving setting…
          </Txt>
        </View>
      ) : null}
      {notice ? <Info text={notice} /> : null}
      <ErrorNotice message={error} />
      {unconfirmed ? (
        <Info text="We could not confirm the saved setting. Refresh it before trying again." />
      ) : null}
      {!setting || unconfirmed ? (
        <DriverAction
          title="Refresh DezoRuvov Setting"
          secondary
          disabled={reading || busy}
          onPress={refresh}
        />
      ) : null}
    </DriverPanel>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', alignItems: 'center', gap: space.s } });
