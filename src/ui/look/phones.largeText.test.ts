import { lookHelp } from '../../app/lookHelp';
import { layOutOn } from './phones';

layOutOn(lookHelp, [
  { width: 360, height: 668, fontScale: 1.3 },
  { width: 320, height: 568, fontScale: 2 },
]);
