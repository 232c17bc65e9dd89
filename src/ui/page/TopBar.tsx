import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Txt, useTone } from '../base/Txt';
import { shared, space } from '../base/tokens';
import { BackArrow } from './BackArrow';

type Props = {
  title: string;
  /** The title changes while the page is open, and is then read out. */
  live?: boolean;
  /** What the page is about, below the title. */
  detail?: string;
  onBack: () => void;
  backLabel?: string;
  /** Once people have left the page, nothing leads back to it. */
  final?: boolean;
  /** What stands at the other end, as an icon button. */
  right?: ReactNode;
  centred?: boolean;
  line?: boolean;
  /** Keeps people on the page. */
  disabled?: boolean;
};

/** The head of a page: the way back, its title, and a place at the other end. */
export function TopBar({ title, live, detail, onBack, backLabel, final, right, disabled, ...look }: Props) {
  const { centred = false, line = false } = look;
  const tone = useTone();
  const even = !right && styles.even;
  return (
    <View style={[styles.bar, line && { borderBottomWidth: 1, borderBottomColor: tone.line }]}>
      <View style={centred && [styles.side, even]}>
        <BackArrow
          label={backLabel}
          size={24}
          color={tone.ink}
          disabled={disabled}
          final={final}
          onPress={onBack}
        />
      </View>
      <View style={centred ? styles.centred : styles.title}>
        <Txt as="title" header live={live} grow={1.7} center={centred}>
          {title}
        </Txt>
        {detail ? (
          <Txt as="small" muted center={centred}>
            {detail}
          </Txt>
        ) : null}
      </View>
      <View style={centred && [styles.side, styles.right, even]}>{right}</View>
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
  side: { flexGrow: 1, flexDirection: 'row' },
  // The title stays in the middle where nothing stands at the other end.
  even: { flexBasis: 44 },
  right: { justifyContent: 'flex-end' },
});
