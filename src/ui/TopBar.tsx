import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { BackArrow } from './BackArrow';
import { Txt, useTone } from './base/Txt';
import { shared, space } from './base/tokens';

type Props = {
  title: string;
  /** What the page is about, below the title. */
  detail?: string;
  onBack: () => void;
  backLabel?: string;
  /** What stands at the other end, as an icon button. */
  right?: ReactNode;
  centred?: boolean;
  line?: boolean;
  /** Keeps people on the page. */
  disabled?: boolean;
};

/** The head of a page: the way back, its title, and a place at the other end. */
export function TopBar({ title, detail, onBack, backLabel, right, disabled, ...look }: Props) {
  const { centred = false, line = false } = look;
  const tone = useTone();
  return (
    <View style={[styles.bar, line && { borderBottomWidth: 1, borderBottomColor: tone.line }]}>
      <View style={centred && styles.side}>
        <BackArrow label={backLabel} size={24} color={tone.ink} disabled={disabled} onPress={onBack} />
      </View>
      <View style={centred ? styles.centred : styles.title}>
        <Txt as="title" header grow={1.7} center={centred}>
          {title}
        </Txt>
        {detail ? (
          <Txt as="small" muted center={centred}>
            {detail}
          </Txt>
        ) : null}
      </View>
      <View style={centred && [styles.side, styles.right]}>{right}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: space.s,
    paddingVertical: space.xs,
    backgroundColor: shared.white,
  },
  title: { flex: 1 },
  centred: { flexShrink: 1 },
  // Both as wide as the arrow at least, so that the title stays in the middle where nothing stands on the right.
  side: { flexGrow: 1, flexBasis: 44, flexDirection: 'row' },
  right: { justifyContent: 'flex-end' },
});
