import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { IconTile } from '../../ui/IconTile';
import { Button, ErrorNotice } from '../../ui/kits/riderKit';
import { Loading } from '../../ui/Loading';
import { Scroll } from '../../ui/page/Scroll';
import type { RiderSecurity } from './riderEligibility';

type Props = {
  /** Absent until the first answer. */
  security: RiderSecurity | undefined;
  busy: boolean;
  error: string;
  onUpload: () => void;
  onRefresh: () => void;
  onClose: () => void;
};

const anotherLook = 'Your document needs another review. Upload a clear image showing all details.';

/** Where the check stands, and what the rider does next. */
export const RiderVerificationView = ({ security, busy, error, onUpload, onRefresh, onClose }: Props) => (
  <Scroll testID="security-check-sheet-content" contentContainerStyle={styles.content}>
    <View style={styles.head}>
      <Txt as="title" header style={styles.fill}>
        Security Check
      </Txt>
      <IconButton
        label="Close Security Check"
        icon="close"
        color={tones.rider.muted}
        onPress={onClose}
        testID="close-security-check"
      />
    </View>
    <Txt muted>To unlock night rides and trips past your 10-ride limit. Complete one additional check.</Txt>
    {security ? <Review {...security} busy={busy} onUpload={onUpload} /> : error ? null : <Loading />}
    {security?.verified_identity ? null : (
      <Txt as="small" muted>
        ID upload alone does not unlock bookings. wait for approval.
      </Txt>
    )}
    <ErrorNotice message={error} />
    {error ? <Button title="Try again" secondary disabled={busy} onPress={onRefresh} /> : null}
    <Button
      title="Back to map"
      secondary={!security?.verified_identity}
      onPress={onClose}
      testID="security-back-to-map"
    />
  </Scroll>
);

type ReviewProps = RiderSecurity & { busy: boolean; onUpload: () => void };

function Review({ verified_identity, id_review_status, id_review_reason, busy, onUpload }: ReviewProps) {
  if (verified_identity) return <State icon="shield" title="Approved" mood="good" />;
  if (id_review_status === 'PENDING') {
    return (
      <State icon="clock" title="Under review" mood="info">
        <Txt>Your document is under review.</Txt>
      </State>
    );
  }
  const rejected = id_review_status === 'REJECTED';
  return (
    <>
      {rejected ? (
        <Notice mood="warn" icon="alert">
          <Txt as="value">Resubmission required</Txt>
          <Txt>{id_review_reason || anotherLook}</Txt>
        </Notice>
      ) : null}
      <Press
        label={rejected ? 'Upload again' : 'Upload ID or Passport'}
        disabled={busy}
        onPress={onUpload}
        testID="security-upload-document"
        style={[styles.card, styles.upload]}
      >
        <IconTile icon="idCard" size={44} />
        <View style={styles.fill}>
          <Txt as="value">{rejected ? 'Upload again' : 'Upload ID or Passport'}</Txt>
          <Txt as="small" muted>
            Approval required after review
          </Txt>
        </View>
        <Icon name="chevron" size={18} color={tones.rider.muted} />
      </Press>
    </>
  );
}

type StateProps = { icon: IconName; title: string; mood: 'good' | 'info'; children?: ReactNode };
const State = ({ icon, title, mood, children }: StateProps) => (
  <View style={[styles.card, { borderColor: shared[mood].fill, backgroundColor: shared[mood].fill }]}>
    <Icon name={icon} size={28} color={shared[mood].ink} />
    <View style={styles.fill}>
      <Txt as="heading" live color={mood === 'good' ? shared.good.ink : undefined}>
        {title}
      </Txt>
      {children}
    </View>
  </View>
);

const styles = StyleSheet.create({
  content: { padding: space.xl, paddingTop: space.l, gap: space.l },
  head: { flexDirection: 'row', alignItems: 'center', marginRight: -space.m },
  fill: { flex: 1 },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    borderWidth: 1,
    borderRadius: radius.l,
  },
  upload: { justifyContent: 'flex-start', borderColor: shared.info.ink, backgroundColor: shared.white },
});
