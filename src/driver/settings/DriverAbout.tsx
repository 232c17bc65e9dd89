import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { appBuild, appVersion } from '../../core/build';
import type { AccountSection } from '../../core/records/accountSections';
import { thisPhone } from '../../platform/device';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { H, Info } from '../../ui/kits/driverCards';
import { DriverAction, DriverPanel, DriverRow } from '../../ui/kits/driverKit';
import { LinkRow } from '../../ui/kits/driverTripKit';
import { useBack } from '../../ui/layers/useBack';
import { BackLink } from '../../ui/page/BackLink';
import { InSight } from '../../ui/page/InSight';
import { DriverDeletionPhase10 } from './DriverDeletion';

type Props = {
  api: ApiClient;
  onNavigate: (section: AccountSection) => void;
  onHelp: () => void;
  onSignOut?: () => void;
};
type AboutView = 'about' | 'service' | 'operator' | 'deletion';

export function DriverAboutPhase10({ api, onNavigate, onHelp, onSignOut }: Props) {
  const [view, setView] = useState<AboutView>('about');
  const toAbout = () => setView('about');
  if (view === 'deletion')
    return <DriverDeletionPhase10 {...{ api, onNavigate, onHelp, onSignOut }} onBack={toAbout} />;
  if (view === 'service') return <ServicePage onBack={toAbout} />;
  if (view === 'operator') return <OperatorPage onBack={toAbout} onHelp={onHelp} />;
  return <AboutPage onView={setView} onNavigate={onNavigate} />;
}

const summary =
  'Vuro connects drivers and passengers through its e-hailing platform, providing tools for trips, driver accounts, vehicles and related services.';

type AboutProps = Pick<Props, 'onNavigate'> & { onView: (view: AboutView) => void };
export function AboutPage({ onView, onNavigate }: AboutProps) {
  const [asked, setAsked] = useState(false);
  return (
    <>
      <DriverPanel blue>
        <Icon name="car" size={48} color={shared.info.ink} />
        <Txt>Learn more about Vuro, our services and the people behind the platform.</Txt>
      </DriverPanel>
      <DriverPanel>
        <H text="Service Information" />
        <Txt muted>{summary}</Txt>
        <DriverAction title="View Service Information" secondary onPress={() => onView('service')} />
      </DriverPanel>
      <DriverPanel>
        <H text="Operator Information" />
        <Txt muted>
          Company details that have not been independently verified are not presented as official.
        </Txt>
        <DriverAction title="View Operator Information" secondary onPress={() => onView('operator')} />
      </DriverPanel>
      <DriverPanel>
        <H text="Legal & Privacy" />
        <LinkRow
          icon="shield"
          label="Privacy Policy / Privacy Notice"
          onPress={() => onNavigate('legal-privacy')}
        />
        <LinkRow
          last
          icon="document"
          label="Terms of Service / Terms and Conditions"
          onPress={() => onNavigate('legal-terms')}
        />
      </DriverPanel>
      <DriverPanel>
        <H text="Application Information" />
        <DriverRow label="App Name" value="Vuro Driver" />
        <DriverRow label="App Version" value={appVersion ?? 'Not available'} />
        <DriverRow label="Build" value={appBuild?.toString() ?? 'Not available'} />
        <DriverRow label="Platform" value={thisPhone().system} />
        <DriverRow last label="Last Updated" detail="Release date not confirmed" />
        <DriverAction title="Check for Updates" secondary onPress={() => setAsked(true)} />
        {asked ? (
          <Info text="An authenticated app-update service has not been configured. This check cannot confirm whether an update exists." />
        ) : null}
      </DriverPanel>
      <Press label="Delete Account" onPress={() => onView('deletion')} style={styles.deletes}>
        <Icon name="trash" size={20} color={shared.danger} />
        <Txt as="value" color={shared.danger} style={styles.grow}>
          Delete Account
        </Txt>
        <Icon name="chevron" size={18} color={shared.danger} />
      </Press>
      <Txt muted center>
        Thank you for being part of Vuro.
      </Txt>
    </>
  );
}

function Inner({ onBack, children }: { onBack: () => void; children: ReactNode }) {
  useBack(onBack);
  return (
    <>
      <InSight>
        <View style={styles.back}>
          <BackLink title="Back to About Vuro" onPress={onBack} />
        </View>
      </InSight>
      {children}
    </>
  );
}

const ServicePage = ({ onBack }: { onBack: () => void }) => (
  <Inner onBack={onBack}>
    <DriverPanel blue>
      <H text="Service Information" />
      <Txt>{summary}</Txt>
    </DriverPanel>
    <DriverPanel>
      <H text="Driver services" />
      <Txt>
        Account registration, driver and vehicle compliance, trip offers, destination and availability
        preferences, trip records, earnings information and configured safety features are available subject
        to eligibility, approval and service capabilities.
      </Txt>
    </DriverPanel>
    <Info text="Actual availability depends on operational coverage and account eligibility. Unconfirmed service areas are not shown as available." />
  </Inner>
);

const operator = [
  ['Registered company', 'Not yet verified'],
  ['Trading name', 'Vuro'],
  ['Registration number', 'Not yet verified'],
  ['VAT registration', 'Not yet verified'],
  ['Business address', 'Not yet verified'],
  ['Support contact', 'Use in-app Vuro Support'],
  ['Official website', 'Not yet verified'],
] as const;

const OperatorPage = ({ onBack, onHelp }: { onBack: () => void; onHelp: () => void }) => (
  <Inner onBack={onBack}>
    <DriverPanel blue>
      <H text="Operator Information" />
      <Txt>Official operator records must be confirmed before publication.</Txt>
    </DriverPanel>
    <DriverPanel>
      {operator.map(([label, detail]) => (
        <DriverRow key={label} label={label} detail={detail} />
      ))}
    </DriverPanel>
    <DriverAction title="Contact Support" onPress={onHelp} />
  </Inner>
);

const styles = StyleSheet.create({
  back: { alignItems: 'flex-start' },
  grow: { flexShrink: 1 },
  // Apart from everything else on the page: nobody gets there by a slip.
  deletes: {
    minHeight: 52,
    marginTop: space.xxl,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.l,
    borderWidth: 1,
    borderColor: shared.danger,
    borderRadius: 14,
    backgroundColor: shared.white,
  },
});
