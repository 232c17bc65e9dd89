import { useEffect, useRef } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { FootedPage } from '../../ui/page/FootedPage';
import type { ScrollHandle } from '../../ui/page/Scroll';
import { TextLink } from '../../ui/TextLink';
import { useShort } from '../../ui/useShort';
import { ProfileGlyph } from './ProfileGlyph';
import { ProfilePicture } from './ProfilePicture';
import { Action, ReadAs, StepMark } from './profileKit';
import { SavedPhoto } from './SavedPhoto';
import { faces, type SecureProfileState } from './secureProfileState';

type Props = {
  state: SecureProfileState;
  photoUri?: string | null;
  photoSaved: boolean;
  reviewUri?: string;
  reason: string;
  busy: boolean;
  recoveryRequired: boolean;
  onCamera: () => void;
  onRetake: () => void;
  onUsePhoto: () => void;
  onDevice: () => void;
  onSettings: () => void;
  onRecovery: () => void;
  onHelp: () => void;
  onSignOut: () => void;
  onExistingTrips?: () => void;
  onRefresh?: () => void;
};

export function SecureProfileView(props: Props) {
  const { state, photoSaved, busy } = props;
  const { stage, notice = '' } = faces[state];
  const photoDone = stage === 'device' && photoSaved;
  const problem = props.reason || notice;
  const short = useShort();
  const scroll = useRef<ScrollHandle>(null);
  useEffect(() => {
    if (problem) scroll.current?.toTop();
  }, [problem]);
  return (
    <View role="main" testID="secure-profile-screen" style={styles.page}>
      <FootedPage scroll={scroll} footer={<NextStep {...props} />}>
        <View style={styles.heading}>
          {short ? null : <ProfileGlyph name="shield" size={32} />}
          <Txt as="display" header center>
            Secure Your Profile
          </Txt>
          {short ? null : (
            <Txt muted center>
              Complete these two steps before your first ride.
            </Txt>
          )}
        </View>
        <Notice mood="bad" text={problem} />
        <Steps photoDone={photoDone} photoSaved={photoSaved} recovery={state === 'recovery'} />
        {photoDone && (
          <SavedPhoto
            key={props.photoUri}
            uri={props.photoUri}
            disabled={busy || props.recoveryRequired}
            onRetake={props.onRetake}
          />
        )}
        <MainCard {...props} />
        {stage !== 'device' && <LockedCard />}
        <Txt as="small" muted center>
          {stage === 'device'
            ? 'Once setup is complete, you’ll continue to the home map.'
            : 'Camera access is needed to take your profile photo.'}
        </Txt>
        <Links {...props} />
      </FootedPage>
    </View>
  );
}

/** What leads on, in sight however much the page explains. */
function NextStep(props: Props) {
  const { state, busy, onRetake, onDevice } = props;
  const { stage, title, press } = faces[state];
  return (
    <>
      <Action testID={buttons[stage]} title={title} busy={busy} onPress={props[press]} />
      {state === 'no-lock' && (
        <TextLink
          testID="retry-device-lock"
          title="I’ve set a screen lock — try again"
          disabled={busy}
          onPress={onDevice}
        />
      )}
      {stage === 'review' && (
        <TextLink testID="retake-profile-photo" title="Retake" disabled={busy} onPress={onRetake} />
      )}
    </>
  );
}

function Steps({
  photoDone,
  photoSaved,
  recovery,
}: {
  photoDone: boolean;
  photoSaved: boolean;
  recovery: boolean;
}) {
  const label = recovery
    ? `Device recovery required. ${photoSaved ? 'Profile photo added.' : 'Profile photo still required.'}`
    : photoDone
      ? 'Step 2 of 2. Profile photo added. Device security.'
      : 'Step 1 of 2. Profile photo. Device security locked.';
  return (
    <ReadAs label={label}>
      <StepMark active>
        {photoDone ? (
          <ProfileGlyph name="check" size={16} color={shared.white} />
        ) : (
          <StepNumber n={1} active />
        )}
      </StepMark>
      <Txt as="small" style={styles.step}>
        Profile photo
      </Txt>
      <View style={styles.line} />
      <StepMark active={photoDone}>
        <StepNumber n={2} active={photoDone} />
      </StepMark>
      <Txt as="small" muted={!photoDone} style={styles.step}>
        Device security
      </Txt>
    </ReadAs>
  );
}

