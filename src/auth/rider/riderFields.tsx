import type { TextInputProps } from 'react-native';
import { AuthField, SecretField } from '../AuthField';
import { next } from '../inputs';
import type { RiderAuth } from './useRiderAuth';

export const EmailField = ({
  auth,
  helper,
  ...input
}: { auth: RiderAuth; helper?: string } & TextInputProps) => (
  <AuthField
    label="Email"
    placeholder="name@example.com"
    helper={helper}
    error={auth.state.fieldErrors.email}
    value={auth.state.form.email}
    onChangeText={(text) => auth.type('email', text)}
    editable={!auth.state.busy}
    keyboardType="email-address"
    autoComplete="email"
    inputRef={auth.inputs.hold('email')}
    {...next(() => auth.inputs.focus('password'))}
    {...input}
  />
);

type PasswordProps = { auth: RiderAuth; label: string; placeholder: string } & TextInputProps;

export const PasswordField = ({ auth, ...input }: PasswordProps) => (
  <SecretField
    error={auth.state.fieldErrors.password}
    value={auth.state.form.password}
    onChangeText={(text) => auth.type('password', text)}
    editable={!auth.state.busy}
    autoComplete="new-password"
    inputRef={auth.inputs.hold('password')}
    {...next(() => auth.inputs.focus('confirmPassword'))}
    {...input}
  />
);

export const ConfirmField = ({ auth, ...input }: PasswordProps) => (
  <SecretField
    error={auth.state.fieldErrors.confirmPassword}
    value={auth.state.form.confirmPassword}
    onChangeText={(text) => auth.type('confirmPassword', text)}
    editable={!auth.state.busy}
    autoComplete="new-password"
    inputRef={auth.inputs.hold('confirmPassword')}
    {...input}
  />
);
