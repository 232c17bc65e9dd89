import { lookHelp } from '../../app/lookHelp';
import { layOutOn, showsAtOnce } from './phones';

layOutOn(lookHelp, [
  { width: 390, height: 844, fontScale: 1 },
  // What its bars leave of an Android phone with 360 × 740 points.
  { width: 360, height: 668, fontScale: 1 },
]);

// The cash that a driver has to collect, while the rider waits to pay.
showsAtOnce('R192.50', 'driver/trip/driverOutcome', 'completed', lookHelp, [
  { width: 320, height: 568, fontScale: 1 },
  { width: 360, height: 570, fontScale: 1.1 },
  { width: 320, height: 568, fontScale: 2 },
]);