const StepNumber = ({ n, active }: { n: number; active: boolean }) => (
  <Txt as="value" grow={1} color={active ? shared.white : tones.rider.ink}>
    {n}
  </Txt>
);

const titles = { photo: 'Take a live selfie', review: 'How does it look?', device: 'Protect this device' };

function MainCard({ state, reviewUri }: Props) {
  const { stage } = faces[state];
  const compact = useWindowDimensions().height < 720;
  const recovery = state === 'recovery';
  return (
    <Box border={tones.rider.line} gap={compact ? space.s : space.m} style={styles.card}>
      <Txt as="heading" header center>
        {recovery ? 'Recover your device' : titles[stage]}
      </Txt>
      {stage !== 'device' && (
        <Txt muted center>
          Your driver will use this photo to help recognise you at pickup.
        </Txt>
      )}
      <ProfilePicture stage={stage} reviewUri={reviewUri} size={compact ? 108 : 148} />
      <Explanation stage={stage} recovery={recovery} />
      {stage === 'device' && (
        <Txt as="small" muted center>
          {recovery
            ? 'Device recovery does not verify your identity.'
            : 'Your biometric data stays on your device.'}
        </Txt>
      )}
    </Box>
  );
}

const buttons = {
  photo: 'open-profile-camera',
  review: 'use-profile-photo',
  device: 'enable-device-security',
};

function Explanation({ stage, recovery }: { stage: keyof typeof titles; recovery: boolean }) {
  if (stage === 'review') return <Txt center>Make sure your face is clear and easy to recognise.</Txt>;
  if (stage === 'device') {
    return (
      <>
        <Txt center>
          {recovery
            ? 'Recover access before registering a replacement phone.'
            : 'Use your fingerprint, face unlock or device PIN/passcode to protect access to your profile.'}
        </Txt>
        <Txt muted center>
          {recovery
            ? 'Verify your account email to continue.'
            : 'Your phone will ask you to approve this step.'}
        </Txt>
      </>
    );
  }
  return (
    <>
      <View style={styles.ticks}>
        {['Face the camera in good light.', 'Keep your face clearly visible.'].map((text) => (
          <View key={text} style={styles.tick}>
            <ProfileGlyph name="check" size={18} />
            <Txt style={styles.step}>{text}</Txt>
          </View>
        ))}
      </View>
      <Txt as="small" muted center>
        Live camera capture only.
      </Txt>
    </>
  );
}

const LockedCard = () => (
  <Box border={tones.rider.line} pad={space.m}>
    <ReadAs label="Device security is locked until your photo has been saved">
      <ProfileGlyph name="lock" color={tones.rider.muted} />
      <StepMark active={false}>
        <StepNumber n={2} active={false} />
      </StepMark>
      <View style={styles.step}>
        <Txt as="value">Set up device security</Txt>
        <Txt as="small" muted>
          Available after your selfie.
        </Txt>
      </View>
    </ReadAs>
  </Box>
);

function Links(props: Props) {
  const { state, busy, onExistingTrips, onRefresh } = props;
  return (
    <View style={styles.links}>
      <TextLink testID="profile-setup-help" title="Get help" onPress={props.onHelp} />
      {state !== 'recovery' && (
        <TextLink
          testID="recover-profile-device"
          title="Lost or replaced phone?"
          disabled={busy}
          onPress={props.onRecovery}
        />
      )}
      <TextLink testID="profile-setup-signout" title="Sign out" disabled={busy} onPress={props.onSignOut} />
      {onExistingTrips && (
        <TextLink
          testID="profile-existing-trips"
          title="View existing trips and receipts"
          disabled={busy}
          onPress={onExistingTrips}
        />
      )}
      {onRefresh && (state === 'recovery' || state === 'binding-error') && (
        <TextLink testID="profile-refresh" title="Refresh saved setup" disabled={busy} onPress={onRefresh} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  heading: { alignItems: 'center', gap: space.xs },
  step: { flexShrink: 1 },
  line: { flexGrow: 1, flexShrink: 1, minWidth: space.s, height: 2, backgroundColor: tones.rider.line },
  card: { alignItems: 'stretch' },
  ticks: { alignSelf: 'center', gap: space.s },
  tick: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: space.l },
});
