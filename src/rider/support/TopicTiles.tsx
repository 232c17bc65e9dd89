import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import type { supportTopics } from './supportModel';

const { accent, ink, muted } = tones.journey;

type Props = {
  topics: typeof supportTopics;
  /** The chosen topic, in a form. Without this, a press opens the topic's own page. */
  chosen?: string | null;
  onPress: (code: string) => void;
};

/** What a case may be about, two in a row, or one where the text is large. */
export function TopicTiles({ topics, chosen, onPress }: Props) {
  const flexBasis = 140 * Math.min(useWindowDimensions().fontScale, 2);
  const leads = chosen === undefined;
  return (
    <View style={styles.tiles}>
      {topics.map(([code, label, icon]) => (
        <View key={code} style={{ flexGrow: 1, flexBasis }}>
          <Press
            label={label}
            selected={leads ? undefined : code === chosen}
            onPress={() => onPress(code)}
            style={[styles.tile, code === chosen && styles.chosen]}
          >
            <Icon name={icon} size={23} color={ink} />
            <Txt as="small" style={styles.label}>
              {label}
            </Txt>
            {leads ? <Icon name="chevron" size={16} color={muted} /> : null}
          </Press>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  tile: {
    flexGrow: 1,
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    borderWidth: 1,
    borderColor: shared.edge,
    borderRadius: radius.m,
  },
  // The wider edge lies outside, so that nothing moves.
  chosen: { borderColor: accent, boxShadow: `0 0 0 1px ${accent}`, backgroundColor: shared.info.fill },
  label: { flex: 1 },
});
