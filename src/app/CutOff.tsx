import { use } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Role } from '../core/buildConfig';
import { KnownCar } from '../rider/pickup/CarCard';
import { Notice } from '../ui/base/Notice';
import { space } from '../ui/base/tokens';
import { HelpContext } from '../ui/page/PageBoundary';

/** Stands above the sign-in of somebody whose session ended in the middle of a ride: help, and what is known of the car. */
export const CutOff = ({ role, ride }: { role: Role; ride: string }) => (
  <View role="region" aria-label="Your ride" style={styles.ride}>
    <View style={styles.row}>
      <View style={styles.words}>
        <Notice mood="warn" text="You were signed out during a ride. Sign in to see it again." />
      </View>
      {use(HelpContext)}
    </View>
    {role === 'rider' ? <KnownCar ride={ride} /> : null}
  </View>
);

const styles = StyleSheet.create({
  ride: { gap: space.s },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  words: { flex: 1 },
});
