import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { useForeground } from '../../core/useForeground';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { SwitchMark } from '../../ui/Check';
import type { IconName } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { MenuCard, MenuGroup, MenuRow, menuColours } from '../../ui/kits/riderMenuKit';
import { StateNote } from '../../ui/kits/walletKit';
import { Pill } from '../../ui/Pill';
import { NotLoaded, RiderSettingsFrame, SaveStatus } from './settingsKit';
import { trackingPreferences } from './trackingPreferences';
import { useChoices } from './useChoices';

type Props = { api: ApiClient; onBack: () => void; onPrivacy: () => void };

export function RiderTracking({ api, ...page }: Props) {
  const choices = useChoices(api, trackingPreferences, {
    other: 'This choice is unconfirmed. Retry to check what was saved.',
  });
  const load = useEffectEvent(choices.refresh);
  useEffect(() => load(), []);
  useForeground(choices.refresh);
  return <RiderTrackingView {...choices} {...page} />;
}

type ViewProps = Omit<ReturnType<typeof useChoices<'analytical' | 'targeting'>>, 'refresh'> &
  Omit<Props, 'api'>;

export function RiderTrackingView({ values, load, news, locked, choose, retry, ...page }: ViewProps) {
  return (
    <RiderSettingsFrame
      page="tracking"
      onBack={page.onBack}
      footer={news.state === 'idle' ? null : <SaveStatus {...news} onRetry={retry} />}
    >
      <Txt muted>Optional choices can be changed at any time.</Txt>
      {load === 'loading' && !values ? <StateNote loading text="Loading your saved choices…" /> : null}
      {load === 'error' ? (
        <NotLoaded
          text="Your saved tracking choices couldn’t be loaded. Optional collection stays off."
          label="Retry tracking preferences"
          onRetry={retry}
        />
      ) : null}
      <TrackingCard
        required
        title="Necessary tracking"
        description="Required to keep Vuro working securely."
        icon="lock"
        value
        disabled
        onChange={() => undefined}
      />
      <TrackingCard
        title="Analytical tracking"
        description="Help us understand app performance and improve your experience."
        icon="chartBars"
        value={values?.analytical ?? false}
        disabled={locked}
        onChange={() => choose('analytical')}
      />
      <TrackingCard
        title="Targeting tracking"
        description="Allow optional tracking for personalised advertising."
        icon="target"
        value={values?.targeting ?? false}
        disabled={locked}
        onChange={() => choose('targeting')}
      />
      <MenuGroup>
        <MenuRow title="Privacy Notice" icon="document" last onPress={page.onPrivacy} />
      </MenuGroup>
      <Txt as="small" muted>
        Optional analytics and advertising are currently inactive. Your choices are saved for your account.
      </Txt>
      <Txt as="small" muted>
        These choices are separate from camera, location and notification permissions.
      </Txt>
    </RiderSettingsFrame>
  );
}

type CardProps = {
  title: string;
  description: string;
  icon: IconName;
  value: boolean;
  required?: boolean;
  disabled: boolean;
  onChange: () => void;
};

const TrackingCard = ({ title, description, icon, value, required, disabled, onChange }: CardProps) => (
  <MenuCard
    role="switch"
    label={required ? `${title}, required` : title}
    hint={
      required
        ? 'Required for the service and cannot be switched off'
        : 'Save this optional tracking preference'
    }
    value={description}
    checked={value}
    disabled={disabled}
    // The text stays easy to read: only the switch itself fades.
    dim={[1, 0.75]}
    onPress={onChange}
  >
    <IconTile icon={icon} size={44} color={required ? menuColours.blue : menuColours.ink} />
    <View style={styles.texts}>
      <View style={styles.title}>
        <Txt as="value" style={styles.shrink}>
          {title}
        </Txt>
        {required ? <Pill text="Required" /> : null}
      </View>
      <Txt as="small" muted>
        {description}
      </Txt>
    </View>
    <View style={disabled && styles.faded}>
      <SwitchMark on={value} />
    </View>
  </MenuCard>
);

const styles = StyleSheet.create({
  texts: { flex: 1, gap: space.xs },
  title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.s },
  shrink: { flexShrink: 1 },
  faded: { opacity: 0.45 },
});
