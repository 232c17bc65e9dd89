import { StyleSheet, View } from 'react-native';
import type { AccountSection } from '../../core/records/accountSections';
import { Field } from '../../ui/base/Field';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { CheckBox } from '../../ui/Check';
import { dateZA } from '../../ui/formats/times';
import { H, Info } from '../../ui/kits/driverCards';
import { DriverAction, DriverDropdown, DriverPanel, DriverRow } from '../../ui/kits/driverKit';
import { LinkRow } from '../../ui/kits/driverTripKit';
import { Button } from '../../ui/kits/riderKit';
import { BackLink } from '../../ui/page/BackLink';
import { InSight } from '../../ui/page/InSight';
import { DELETION_REASONS, DELETION_REVIEW_ITEMS, itemText } from './deletion';
import type { DeletionState } from './useDeletion';

type Props = DeletionState & {
  onBack: () => void;
  onNavigate: (section: AccountSection) => void;
  onHelp: () => void;
  onSignOut?: () => void;
};

const points = [
  'Account access — You may lose access when deletion takes effect.',
  'Profile & Documents — Driver records and uploads may be affected.',
  'Vehicles — Vehicle registrations and account links may be affected.',
  'Membership & Payments — Review membership and billing separately.',
  'Outstanding Payouts — Review earnings and pending disbursements.',
  'Support Cases — Review ongoing issues and complaints.',
  'Personal Information — Some records may be retained as required by law.',
];

export function DeletionView(props: Props) {
  const { step, review, failed, none, error, onBack } = props;
  const existing = review?.deletion;
  return (
    <>
      <InSight key={step}>
        <View style={styles.back}>
          <BackLink
            title={step === 'verify' || step === 'confirm' ? 'Back' : 'Back to About Vuro'}
            onPress={onBack}
          />
        </View>
      </InSight>
      <H text="Delete Your Vuro Account" />
      <Txt muted>
        Before deleting your account, review how this may affect your information, payments and driver
        services.
      </Txt>
      <Notice
        mood="warn"
        text="Deleting your account is different from logging out. Logging out ends the session; deletion starts a formal account-deletion process."
      />
      {failed ? (
        <Notice
          mood="warn"
          text={
            none
              ? 'Account information could not be loaded or deletion requests are not yet enabled. No deletion request has been submitted.'
              : 'Account information could not be loaded.'
          }
        />
      ) : null}
      {existing && step !== 'submitted' ? (
        <DriverPanel blue>
          <H text="Existing Deletion Request" />
          <DriverRow label="Reference" value={existing.reference} />
          <DriverRow label="Status" value={existing.status} last />
          <Txt muted>
            {`Submitted ${dateZA(existing.submitted_at)}. A submitted request is not a completed deletion.`}
          </Txt>
        </DriverPanel>
      ) : null}
      {step === 'review' ? <Review {...props} /> : null}
      {step === 'verify' ? <Verify {...props} /> : null}
      {step === 'confirm' ? <Confirm {...props} /> : null}
      {step === 'submitted' ? <Submitted {...props} /> : null}
      {error ? (
        <InSight key={error}>
          <Notice mood="bad" text={error} />
        </InSight>
      ) : null}
    </>
  );
}

