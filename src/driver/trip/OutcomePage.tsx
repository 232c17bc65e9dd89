import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import type { IconName } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import {
  inkOnTint,
  palest,
  TRIP_MUTED,
  TripButton,
  TripTopbar,
  tripLabel,
} from '../../ui/kits/driverTripKit';
import { FootedPage } from '../../ui/page/FootedPage';
import { useShort } from '../../ui/useShort';

type Props = {
  title: string;
  map: ReactNode;
  icon: IconName;
  mood: 'good' | 'warn' | 'calm';
  heading: string;
  sentence: string;
  reference: string;
  onBack: () => void;
  children: ReactNode;
};

/** How a trip ended, under a strip of map that shows where. */
export function OutcomePage({
  title,
  map,
  icon,
  mood,
  heading,
  sentence,
  reference,
  onBack,
  children,
}: Props) {
  // The amount to collect is in sight at once: on most small phones, a map and a second title would push it down. With
  // large text, what went well isn't explained, either.
  const short = useShort(700);
  const named = !short || heading !== title;
  const explained = !useShort() || mood !== 'good';
  return (
    <FootedPage
      top={<TripTopbar title={title} final onBack={onBack} />}
      footer={<TripButton primary title="Back to Driver Home" final onPress={onBack} />}
    >
      {short ? null : <View style={styles.strip}>{map}</View>}
      <View style={[styles.card, short ? null : styles.overMap]}>
        {named || explained ? (
          <View style={styles.outcome}>
            {short ? null : (
              <IconTile
                icon={icon}
                size={56}
                iconSize={30}
                color={mood === 'calm' ? inkOnTint : shared[mood].ink}
                fill={mood === 'calm' ? '#E9EDF3' : shared[mood].fill}
              />
            )}
            {named ? (
              <Txt as="title" header center>
                {heading}
              </Txt>
            ) : null}
            {explained ? (
              <Txt center color={TRIP_MUTED}>
                {sentence}
              </Txt>
            ) : null}
          </View>
        ) : null}
        {children}
        <Txt as="caption" center selectable color={TRIP_MUTED}>
          {`Trip reference: ${reference}`}
        </Txt>
      </View>
    </FootedPage>
  );
}

type AmountProps = { label: string; value: string; note?: string; good?: boolean };
export const AmountCard = ({ label, value, note, good = false }: AmountProps) => (
  <View style={[styles.amount, good && styles.good]}>
    <Txt style={tripLabel}>{label}</Txt>
    <Txt center grow={1.25} style={/\d/.test(value) ? styles.figure : styles.words}>
      {value}
    </Txt>
    {note ? (
      <Txt as="small" center color={inkOnTint}>
        {note}
      </Txt>
    ) : null}
  </View>
);

export const QuietBox = ({ children }: { children: ReactNode }) => <View style={styles.box}>{children}</View>;

const styles = StyleSheet.create({
  strip: {
    height: 150,
    marginTop: -space.l,
    marginHorizontal: -space.l,
    backgroundColor: '#E8EEF5',
    overflow: 'hidden',
  },
  card: { gap: space.l },
  overMap: {
    marginTop: -space.l - 22,
    marginHorizontal: -space.l,
    padding: space.l,
    paddingTop: 22,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
    backgroundColor: shared.white,
  },
  outcome: { alignItems: 'center', gap: space.s },
  amount: {
    alignItems: 'center',
    gap: space.xs,
    padding: space.l,
    borderRadius: 17,
    backgroundColor: palest,
  },
  good: { backgroundColor: shared.info.fill },
  figure: { fontSize: 32, lineHeight: 40, fontWeight: '800' },
  words: { fontSize: 21, lineHeight: 28, fontWeight: '800' },
  box: { gap: space.s, padding: 14, borderRadius: 17, backgroundColor: palest },
});
