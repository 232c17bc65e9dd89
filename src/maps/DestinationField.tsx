import { StyleSheet, TextInput, View } from 'react-native';
import { noRing } from '../ui/base/noRing';
import { Press } from '../ui/base/Press';
import { radius, shared, space, tones } from '../ui/base/tokens';
import { Icon, type IconName } from '../ui/Icon';

type Props = {
  kind: 'pickup' | 'destination' | 'stop';
  label: string;
  text: string;
  active: boolean;
  disabled: boolean;
  onFocus: () => void;
  onChange: (text: string) => void;
  onMap: () => void;
  /** Stops only. */
  onRemove?: () => void;
};

const placeholders = {
  pickup: 'Current location',
  destination: 'Search destination',
  stop: 'Search stop',
};

export function DestinationField({ kind, label, text, active, disabled, onRemove, ...on }: Props) {
  const what = label.toLowerCase();
  return (
    <View style={[styles.field, active && styles.active]}>
      {kind === 'pickup' ? (
        <View style={styles.halo}>
          <View style={styles.dot} />
        </View>
      ) : (
        <Icon name="pin" color={tones.plan.accent} />
      )}
      <TextInput
        aria-label={label}
        value={text}
        placeholder={placeholders[kind]}
        placeholderTextColor={tones.plan.muted}
        readOnly={disabled}
        autoCorrect={false}
        maxLength={200}
        returnKeyType="search"
        onFocus={on.onFocus}
        onChangeText={on.onChange}
        style={[styles.input, noRing]}
      />
      {text ? (
        <Tool icon="close" label={`Clear ${what}`} disabled={disabled} onPress={() => on.onChange('')} />
      ) : null}
      {onRemove ? (
        <Tool icon="trash" label={`Remove ${what}`} disabled={disabled} onPress={onRemove} />
      ) : null}
      <View style={styles.divider} />
      <Tool icon="pin" label={`Choose ${what} on map`} disabled={disabled} onPress={on.onMap} />
    </View>
  );
}

function Tool({ icon, ...press }: { icon: IconName; label: string; disabled: boolean; onPress: () => void }) {
  return (
    <Press {...press} style={styles.tool}>
      <Icon name={icon} size={20} color={tones.plan.accent} />
    </Press>
  );
}

const styles = StyleSheet.create({
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    minHeight: 52,
    paddingLeft: space.m,
    borderWidth: 1,
    borderColor: shared.edge,
    borderRadius: radius.m,
    backgroundColor: shared.white,
  },
  active: { borderColor: tones.plan.accent, boxShadow: `0 0 0 1px ${tones.plan.accent}` },
  halo: {
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#D6E7FE',
  },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: tones.plan.accent },
  input: { flex: 1, minWidth: 0, minHeight: 48, fontSize: 16, color: tones.plan.ink },
  tool: { alignItems: 'center' },
  divider: { width: 1, height: 24, backgroundColor: tones.plan.line },
});
