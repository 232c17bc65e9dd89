/**
 * Greets by South Africa's hour, whatever the device's zone: 10:00 UTC gives 'Good afternoon'.
 */
const southAfrica = 2 * 3_600_000;

export function riderGreeting(now: number): string {
  const hour = new Date(now + southAfrica).getUTCHours();
  if (hour < 12) return 'Good morning';
  return hour < 18 ? 'Good afternoon' : 'Good evening';
}
