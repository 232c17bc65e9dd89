import { southAfrican } from '../../ui/formats/times';

export function hoursMinutesText(seconds: number | null | undefined): string {
  if (seconds == null) return 'Not available';
  const two = (count: number) => `${Math.floor(count)}`.padStart(2, '0');
  return `${two(seconds / 3600)}h ${two((seconds % 3600) / 60)}m`;
}

const moment = southAfrican({ dateStyle: 'medium', timeStyle: 'short' });
export function whenText(instant: string | null | undefined): string {
  const at = Date.parse(instant ?? '');
  return Number.isFinite(at) ? moment.format(at) : 'Time unavailable';
}

export const statusText = (code: string | null | undefined) => (code ?? '').replaceAll('_', ' ');
