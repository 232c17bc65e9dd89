import { createAudioPlayer, setAudioModeAsync } from 'expo-audio';
import { Vibration } from 'react-native';

const sound = require('../../assets/vuro_offer.wav');

/** Lets the phone ring and shake, also when it is set to silent, until the returned function is called. */
export function ring(): () => void {
  // Music and spoken directions go on beneath it.
  setAudioModeAsync({ playsInSilentMode: true, interruptionMode: 'mixWithOthers' }).catch(() => undefined);
  const player = createAudioPlayer(sound);
  player.loop = true;
  player.play();
  Vibration.vibrate([0, 800, 400], true);
  return () => {
    Vibration.cancel();
    // Without the pause, iOS may let it ring on after a call.
    player.pause();
    player.release();
  };
}