function Review({ review, reason, details, acknowledged, mayGoOn, onNavigate, onHelp, ...on }: Props) {
  return (
    <>
      <DriverPanel>
        <H text="Please Review Before Continuing" />
        {points.map((point, at) => (
          <Txt key={point}>{`${at + 1}. ${point}`}</Txt>
        ))}
        <LinkRow last icon="shield" label="Read Privacy Policy" onPress={() => onNavigate('legal-privacy')} />
      </DriverPanel>
      <DriverPanel>
        <H text="Account Status Review" />
        <DriverRow
          label="Driver Account Status"
          detail={review?.account_status?.label || 'Status unavailable'}
        />
        {DELETION_REVIEW_ITEMS.map(([key, label]) => (
          <DriverRow key={key} label={label} detail={itemText(review, key)} />
        ))}
        <Info text="Unverified indicators are not zero balances or deletion restrictions. Review them through the relevant Vuro screens." />
        <DriverAction title="Refresh Account Review" secondary onPress={on.refresh} />
      </DriverPanel>
      <DriverPanel>
        <H text="Would You Prefer Another Option?" />
        {on.onSignOut ? (
          <LinkRow icon="logout" label="Log Out — Keep your account active" onPress={on.onSignOut} />
        ) : null}
        <LinkRow icon="wallet" label="Membership & Payments" onPress={() => onNavigate('membership')} />
        <LinkRow last icon="headset" label="Contact Support" onPress={onHelp} />
      </DriverPanel>
      <DriverPanel>
        <H text="Why Are You Leaving Vuro?" />
        <Txt muted>Providing a reason is optional.</Txt>
        <DriverDropdown
          label="Select a reason (optional)"
          icon="message"
          value={reason}
          options={DELETION_REASONS.map((each) => ({ id: each, title: each }))}
          onChange={on.setReason}
        />
        <Field
          label="Tell us more (optional)"
          multiline
          maxLength={1000}
          value={details}
          onChangeText={on.setDetails}
          style={styles.details}
        />
        <CheckBox
          label="I understand that deleting my account may affect driver services, documents, vehicles and membership, and some records may be lawfully retained."
          value={acknowledged}
          onChange={on.setAcknowledged}
        />
        <DriverAction title="Continue to Identity Verification" disabled={!mayGoOn} onPress={on.toVerify} />
        <Txt muted>
          Identity verification and final confirmation follow. This action does not submit deletion.
        </Txt>
      </DriverPanel>
    </>
  );
}

const Verify = ({ password, setPassword, toConfirm, toReview }: Props) => (
  <DriverPanel>
    <H text="Verify Your Identity" />
    <Txt>
      Enter the current password for your authenticated Vuro account. Your password is not stored in the
      request record.
    </Txt>
    <Field
      label="Current account password"
      value={password}
      onChangeText={setPassword}
      secureTextEntry
      autoCapitalize="none"
      autoCorrect={false}
      autoComplete="current-password"
    />
    <DriverAction title="Continue to Final Confirmation" disabled={!password.trim()} onPress={toConfirm} />
    <DriverAction title="Go Back" secondary onPress={toReview} />
  </DriverPanel>
);

const Confirm = ({ reason, password, busy, send, toReview }: Props) => (
  <DriverPanel>
    <H text="Are You Sure You Want to Delete Your Account?" />
    <Notice
      mood="warn"
      text="This submits a formal deletion request. It does not immediately delete your account, cancel billing or confirm completion."
    />
    <DriverRow label="Account" detail="Current authenticated driver" />
    <DriverRow label="Reason" detail={reason ?? 'Not provided'} />
    <DriverRow
      last
      label="Outstanding items"
      detail="See account status review; unverified items must not be treated as clear"
    />
    <DriverAction title="Cancel" secondary disabled={busy} onPress={toReview} />
    <Button
      title="Confirm Account Deletion"
      danger
      busy={busy}
      disabled={!busy && !password}
      final
      onPress={send}
    />
  </DriverPanel>
);

const Submitted = ({ submitted, refresh, review }: Props) => {
  // Its status may have moved on since it was sent.
  const request = review?.deletion ?? submitted;
  return (
    <DriverPanel blue>
      <H text="Deletion Request Submitted" />
      <DriverRow label="Reference" value={request?.reference ?? 'Unavailable'} />
      <DriverRow label="Status" value={request?.status ?? 'Unavailable'} />
      <DriverRow last label="Date Submitted" detail={dateZA(request?.submitted_at)} />
      <Txt muted>We will show changes only when the server confirms them. Submission is not completion.</Txt>
      <DriverAction title="Refresh Status" secondary onPress={refresh} />
    </DriverPanel>
  );
};

const styles = StyleSheet.create({
  back: { alignItems: 'flex-start' },
  details: { minHeight: 96, paddingVertical: 13, textAlignVertical: 'top' },
});
