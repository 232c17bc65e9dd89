import { CameraView } from 'expo-camera';
import { File } from 'expo-file-system';
import { ImageManipulator, type ImageRef, SaveFormat } from 'expo-image-manipulator';
import { type Ref, useImperativeHandle, useRef } from 'react';
import { Platform, StyleSheet } from 'react-native';
import { shrinkPhoto } from './localFiles';
import { type LocalFile, longestSide, type Picture } from './picture';

export type FrontCameraHandle = {
  /** A square, as the finder shows it; `quality` goes from 0 to 1. */
  take: (quality: number) => Promise<Picture>;
};
export type FrontCameraProps = {
  ref: Ref<FrontCameraHandle>;
  onReady: () => void;
  /** There is no camera, or another app holds it. */
  onFail: () => void;
};

/** A live finder that fills its parent. It needs the camera permission, and is loaded only when it shows. */
export function FrontCamera({ ref, onReady, onFail }: FrontCameraProps) {
  const camera = useRef<CameraView>(null);
  useImperativeHandle(ref, () => ({
    async take(quality) {
      const taken = await camera.current?.takePictureAsync({ quality: 1, exif: false });
      if (!taken) throw new Error('The camera was closed.');
      const files = [taken.uri];
      let whole: ImageRef | undefined;
      let square: ImageRef | undefined;
      try {
        // Loaded once before it is cut: only then are its sides those of the picture held upright.
        whole = await ImageManipulator.manipulate(taken.uri).renderAsync();
        const side = Math.min(whole.width, whole.height);
        square = await ImageManipulator.manipulate(whole)
          .crop({
            originX: Math.floor((whole.width - side) / 2),
            originY: Math.floor((whole.height - side) / 2),
            width: side,
            height: side,
          })
          .resize({ width: Math.min(side, longestSide) })
          .renderAsync();
        const options = { base64: true, compress: quality, format: SaveFormat.JPEG };
        const { uri, base64 } = await square.saveAsync(options);
        files.push(uri);
        if (!base64) throw new Error('The picture is empty.');
        return { uri: `data:image/jpeg;base64,${base64}`, base64, mimeType: 'image/jpeg' };
      } finally {
        whole?.release();
        square?.release();
        // No face stays on the phone: the picture lives in memory until it is sent or dropped.
        for (const file of files.map((uri) => new File(uri))) if (file.exists) file.delete();
      }
    },
  }));
  return (
    <CameraView
      ref={camera}
      facing="front"
      mode="picture"
      animateShutter={false}
      // Android otherwise takes the largest picture it can, and may run out of memory over it.
      pictureSize={Platform.OS === 'android' ? '1920x1440' : undefined}
      onCameraReady={onReady}
      onMountError={onFail}
      style={StyleSheet.absoluteFill}
    />
  );
}

type CodeCameraProps = Omit<FrontCameraProps, 'ref'> & {
  /** Called again and again for as long as a code is in sight, with exactly what it says. */
  onCode: (text: string) => void;
};

/** Reads QR codes, in the riders' app only: the drivers' is built without the reader. */
export const CodeCamera = ({ onCode, onReady, onFail }: CodeCameraProps) => (
  <CameraView
    facing="back"
    barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
    // Android makes `data` easier to read for some contents.
    onBarcodeScanned={({ raw, data }) => onCode(raw ?? data)}
    onCameraReady={onReady}
    onMountError={onFail}
    style={StyleSheet.absoluteFill}
  />
);

export type BackCameraHandle = {
  /** The whole picture, as a file. */
  take: () => Promise<LocalFile>;
};
type BackCameraProps = Omit<FrontCameraProps, 'ref'> & { ref: Ref<BackCameraHandle> };

/** For documents and vehicles: a finder of three to four, which fills its parent. */
export function BackCamera({ ref, onReady, onFail }: BackCameraProps) {
  const camera = useRef<CameraView>(null);
  useImperativeHandle(ref, () => ({
    async take() {
      const taken = await camera.current?.takePictureAsync({ quality: 0.92, exif: false });
      if (!taken?.uri) throw new Error('CAMERA_CAPTURE_FAILED');
      return shrinkPhoto(taken.uri, `capture-${Date.now()}.jpg`);
    },
  }));
  return (
    <CameraView
      ref={camera}
      facing="back"
      mode="picture"
      ratio="4:3"
      animateShutter={false}
      pictureSize={Platform.OS === 'android' ? '2560x1920' : undefined}
      onCameraReady={onReady}
      onMountError={onFail}
      style={StyleSheet.absoluteFill}
    />
  );
}
