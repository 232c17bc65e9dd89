import { StyleSheet, View } from 'react-native';
import type { Job } from '../../core/records/trip';
import { Box } from '../../ui/base/Box';
import { Txt } from '../../ui/base/Txt';
import { radius, shared } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { pickupViewStyles as colours } from '../../ui/kits/pickupKit';
import { type MetDriver, useDriverOf, useLeftDriver } from './metDriver';

type CardProps = { icon: IconName; title: string; texts: readonly string[]; danger?: boolean };
export const IconCard = ({ icon, title, texts, danger = false }: CardProps) => {
  const ink = danger ? shared.bad.ink : colours.ink;
  return (
    <Box
      pad={14}
      border={danger ? '#F3B9BF' : colours.line}
      round={radius.m}
      fill={danger ? shared.bad.fill : undefined}
      style={styles.card}
    >
      <Icon name={icon} size={24} color={danger ? ink : shared.info.ink} />
      <View style={styles.texts}>
        <Txt as="value" color={ink}>
          {title}
        </Txt>
        {texts.map((text) => (
          <Txt key={text} selectable color={ink}>
            {text}
          </Txt>
        ))}
      </View>
    </Box>
  );
};

/** What the rider can tell the police, or whoever asks. */
export function CarCard({ driver, left = false }: { driver: MetDriver | null; left?: boolean }) {
  const { make, model, colour, registration_number: plate } = driver?.vehicle ?? {};
  const car = [colour, make, model].filter(Boolean).join(' ');
  const name = driver?.name && `Driver: ${driver.name}`;
  return driver ? (
    <IconCard
      icon="car"
      title={left ? 'No longer your driver' : plate || 'Plate unavailable'}
      texts={[left && plate, car, name].filter((text) => typeof text === 'string')}
    />
  ) : null;
}

/** For pages that stand where the ride's own can't be shown. */
export const KnownCar = ({ ride }: { ride: string }) => <CarCard driver={useDriverOf(ride)} />;

/** For a ride that was cancelled after its driver had given it up: they may still be there. */
export const LeftCar = ({ job }: { job: Job }) => <CarCard left driver={useLeftDriver(job)} />;

const styles = StyleSheet.create({
  card: { flexDirection: 'row' },
  texts: { flex: 1, gap: 2 },
});
