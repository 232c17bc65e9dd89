const sound = require('../../assets/vuro_offer.wav');

/** A browser rings only once the page has been touched. */
export function ring(): () => void {
  const player = new Audio(sound);
  player.loop = true;
  player.play().catch(() => undefined);
  return () => player.pause();
}
