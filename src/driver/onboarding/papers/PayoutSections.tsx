import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { Txt } from '../../../ui/base/Txt';
import { space } from '../../../ui/base/tokens';
import { Layer } from '../../../ui/layers/Layer';
import { Scroll } from '../../../ui/page/Scroll';
import { SelectField } from '../../../ui/SelectField';
import { SheetHead } from '../../../ui/SheetHead';
import { TextLink } from '../../../ui/TextLink';
import { FormField, InfoBox, PickerModal, PrimaryButton, SummaryLine } from '../kit';
import {
  acceptedProofs,
  accountLabel,
  accountTypes,
  digits,
  enteredDetails,
  issuerLabel,
  issuerTypes,
  type PayoutForm,
} from './payoutDetails';

type Props = { form: PayoutForm; onChange: (change: Partial<PayoutForm>) => void };

/** The business that is invoiced, if there is one. */
export function BillingSection({ form, onChange }: Props) {
  const field = fieldsOf({ form, onChange });
  const { billingSkipped } = form;
  return (
    <>
      <Txt muted>Add business billing details if applicable.</Txt>
      {billingSkipped ? null : (
        <>
          <FormField
            {...field('company')}
            label="Company / Sole Proprietor Name"
            placeholder="Enter name"
            autoCapitalize="words"
          />
          <FormField
            {...field('email')}
            label="Invoice Email"
            placeholder="accounts@example.com"
            keyboardType="email-address"
            autoCapitalize="none"
            autoComplete="email"
          />
          <FormField
            {...field('address')}
            label="Physical / Business Address"
            placeholder="Enter address"
            autoCapitalize="words"
          />
          <FormField
            {...field('cipc')}
            label="CIPC Registration Code (Optional)"
            placeholder="Enter registration code"
          />
          <FormField {...field('vat')} label="VAT Number (Optional)" placeholder="Enter VAT number" />
        </>
      )}
      <TextLink
        title={billingSkipped ? 'Add billing information' : 'Skip billing information'}
        onPress={() => onChange({ billingSkipped: !billingSkipped })}
      />
    </>
  );
}

/** Who issues the invoices; `children` is where the proof of their address goes. */
export function IssuerSection({ form, onChange, children }: Props & { children: ReactNode }) {
  const field = fieldsOf({ form, onChange });
  const [picking, setPicking] = useState(false);
  const [listing, setListing] = useState(false);
  return (
    <>
      <SelectField
        label="Issuer Type"
        value={issuerLabel(form.issuer)}
        placeholder="Choose issuer type"
        onPress={() => setPicking(true)}
      />
      <FormField
        {...field('legalName')}
        label="Legal Invoicing Name"
        placeholder="Enter legal name"
        autoCapitalize="words"
      />
      <FormField
        {...field('registeredAddress')}
        label="Registered Address"
        placeholder="Enter registered address"
        autoCapitalize="words"
        multiline
      />
      {children}
      <TextLink title="View accepted documents" onPress={() => setListing(true)} />
      <PickerModal
        visible={picking}
        title="Issuer Type"
        values={issuerTypes}
        selected={form.issuer}
        onClose={() => setPicking(false)}
        onSelect={(issuer) => onChange({ issuer })}
      />
      <ListSheet open={listing} title="Accepted proof of address" onClose={() => setListing(false)}>
        {acceptedProofs.map((proof) => (
          <Txt key={proof}>{proof}</Txt>
        ))}
      </ListSheet>
    </>
  );
}

/** The bank account that the driver's money goes to. */
export function AccountSection({ form, onChange, savedEnd }: Props & { savedEnd?: string | null }) {
  const field = fieldsOf({ form, onChange });
  const [picking, setPicking] = useState(false);
  const [reviewing, setReviewing] = useState(false);
  return (
    <>
      <FormField {...field('bank')} label="Bank Name" placeholder="Enter bank name" autoCapitalize="words" />
      <FormField
        {...field('holder')}
        label="Account Recipient Name"
        placeholder="Enter account holder name"
        autoCapitalize="words"
      />
      <FormField
        {...field('account', 20)}
        label="Bank Account Number"
        placeholder={savedEnd ? `Re-enter account ending ${savedEnd}` : 'Enter account number'}
        autoComplete="off"
      />
      <FormField
        {...field('branch', 6)}
        label="Universal Branch Code"
        placeholder="6-digit branch code"
        helper="Enter exactly 6 digits"
      />
      <SelectField
        label="Account Type"
        value={accountLabel(form.accountType)}
        placeholder="Choose account type"
        onPress={() => setPicking(true)}
      />
      <InfoBox>
        Review your invoice issuer and bank details before continuing. Format validation does not verify
        account ownership.
      </InfoBox>
      <TextLink title="Review entered details" onPress={() => setReviewing(true)} />
      <PickerModal
        visible={picking}
        title="Account Type"
        values={accountTypes}
        selected={form.accountType === 'CHEQUE' ? 'CURRENT' : form.accountType}
        onClose={() => setPicking(false)}
        onSelect={(accountType) => onChange({ accountType })}
      />
      <ListSheet open={reviewing} title="Review entered details" onClose={() => setReviewing(false)}>
        <View>
          {enteredDetails(form, savedEnd).map(([label, value]) => (
            <SummaryLine key={label} label={label} value={value} />
          ))}
        </View>
      </ListSheet>
    </>
  );
}

type Typed = Exclude<keyof PayoutForm, 'billingSkipped'>;
/** A field of the form; one with a greatest length takes digits only. */
const fieldsOf =
  ({ form, onChange }: Props) =>
  (name: Typed, mostDigits?: number) => ({
    value: form[name],
    onChangeText: (text: string) => onChange({ [name]: mostDigits ? digits(text, mostDigits) : text }),
    ...(mostDigits && { keyboardType: 'number-pad' as const }),
  });

type SheetProps = { open: boolean; title: string; onClose: () => void; children: ReactNode };
const ListSheet = ({ open, title, onClose, children }: SheetProps) => (
  <Layer kind="sheet" open={open} label={title} onClose={onClose}>
    <SheetHead title={title} onClose={onClose} />
    <Scroll contentContainerStyle={{ padding: space.l, paddingTop: 0, gap: space.l }}>
      {children}
      <PrimaryButton title="Done" onPress={onClose} />
    </Scroll>
  </Layer>
);
