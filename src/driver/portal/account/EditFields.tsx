import type { KeyboardTypeOptions } from 'react-native';
import { View } from 'react-native';
import { Field, type FieldProps } from '../../../ui/base/Field';
import { Notice } from '../../../ui/base/Notice';
import { Segments } from '../../../ui/base/Segments';
import { Txt } from '../../../ui/base/Txt';
import { space } from '../../../ui/base/tokens';
import type { PortalAccount } from '../portalRecords';
import type { AccountForm, EditSection } from './accountForm';

type Props = {
  section: Exclude<EditSection, 'image'>;
  form: AccountForm;
  account: PortalAccount;
  onChange: (values: Partial<AccountForm>) => void;
};

const address: Partial<FieldProps> = {
  multiline: true,
  autoComplete: 'street-address',
  style: { minHeight: 90, paddingVertical: space.m, textAlignVertical: 'top' },
};
const keyboard = (keyboardType: KeyboardTypeOptions): Partial<FieldProps> => ({
  keyboardType,
  autoCapitalize: 'none',
  autoCorrect: false,
});

/** What can be changed of one part of the account. */
export function EditFields({ section, form, account, onChange }: Props) {
  const entry = (key: keyof AccountForm, label: string, more?: Partial<FieldProps>) => (
    <Field
      label={label}
      value={form[key]}
      onChangeText={(text) => onChange({ [key]: text })}
      autoComplete="off"
      {...more}
    />
  );
  const fixed = (label: string, value: string | null | undefined) => (
    <Field label={label} value={value ?? ''} editable={false} />
  );
  const choice = (key: 'issuer_type' | 'account_type', label: string, titles: Record<string, string>) => (
    <View style={{ gap: space.s }}>
      <Txt as="value">{label}</Txt>
      <Segments
        look="pill"
        role="radio"
        options={Object.entries(titles).map(([id, title]) => ({ id, title }))}
        value={form[key]}
        onChange={(id) => onChange({ [key]: id })}
      />
    </View>
  );

  switch (section) {
    case 'profile':
      return (
        <>
          {entry('first_name', 'Full names', { autoComplete: 'given-name' })}
          {entry('last_name', 'Last name / Surname', { autoComplete: 'family-name' })}
          {entry('display_name', 'Display name')}
          {fixed('Email address', account.user_email)}
          {fixed('Phone number', account.profile.phone_e164)}
          <Notice text="For your security, changes to verified email and phone details require a separate identity-confirmation process. Legal name changes may require support review." />
        </>
      );
    case 'licence':
      return (
        <>
          {entry('driver_licence_number', "Driver's licence number", {
            autoCapitalize: 'characters',
            autoCorrect: false,
          })}
          {entry('driver_licence_expiry', 'Expiry date (YYYY-MM-DD)', {
            placeholder: '2028-12-31',
            ...keyboard('numbers-and-punctuation'),
          })}
          <Notice text="Changes to licence details are submitted for verification. An existing approval will not be carried over automatically." />
        </>
      );
    case 'company':
      return (
        <>
          {entry('billing_company_name', 'Company name', { autoComplete: 'organization' })}
          {entry('billing_invoice_email', 'Company email', keyboard('email-address'))}
          {entry('billing_address', 'Company address', address)}
          {entry('billing_cipc_code', 'Company registration number')}
          {entry('billing_vat_number', 'VAT number (if registered)')}
          <Notice text="Company information is optional. Leave every field blank to clear the optional information." />
        </>
      );
    case 'issuer':
      return (
        <>
          {choice('issuer_type', 'Issuer type', { INDIVIDUAL: 'Individual', COMPANY: 'Company' })}
          {entry('issuer_legal_name', 'Issuer name')}
          {entry('issuer_registered_address', 'Issuer address', address)}
          <Notice text="Invoice issuer changes do not automatically verify identity, residence or payout details." />
        </>
      );
    case 'payout':
      return (
        <>
          {entry('account_holder_name', 'Account recipient')}
          {entry('bank_name', 'Bank name')}
          {entry(
            'bank_account_number',
            account.payout_account
              ? 'New bank account number (leave blank to retain existing)'
              : 'Bank account number',
            { ...keyboard('number-pad'), secureTextEntry: true },
          )}
          {entry('branch_code', 'Branch code (6 digits)', keyboard('number-pad'))}
          {choice('account_type', 'Account type', {
            CURRENT: 'CURRENT',
            SAVINGS: 'SAVINGS',
            CHEQUE: 'CHEQUE',
            BUSINESS: 'BUSINESS',
          })}
          <Notice text="Bank changes are securely stored and returned to review. This action never transfers money." />
        </>
      );
  }
}
