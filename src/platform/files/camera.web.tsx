import { type RefObject, useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import type {
  FrontCameraProps,
  BackCamera as PhoneBackCamera,
  CodeCamera as PhoneCodeCamera,
} from './camera';
import { shrinkPhoto } from './localFiles';
import { longestPage, longestSide } from './picture';

type FinderProps = Omit<FrontCameraProps, 'ref'> & {
  finder: RefObject<HTMLVideoElement | null>;
  facing: 'user' | 'environment';
  ideal: { width: number; height: number };
};

function Finder({ finder, facing, ideal, onReady, onFail }: FinderProps) {
  const { width, height } = ideal;
  const fail = useEffectEvent(onFail);
  useEffect(() => {
    let stop = () => {};
    let closed = false;
    async function open() {
      const stream = await navigator.mediaDevices.getUserMedia({
        video: { facingMode: facing, width: { ideal: width }, height: { ideal: height } },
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
  }, [finder, facing, width, height]);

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

/** The middle of the live picture, `width` by `height` of its own points. */
function cut(video: HTMLVideoElement | null, width: number, height: number, most: number) {
  if (!video || !width || !height) throw new Error('The camera was closed.');
  const canvas = document.createElement('canvas');
  const scale = Math.min(1, most / Math.max(width, height));
  canvas.width = Math.round(width * scale);
  canvas.height = Math.round(height * scale);
  const left = (video.videoWidth - width) / 2;
  const top = (video.videoHeight - height) / 2;
  canvas.getContext('2d')?.drawImage(video, left, top, width, height, 0, 0, canvas.width, canvas.height);
  return canvas;
}

const square = { width: longestSide, height: longestSide };

export function FrontCamera({ ref, ...rest }: FrontCameraProps) {
  const finder = useRef<HTMLVideoElement>(null);
  useImperativeHandle(ref, () => ({
    async take(quality) {
      const side = Math.min(finder.current?.videoWidth ?? 0, finder.current?.videoHeight ?? 0);
      const uri = cut(finder.current, side, side, longestSide).toDataURL('image/jpeg', quality);
      return { uri, base64: uri.slice(uri.indexOf(',') + 1), mimeType: 'image/jpeg' };
    },
  }));
  return <Finder finder={finder} facing="user" ideal={square} {...rest} />;
}

const page = { width: longestPage, height: (longestPage * 3) / 4 };

export const BackCamera: typeof PhoneBackCamera = ({ ref, ...rest }) => {
  const finder = useRef<HTMLVideoElement>(null);
  useImperativeHandle(ref, () => ({
    async take() {
      const { videoWidth = 0, videoHeight = 0 } = finder.current ?? {};
      const canvas = cut(finder.current, videoWidth, videoHeight, longestPage);
      const blob = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/jpeg', 0.92));
      if (!blob) throw new Error('CAMERA_CAPTURE_FAILED');
      return shrinkPhoto(URL.createObjectURL(blob), `capture-${Date.now()}.jpg`);
    },
  }));
  return <Finder finder={finder} facing="environment" ideal={page} {...rest} />;
};

type CodeReader = { detect: (video: HTMLVideoElement) => Promise<{ rawValue: string }[]> };
declare global {
  interface Window {
    /** Not every browser has one. */
    BarcodeDetector?: new (options: {
      formats: string[];
    }) => CodeReader;
  }
}

export const CodeCamera: typeof PhoneCodeCamera = ({ onCode, onReady, onFail }) => {
  const finder = useRef<HTMLVideoElement>(null);
  const found = useEffectEvent(onCode);
  const fail = useEffectEvent(onFail);
  useEffect(() => {
    const { BarcodeDetector } = window;
    if (!BarcodeDetector) return fail();
    const reader = new BarcodeDetector({ formats: ['qr_code'] });
    const timer = setInterval(async () => {
      // Until the picture is there, there is nothing to read.
      const codes = finder.current ? await reader.detect(finder.current).catch(() => []) : [];
      if (codes[0]) found(codes[0].rawValue);
    }, 300);
    return () => clearInterval(timer);
  }, []);
  return <Finder finder={finder} facing="environment" ideal={page} onReady={onReady} onFail={onFail} />;
};
