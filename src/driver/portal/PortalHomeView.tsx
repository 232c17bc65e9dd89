import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { PortalSection } from '../../core/records/accountSections';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Progress as ProgressBar } from '../../ui/base/Progress';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { DriverAction, VURO_BLUE, VURO_LINE, VURO_PALE } from '../../ui/kits/driverKit';
import { Pill } from '../../ui/Pill';
import { Avatar } from '../../ui/page/layout';
import { ProfilePhoto } from '../../ui/pictures/ProfilePhoto';
import type { PortalAccount } from './portalRecords';
import type { PortalStatusLabel, PortalSummary } from './portalStatus';

type Props = {
  account: PortalAccount | undefined;
  summary: PortalSummary;
  /** What shows may be old, or missing. */
  failed: boolean;
  onRetry: () => void;
  onNavigate: (section: PortalSection) => void;
};

export function PortalHomeView({ account, summary, failed, onRetry, onNavigate }: Props) {
  const { status, attention } = summary;
  const name = driverName(account);
  const { fontScale } = useWindowDimensions();
  return (
    <ToneProvider value={tones.driver}>
      <View testID="vuro-driver-portal-dashboard" style={styles.page}>
        <View style={styles.head}>
          <View style={styles.ring}>
            <ProfilePhoto address={account?.profile_photo_url ?? null} size={75}>
              <Avatar name={name} size={75} />
            </ProfilePhoto>
          </View>
          <View style={[styles.who, { flexBasis: 150 * fontScale }]}>
            <Txt as="title" lines={2}>
              {name}
            </Txt>
            <Txt as="small" muted>
              Account status
            </Txt>
            {status === 'Unavailable' ? (
              <Txt as="value">Status unavailable</Txt>
            ) : (
              <StatusTag label={status} />
            )}
          </View>
        </View>

        {failed ? (
          <Notice
            mood="warn"
            icon="alert"
            text="Some account information could not be loaded. No verification status has been assumed."
          >
            <DriverAction secondary title="Retry loading" onPress={onRetry} />
          </Notice>
        ) : (
          <Txt muted>Review your account and requirements below.</Txt>
        )}

        <DashboardCard
          icon="user"
          title="Account"
          description="Personal, driver, vehicle, company and payout details."
          action="View Account"
          onPress={() => onNavigate('portal-account')}
        />
        <DashboardCard
          icon="document"
          title="My Documents"
          description="Check verification, expiry dates and update documents."
          action="View Documents"
          status={attention > 0 ? 'Action Required' : undefined}
          onPress={() => onNavigate('portal-documents')}
        >
          {attention > 0 ? (
            <Txt as="value" color={shared.warn.ink}>
              {`${attention} document${attention === 1 ? '' : 's'} need attention`}
            </Txt>
          ) : null}
        </DashboardCard>
        <DashboardCard
          icon="shield"
          title="Compliance & Onboarding"
          description="Complete your driver and vehicle requirements."
          action="View Compliance"
          status={status === 'Action Required' ? status : undefined}
          onPress={() => onNavigate('portal-compliance')}
        >
          <Progress {...summary} />
        </DashboardCard>
        <DashboardCard
          icon="help"
          title="Guides & FAQ"
          description="Driver guides, common questions and useful articles."
          action="Browse Guides"
          onPress={() => onNavigate('portal-guides')}
        />
      </View>
    </ToneProvider>
  );
}

function driverName(account: PortalAccount | undefined) {
  const { display_name, first_name, last_name } = account?.profile ?? {};
  return display_name?.trim() || [first_name, last_name].filter(Boolean).join(' ') || 'Driver';
}

const StatusTag = ({ label }: { label: PortalStatusLabel }) => (
  <Pill mood={label === 'Action Required' ? 'warn' : label === 'Approved' ? 'good' : 'info'} text={label} />
);

type CardProps = {
  icon: IconName;
  title: string;
  description: string;
  action: string;
  status?: PortalStatusLabel;
  onPress: () => void;
  children?: ReactNode;
};
function DashboardCard({ icon, title, description, action, status, onPress, children }: CardProps) {
  return (
    <Press
      label={`${title}. ${action}`}
      value={status}
      onPress={onPress}
      testID={`vuro-portal-card-${title.toLowerCase().replace(/[^a-z]+/g, '-')}`}
      style={[styles.card, status === 'Action Required' && styles.urgent]}
    >
      <Icon name={icon} size={40} color={VURO_BLUE} />
      <View style={styles.texts}>
        <View style={styles.title}>
          <Txt as="heading">{title}</Txt>
          {status ? <StatusTag label={status} /> : null}
        </View>
        <Txt muted>{description}</Txt>
        {children}
        <View style={styles.action}>
          <Txt as="value" color={VURO_BLUE}>
            {action}
          </Txt>
          <Icon name="chevron" size={17} color={VURO_BLUE} />
        </View>
      </View>
    </Press>
  );
}

function Progress({ progress, complete, total }: PortalSummary) {
  if (progress === null) return <Txt as="small">Progress unavailable</Txt>;
  return (
    <View style={styles.progress}>
      <ProgressBar part={progress / 100} label="Requirements complete" />
      <Txt as="small">
        {total === null ? `${progress}% complete` : `${complete} of ${total} requirements complete`}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: space.l },
  // With large text the name goes below the picture.
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: space.l,
    padding: space.l,
    borderRadius: radius.l,
    backgroundColor: VURO_PALE,
  },
  ring: { padding: 3, borderRadius: 41, backgroundColor: shared.white },
  who: { flexGrow: 1, flexShrink: 1, gap: space.xs },
  card: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    justifyContent: 'flex-start',
    gap: space.l,
    padding: space.l,
    borderRadius: radius.l,
    borderWidth: 1,
    borderColor: VURO_LINE,
    backgroundColor: shared.white,
  },
  urgent: { borderColor: shared.warn.ink, borderLeftWidth: 5, paddingLeft: space.m },
  texts: { flex: 1, gap: space.xs },
  title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
  action: { flexDirection: 'row', alignItems: 'center', gap: space.xs, marginTop: space.xs },
  progress: { gap: space.xs, marginTop: space.xs },
});
