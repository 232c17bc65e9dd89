import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useForeground } from '../../core/useForeground';
import type { BackCameraHandle } from '../../platform/files/camera';
import { askPermission, type Permission, readPermission } from '../../platform/permissions';
import { openAppSettings } from '../../platform/settings';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { IconButton } from '../../ui/IconButton';
import { Button } from '../../ui/kits/riderKit';
import { Layer } from '../../ui/layers/Layer';
import { Awaited, onDemand } from '../../ui/onDemand';
import { Scroll } from '../../ui/page/Scroll';
import { useShutter } from '../../ui/pictures/useShutter';
import type { FileDesk, HeldFile } from './fileDesk';
import type { FilesForm } from './useFiles';

// The camera is heavy, and few pages need it.
const BackCamera = onDemand(async () => (await import('../../platform/files/camera')).BackCamera);

type Props = {
  files: FileDesk;
  title: string;
  onClose: () => void;
  onCaptured: (file: HeldFile) => void;
};

/** The page on which drivers photograph a document or their vehicle. */
const CameraCaptureModal = ({ visible, ...page }: Props & { visible: boolean }) => (
  <Layer kind="bleed" label={page.title} open={visible} onClose={page.onClose}>
    <CameraCapture {...page} />
  </Layer>
);

function CameraCapture({ files, title, onClose, onCaptured }: Props) {
  const camera = useRef<BackCameraHandle>(null);
  const [permission, setPermission] = useState<Permission | null>(null);
  const [error, setError] = useState('');
  const granted = permission?.status === 'granted';

  const fail = () =>
    setError('The camera is unavailable. Close other camera apps and try again, or upload a file instead.');
  const ask = () => void askPermission('camera').then(setPermission, fail);
  const askAtOnce = useEffectEvent(ask);
  useEffect(() => askAtOnce(), []);
  // The driver may have allowed the camera in the phone's settings meanwhile.
  useForeground(() => void readPermission('camera').then(setPermission, () => undefined));

  const { live, ready, busy, press, onReady } = useShutter({
    on: granted,
    take: async () => camera.current && files.hold('camera', camera.current.take()),
    onTaken: onCaptured,
    onFail: (what) =>
      what === 'camera' ? fail() : setError('We couldn’t capture that photo. Please try again.'),
  });

  return (
    <CameraCaptureView
      title={title}
      permission={permission}
      ready={ready && granted}
      busy={busy}
      error={error}
      onAsk={ask}
      onTake={() => {
        setError('');
        void press();
      }}
      onClose={onClose}
    >
      <Awaited>
        {live ? (
          <BackCamera
            ref={camera}
            onReady={() => {
              onReady();
              setError('');
            }}
            onFail={fail}
          />
        ) : null}
      </Awaited>
    </CameraCaptureView>
  );
}

type ViewProps = {
  title: string;
  /** Null until it is known. */
  permission: Pick<Permission, 'status' | 'canAsk'> | null;
  ready: boolean;
  busy: boolean;
  error: string;
  onAsk: () => void;
  onTake: () => void;
  onClose: () => void;
  /** The live picture, which fills its frame. */
  children?: ReactNode;
};

export function CameraCaptureView({ title, permission, ready, busy, error, ...props }: ViewProps) {
  const { top, bottom } = useSafeAreaInsets();
  const granted = permission?.status === 'granted';
  return (
    <View style={[styles.page, { paddingTop: top, paddingBottom: bottom + space.l }]}>
      <View style={styles.bar}>
        <IconButton label="Close" icon="close" color={shared.white} onPress={props.onClose} />
        <Txt as="heading" header center color={shared.white} style={styles.title}>
          {title}
        </Txt>
        <View style={styles.balance} />
      </View>
      <Scroll contentContainerStyle={styles.content}>
        {granted || !permission ? (
          <View style={styles.finder}>
            {granted ? props.children : null}
            {ready ? null : (
              <ActivityIndicator size="large" color={shared.white} aria-label="Opening the camera" />
            )}
          </View>
        ) : (
          <View style={styles.ask}>
            <Txt center color={shared.white}>
              Camera access is required to capture this photo.
            </Txt>
            {permission.canAsk ? (
              <Button secondary title="Allow camera access" onPress={props.onAsk} />
            ) : (
              <Button secondary title="Open Settings" onPress={() => void openAppSettings()} />
            )}
          </View>
        )}
        {error ? (
          <Txt alert center color={shared.white}>
            {error}
          </Txt>
        ) : null}
      </Scroll>
      <Press
        label="Take photo"
        onPress={props.onTake}
        disabled={!ready || busy}
        busy={busy}
        style={styles.shutter}
      >
        <View style={styles.shutterKey}>{busy ? <ActivityIndicator color={dark} aria-hidden /> : null}</View>
      </Press>
    </View>
  );
}

type Request = { title: string; place: string; take: (file: HeldFile) => void };

/**
 * A form's camera: `openCapture` says who gets the photo, and for which place of the form; `cameraModal` stands somewhere
 * in it.
 */
export function useCaptureModal({ files, receiveTaken }: Pick<FilesForm, 'files' | 'receiveTaken'>) {
  const [request, setRequest] = useState<Request | null>(null);
  return {
    openCapture: (take: Request['take'], title: string, place = 'document') =>
      setRequest({ take, title, place }),
    cameraModal: (
      <CameraCaptureModal
        files={files}
        visible={request !== null}
        title={request?.title || 'Capture document'}
        onClose={() => setRequest(null)}
        onCaptured={(file) => {
          setRequest(null);
          if (request) receiveTaken(request.place, file, request.take);
        }}
      />
    ),
  };
}

const dark = '#10182A';
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: dark, gap: space.l },
  bar: { flexDirection: 'row', alignItems: 'center', padding: space.s },
  title: { flex: 1 },
  balance: { width: 44 },
  content: { flexGrow: 1, justifyContent: 'center', padding: space.l, paddingTop: 0, gap: space.l },
  finder: {
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    aspectRatio: 3 / 4,
    justifyContent: 'center',
    borderRadius: radius.l,
    overflow: 'hidden',
    backgroundColor: '#000000',
  },
  ask: { gap: space.l },
  shutter: {
    width: 76,
    height: 76,
    padding: 5,
    alignSelf: 'center',
    borderRadius: 38,
    borderWidth: 3,
    borderColor: shared.white,
  },
  shutterKey: { flex: 1, borderRadius: 38, justifyContent: 'center', backgroundColor: shared.white },
});
