import { serviceTimeLabel } from '../../trip/schedule';

export const timeOf = (instant: string) => `${serviceTimeLabel(instant)} SAST`;
