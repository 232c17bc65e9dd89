import React, { type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { radius, shared, space } from '../../../ui/base/tokens';
import { Icon, type IconName } from '../../../ui/Icon';
import { DriverAction, VURO_BLUE, VURO_LINE } from '../../../ui/kits/driverKit';
import { Pill } from '../../../ui/Pill';
import { Avatar } from '../../../ui/page/layout';
import { ProfilePhoto } from '../../../ui/pictures/ProfilePhoto';
import { TextLink } from '../../../ui/TextLink';
import type { PortalAccount } from '../portalRecords';
import { formatStatus } from '../portalStatus';
import { accountName, type EditSection } from './accountForm';
import type { Told } from './useAccountEditor';

type CardsProps = {
  account: PortalAccount;
  told: Told | null;
  /** Why the licence can't be shown. */
  documentError: string;
  onEdit: (section: EditSection) => void;
  onViewLicence: () => void;
  onManageVehicles: () => void;
  /** The payout account, with the way to its whole number. */
  payout: ReactNode;
};

export function AccountCards({ account, told, documentError, payout, onEdit, ...press }: CardsProps) {
  const { profile, driver, documents, vehicles, invoice_profile: invoice } = account;
  const licence = documents.find(({ document_type }) => document_type === 'DRIVER_LICENCE');
  const number = driver.driver_licence_number;
  const noteOn = (section: EditSection) => (told?.section === section ? told : null);
  return (
    <>
      <Card icon="user" title="Personal Profile" note={noteOn('profile')} onEdit={() => onEdit('profile')}>
        <AccountPhoto account={account} size={94} />
        <DataRow label="Full names" value={joined(profile.first_name, profile.middle_names)} />
        <DataRow label="Last name / Surname" value={profile.last_name} />
        <DataRow label="Email address" value={account.user_email} />
        <DataRow label="Phone number" value={profile.phone_e164} />
        <DataRow label="Display name" value={profile.display_name} />
      </Card>

      <Card
        icon="idCard"
        title="Driver Documents"
        tag={formatStatus(licence?.document_status)}
        note={noteOn('licence')}
        onEdit={() => onEdit('licence')}
      >
        <DataRow secret label="Driver's licence number" value={number && `•••• ${number.slice(-4)}`} />
        <DataRow label="Expiry date" value={driver.driver_licence_expiry} />
        {licence ? (
          <Way title="View document" label="View driver's licence" onPress={press.onViewLicence} />
        ) : null}
        <Notice mood="bad" text={documentError} />
      </Card>

      <Card icon="car" title="Driver Vehicle/s">
        {vehicles.map((vehicle, at) => (
          <React.Fragment key={vehicle.id ?? at}>
            <DataRow label="Make & model" value={joined(vehicle.make, vehicle.model)} />
            <DataRow label="Model year" value={vehicle.model_year ? `${vehicle.model_year}` : null} />
            <DataRow label="Registration number" value={vehicle.registration_number} />
            <DataRow label="Passenger seats" value={vehicle.passenger_capacity?.toString()} />
            {vehicles.length > 1 ? (
              <Txt as="small" muted>{`Vehicle status: ${formatStatus(vehicle.vehicle_status)}`}</Txt>
            ) : null}
          </React.Fragment>
        ))}
        {vehicles.length === 0 ? <Txt muted>No linked vehicles yet.</Txt> : null}
        <Way title="Manage Vehicles" onPress={press.onManageVehicles} />
      </Card>

      <Card
        icon="work"
        title="Company Information"
        tag="Optional"
        note={noteOn('company')}
        onEdit={() => onEdit('company')}
      >
        {invoice.billing_company_name ? (
          <>
            <DataRow label="Company name" value={invoice.billing_company_name} />
            <DataRow label="Company email" value={invoice.billing_invoice_email} />
            <DataRow label="Company address" value={invoice.billing_address} />
            <DataRow label="Registration number" value={invoice.billing_cipc_code} />
            <DataRow label="VAT number" value={invoice.billing_vat_number} />
          </>
        ) : (
          <Way title="Add Company Information" onPress={() => onEdit('company')} />
        )}
      </Card>

      <Card
        icon="document"
        title="Invoice Issuer Information"
        note={noteOn('issuer')}
        onEdit={() => onEdit('issuer')}
      >
        <DataRow
          label="Issuer type"
          value={invoice.issuer_type && (invoice.issuer_type === 'COMPANY' ? 'Company' : 'Individual')}
        />
        <DataRow label="Issuer name" value={invoice.issuer_legal_name} />
        <DataRow label="Issuer address" value={invoice.issuer_registered_address} />
      </Card>

      <Card icon="wallet" title="Payout Information" note={noteOn('payout')} onEdit={() => onEdit('payout')}>
        {payout}
      </Card>

      <Card icon="camera" title="Display Image" note={noteOn('image')}>
        <View style={styles.photo}>
          <AccountPhoto account={account} size={106} />
          <Txt as="small" muted>
            Current profile image
          </Txt>
        </View>
        <DriverAction secondary title="Change image" onPress={() => onEdit('image')} />
        <Txt as="small" muted center>
          Take a photo or choose an image. Your identity-verification status is not affected.
        </Txt>
      </Card>
    </>
  );
}

const joined = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' ');

