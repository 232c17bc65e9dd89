import { type ReactNode, useRef, useState } from 'react';
import { Keyboard, Text } from 'react-native';
import { ApiError } from '../../core/apiError';
import { MobileField } from '../AuthField';
import { AuthShell } from '../AuthShell';
import { AuthButton, AuthHeading, AuthNotice } from '../authKit';
import { authMessage } from '../authMessage';
import { authStyles } from '../authStyles';
import { done } from '../inputs';
import { normalizeMobile } from '../rules';
import type { AuthScreenProps } from './useRiderAuth';

/** Holds a signed-in rider whose account has no number yet; the children below are another way out. */
export function RiderContactScreen({
  api,
  onAuthenticated,
  onAttempt,
  children,
}: AuthScreenProps & { children?: ReactNode }) {
  const [number, setNumber] = useState('');
  const [error, setError] = useState('');
  const [busy, setBusy] = useState(false);
  const saving = useRef(false);

  async function save() {
    if (saving.current) return;
    const mobile = normalizeMobile(number);
    if (!mobile) return setError(authMessage('INVALID_MOBILE_NUMBER'));
    saving.current = true;
    Keyboard.dismiss();
    setBusy(true);
    setError('');
    onAttempt?.();
    try {
      await api.request('/v1/me/contact-number', 'POST', { mobile_number: mobile });
      await onAuthenticated();
    } catch (failure) {
      const code = failure instanceof ApiError ? failure.code : 'REQUEST_FAILED';
      setError(authMessage(code));
      // The number was saved before and only the answer got lost, so the way on is open.
      if (code === 'CONTACT_ALREADY_SET') await onAuthenticated();
    }
    saving.current = false;
    setBusy(false);
  }

  return (
    <RiderContactView number={number} onNumber={setNumber} error={error} busy={busy} onSave={save}>
      {children}
    </RiderContactView>
  );
}

export function RiderContactView({
  number,
  onNumber,
  error,
  busy,
  onSave,
  children,
}: {
  number: string;
  onNumber: (text: string) => void;
  error: string;
  busy: boolean;
  onSave: () => unknown;
  children?: ReactNode;
}) {
  return (
    <AuthShell screen="contact">
      <AuthHeading heading="Add a contact number">
        <Text style={authStyles.subtitle}>Your email is verified. Add a contact number to finish.</Text>
      </AuthHeading>
      {error ? <AuthNotice error>{error}</AuthNotice> : null}
      <MobileField
        label="Contact mobile number"
        placeholder="Mobile number"
        helper="We use this number for trip contact. Account verification uses your email."
        value={number}
        onChangeText={onNumber}
        editable={!busy}
        autoComplete="tel"
        {...done(onSave)}
      />
      <AuthButton title={busy ? 'Saving…' : 'Continue'} busy={busy} onPress={() => void onSave()} />
      {children}
    </AuthShell>
  );
}
