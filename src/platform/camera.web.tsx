import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import type { FrontCameraProps } from './camera';
import { longestSide } from './picture';

export function FrontCamera({ ref, onReady, onFail }: FrontCameraProps) {
  const finder = useRef<HTMLVideoElement>(null);
  const fail = useEffectEvent(onFail);

  useEffect(() => {
    let stop = () => {};
    let closed = false;
    async function open() {
      const stream = await navigator.mediaDevices.getUserMedia({
        video: { facingMode: 'user', width: { ideal: longestSide }, height: { ideal: longestSide } },
      });
      stop = () => {
        for (const track of stream.getTracks()) track.stop();
      };
      if (closed || !finder.current) return stop();
      finder.current.srcObject = stream;
    }
    open().catch(() => closed || fail());
    return () => {
      closed = true;
      stop();
    };
  }, []);

  useImperativeHandle(ref, () => ({
    async take(quality) {
      const video = finder.current;
      const side = Math.min(video?.videoWidth ?? 0, video?.videoHeight ?? 0);
      if (!video || !side) throw new Error('The camera was closed.');
      const canvas = document.createElement('canvas');
      canvas.width = canvas.height = Math.min(side, longestSide);
      const left = (video.videoWidth - side) / 2;
      const top = (video.videoHeight - side) / 2;
      canvas.getContext('2d')?.drawImage(video, left, top, side, side, 0, 0, canvas.width, canvas.height);
      const uri = canvas.toDataURL('image/jpeg', quality);
      return { uri, base64: uri.slice(uri.indexOf(',') + 1), mimeType: 'image/jpeg' };
    },
  }));

  return (
    <video
      ref={finder}
      autoPlay
      muted
      playsInline
      aria-hidden
      onPlaying={onReady}
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' }}
    />
  );
}
