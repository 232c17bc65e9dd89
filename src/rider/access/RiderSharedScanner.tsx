import { type ReactNode, useEffect, useRef, useState } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { useForeground } from '../../core/useForeground';
import { askPermission, type Permission, readPermission } from '../../platform/permissions';
import { openAppSettings } from '../../platform/settings';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletPage } from '../../ui/kits/WalletPage';
import { walletColours } from '../../ui/kits/walletKit';
import { Awaited, onDemand } from '../../ui/onDemand';
import { useLiveCamera } from '../../ui/pictures/useLiveCamera';
import { TextLink } from '../../ui/TextLink';

const CodeCamera = onDemand(async () => (await import('../../platform/files/camera')).CodeCamera);

type Props = {
  enabled: boolean;
  /** The scanned recipient is being checked. */
  busy: boolean;
  error: string;
  onBack: () => void;
  /** Called once each time that scanning was started. */
  onCode: (text: string) => void;
};

/** Reads the invitation of a business profile from its owner's phone. */
export function RiderSharedScanner({ enabled, busy, error, onBack, onCode }: Props) {
  const [permission, setPermission] = useState<Permission | null>(null);
  const [scanning, setScanning] = useState(false);
  const [fault, setFault] = useState('');
  const starting = useRef(false);
  const read = useRef(false);

  const look = () => void readPermission('camera').then(setPermission, () => undefined);
  useEffect(look, []);
  // The rider may have allowed the camera in the phone's settings meanwhile.
  useForeground(look);

  const fail = () => {
    setScanning(false);
    setFault('The camera could not be started. Use email or phone, or try again.');
  };
  const { live, ready, onReady } = useLiveCamera({ on: scanning && enabled, onFail: fail });

  async function start() {
    if (!enabled || starting.current) return;
    starting.current = true;
    setFault('');
    try {
      const now = await askPermission('camera');
      setPermission(now);
      read.current = false;
      setScanning(now.status === 'granted');
      if (now.status !== 'granted')
        setFault('Camera access is off. You can request access using email or phone instead.');
    } catch {
      setFault('The camera could not be opened. Use email or phone, or try again.');
    }
    starting.current = false;
  }

  return (
    <SharedScannerView
      enabled={enabled}
      busy={busy}
      scanning={scanning}
      refused={permission !== null && permission.status !== 'granted' && !permission.canAsk}
      // An error goes once the camera runs again. The camera's own is always the newer one.
      error={scanning ? '' : fault || error}
      onBack={onBack}
      onStart={() => void start()}
    >
      {live ? (
        <Awaited>
          <CodeCamera
            onReady={onReady}
            onFail={fail}
            onCode={(text) => {
              // One code comes many times before the camera is off.
              if (read.current) return;
              read.current = true;
              setScanning(false);
              onCode(text);
            }}
          />
          {ready ? null : <ActivityIndicator color={shared.white} aria-label="Opening the camera" />}
        </Awaited>
      ) : null}
    </SharedScannerView>
  );
}

type ViewProps = Pick<Props, 'enabled' | 'busy' | 'error' | 'onBack'> & {
  scanning: boolean;
  /** The phone won't ask for the camera any more. */
  refused: boolean;
  onStart: () => void;
  /** The live picture, which fills its frame. */
  children: ReactNode;
};

export const SharedScannerView = ({ enabled, busy, scanning, error, children, ...props }: ViewProps) => (
  <WalletPage
    title="Scan QR code"
    backLabel="Back to request access"
    onBack={props.onBack}
    news={error}
    footer={
      <>
        <FundingButton
          title={busy ? 'Checking recipient…' : scanning ? 'Restart scanning' : 'Start scanning'}
          busy={busy}
          disabled={!enabled && !busy}
          onPress={props.onStart}
        />
        <FundingButton title="Use email or phone" secondary onPress={props.onBack} />
      </>
    }
  >
    <Txt as="heading" header>
      Scan the business profile’s QR code
    </Txt>
    <Notice mood="bad" text={error} />
    {props.refused ? (
      <TextLink
        title="Open phone settings"
        label="Open phone camera settings"
        onPress={() => void openAppSettings().catch(() => undefined)}
      />
    ) : null}
    <Txt muted>
      Scanning identifies the intended recipient. You’ll review the request before sending it. No access is
      granted by scanning.
    </Txt>
    <View
      style={{
        alignSelf: 'center',
        width: '100%',
        maxWidth: 420,
        minHeight: 260,
        aspectRatio: 1,
        alignItems: 'center',
        justifyContent: 'center',
        gap: space.m,
        padding: space.l,
        overflow: 'hidden',
        borderRadius: radius.l,
        backgroundColor: children ? '#10182A' : walletColours.soft,
      }}
    >
      {children ?? (
        <>
          <Icon name="scanQR" size={72} color={walletColours.blue} />
          <Txt center>
            {enabled
              ? 'The camera starts when you choose Start scanning.'
              : 'QR scanning for shared access is not available yet.'}
          </Txt>
        </>
      )}
    </View>
  </WalletPage>
);
