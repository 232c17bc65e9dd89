import { type RefObject, useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import type { CameraProps } from './camera';
import { canvasPicture } from './canvasPicture';
import { longestDocumentSide, longestSide } from './picture';

export function FrontCamera({ ref, ...events }: CameraProps) {
  const finder = useRef<HTMLVideoElement>(null);
  useImperativeHandle(ref, () => ({
    async take(quality) {
      const { video, width, height } = shown(finder);
      const side = Math.min(width, height);
      const square = { left: (width - side) / 2, top: (height - side) / 2, width: side, height: side };
      return canvasPicture(video, square, longestSide, quality);
    },
  }));
  return <Finder finder={finder} facing="user" longest={longestSide} {...events} />;
}

export function BackCamera({ ref, ...events }: CameraProps) {
  const finder = useRef<HTMLVideoElement>(null);
  useImperativeHandle(ref, () => ({
    async take(quality) {
      const { video, width, height } = shown(finder);
      return canvasPicture(video, { left: 0, top: 0, width, height }, longestDocumentSide, quality);
    },
  }));
  return <Finder finder={finder} facing="environment" longest={longestDocumentSide} {...events} />;
}

type Live = RefObject<HTMLVideoElement | null>;

function shown({ current: video }: Live) {
  if (!video?.videoWidth) throw new Error('The camera was closed.');
  return { video, width: video.videoWidth, height: video.videoHeight };
}

type FinderProps = Omit<CameraProps, 'ref'> & { finder: Live; facing: string; longest: number };
function Finder({ finder, facing, longest, onReady, onFail }: FinderProps) {
  const fail = useEffectEvent(onFail);
  useEffect(() => {
    let stop = () => {};
    let closed = false;
    async function open() {
      const size = { ideal: longest };
      const video = { facingMode: facing, width: size, height: size };
      const stream = await navigator.mediaDevices.getUserMedia({ video });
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
  }, [finder, facing, longest]);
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
