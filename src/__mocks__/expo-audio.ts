// Jest has no speakers.
export const setAudioModeAsync = async () => {};
export const createAudioPlayer = () => ({ play() {}, pause() {}, release() {} });
