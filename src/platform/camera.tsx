import { type CameraType, CameraView } from 'expo-camera';
import { ImageManipulator, type ImageRef } from 'expo-image-manipulator';
import { type Ref, type RefObject, useImperativeHandle, useRef } from 'react';
import { Platform, StyleSheet } from 'react-native';
import { readJpeg } from './jpeg';
import { longestDocumentSide, longestSide, type Picture } from './picture';
import { deleteOwnFile, savePicture } from './savePicture';

export type CameraHandle = {
  /** `quality` goes from 0 to 1. */
  take: (quality: number) => Promise<Picture>;
};
export type CameraProps = {
  ref: Ref<CameraHandle>;
  onReady: () => void;
  /** There is no camera, or another app holds it. */
  onFail: () => void;
};

/** A live finder that fills its parent, a square one. It needs the camera permission, and is loaded only when it shows. */
export function FrontCamera({ ref, ...events }: CameraProps) {
  const camera = useRef<CameraView>(null);
  useImperativeHandle(ref, () => ({
    async take(quality) {
      const file = await takeFile(camera);
      let whole: ImageRef | undefined;
      let square: ImageRef | undefined;
      try {
        // Loaded once before it is cut: only then are its sides those of the picture held upright.
        whole = await ImageManipulator.manipulate(file).renderAsync();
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
        return await savePicture(square, quality);
      } finally {
        whole?.release();
        square?.release();
        // No face stays on the phone: the picture lives in memory until it is sent or dropped.
        deleteOwnFile(file);
      }
    },
  }));
  return <Finder camera={camera} facing="front" {...events} />;
}

/** The same for documents and vehicles: all that the finder shows, whose parent is three to four. */
export function BackCamera({ ref, ...events }: CameraProps) {
  const camera = useRef<CameraView>(null);
  useImperativeHandle(ref, () => ({
    take: async (quality) => readJpeg(await takeFile(camera), longestDocumentSide, quality),
  }));
  return <Finder camera={camera} facing="back" {...events} />;
}

type Live = RefObject<CameraView | null>;

async function takeFile(camera: Live): Promise<string> {
  const taken = await camera.current?.takePictureAsync({ quality: 1, exif: false });
  if (!taken) throw new Error('The camera was closed.');
  return taken.uri;
}

type FinderProps = Omit<CameraProps, 'ref'> & { camera: Live; facing: CameraType };
const Finder = ({ camera, facing, onReady, onFail }: FinderProps) => (
  <CameraView
    ref={camera}
    facing={facing}
    mode="picture"
    ratio={facing === 'back' ? '4:3' : undefined}
    animateShutter={false}
    // Android otherwise takes the largest picture it can, and may run out of memory over it.
    pictureSize={Platform.OS === 'android' ? '1920x1440' : undefined}
    onCameraReady={onReady}
    onMountError={onFail}
    style={StyleSheet.absoluteFill}
  />
);
