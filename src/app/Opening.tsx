import { type ReactNode, use, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Role } from '../core/buildConfig';
import { KnownCar } from '../rider/pickup/CarCard';
import { space } from '../ui/base/tokens';
import { Loading } from '../ui/Loading';
import { HelpContext } from '../ui/page/PageBoundary';
import { SafeArea } from '../ui/page/SafeArea';
import { useRideInReach } from './runningRide';

/** On a good line the account is there by then. */
const usual = 3000;

/** Stands while the account is read. Who is on the way, on a line that hardly works, needn't wait for help. */
export function Opening({ role }: { role: Role }) {
  const [long, setLong] = useState(false);
  const help = use(HelpContext);
  const ride = useRideInReach();
  useEffect(() => {
    const timer = setTimeout(() => setLong(true), usual);
    return () => clearTimeout(timer);
  }, []);
  return (
    <OpeningView
      car={long && ride && role === 'rider' ? <KnownCar ride={ride} /> : null}
      help={long ? help : null}
    />
  );
}

export const OpeningView = ({ car, help }: Record<'car' | 'help', ReactNode>) => (
  <SafeArea>
    <Loading text="Opening your account…" />
    <View style={styles.foot}>
      {car}
      <View style={styles.help}>{help}</View>
    </View>
  </SafeArea>
);

const styles = StyleSheet.create({
  foot: { gap: space.l, padding: space.l },
  help: { alignItems: 'center' },
});