/** The approved photo; without one that can be shown, the initials. */
export function AccountPhoto({ account, size }: { account: PortalAccount; size: number }) {
  const { profile_photo_url: address = null } = account;
  return (
    <ProfilePhoto key={address} address={address} size={size}>
      <Avatar name={accountName(account)} size={size} />
    </ProfilePhoto>
  );
}

const noteIcons = { good: 'check', bad: 'alert', info: 'clock' } as const;

type CardProps = {
  icon: IconName;
  title: string;
  tag?: string;
  note?: Told | null;
  onEdit?: () => void;
  children: ReactNode;
};
function Card({ icon, title, tag, note, onEdit, children }: CardProps) {
  const { fontScale } = useWindowDimensions();
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Icon name={icon} size={30} color={VURO_BLUE} />
        {/* With large text "Edit" goes below the title. */}
        <View style={styles.ends}>
          <View style={[styles.title, { flexBasis: 150 * fontScale }]}>
            <Txt as="heading" header>
              {title}
            </Txt>
            {tag ? <Pill text={tag} /> : null}
          </View>
          {onEdit ? <TextLink title="Edit" label={`Edit ${title}`} onPress={onEdit} /> : null}
        </View>
      </View>
      <Notice mood={note?.mood} icon={note ? noteIcons[note.mood] : undefined} text={note?.text} />
      {children}
    </View>
  );
}

type DataRowProps = {
  label: string;
  value: string | null | undefined;
  /** Can't be selected and copied. */
  secret?: boolean;
};
export const DataRow = ({ label, value, secret }: DataRowProps) => (
  <View style={styles.row}>
    <Txt as="small" muted>
      {label}
    </Txt>
    <Txt as="value" selectable={!secret}>
      {value || 'Not provided'}
    </Txt>
  </View>
);

type WayProps = { title: string; label?: string; onPress: () => void };
const Way = ({ title, label, onPress }: WayProps) => (
  <View style={styles.way}>
    <TextLink title={title} label={label} onPress={onPress} />
    <Icon name="chevron" size={17} color={VURO_BLUE} />
  </View>
);

const styles = StyleSheet.create({
  card: {
    gap: space.m,
    padding: space.l,
    borderRadius: radius.l,
    borderWidth: 1,
    borderColor: VURO_LINE,
    backgroundColor: shared.white,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  ends: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.s },
  title: { flexGrow: 1, flexShrink: 1, gap: space.xs },
  row: { paddingBottom: space.s, borderBottomWidth: 1, borderBottomColor: VURO_LINE },
  way: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  photo: { alignItems: 'center', gap: space.s },
});
