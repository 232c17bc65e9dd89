import type { ReactNode } from 'react';
import { View } from 'react-native';
import { TextLink } from '../../ui/TextLink';
import { AuthNotice } from '../authKit';
import { authMessage } from '../authMessage';
import { authStyles } from '../authStyles';
import type { RiderAuth } from './useRiderAuth';

const policyNames = { terms: 'Terms of Service', privacy: 'Privacy Policy' } as const;

/** What the last request came to, and the ways on; a step adds its own as children. */
export function StepNotices({ auth, children }: { auth: RiderAuth; children?: ReactNode }) {
  const { notice, retryAction, busy, policyFailed, policyOpening } = auth.state;
  // The wait holds on every step, so each says why its button is off.
  const error = auth.state.error || (auth.lockWait > 0 ? authMessage('AUTH_RATE_LIMITED') : '');
  return (
    <>
      {notice ? <AuthNotice>{notice}</AuthNotice> : null}
      {policyFailed ? (
        <View>
          <AuthNotice error>
            {`Couldn’t open the ${policyNames[policyFailed]}. Check your connection and try again.`}
          </AuthNotice>
          <View style={authStyles.retry}>
            <TextLink
              title="Retry policy link"
              onPress={() => void auth.openPolicy(policyFailed)}
              disabled={Boolean(busy) || policyOpening}
            />
          </View>
        </View>
      ) : null}
      {error || children ? (
        <View>
          {error ? (
            <AuthNotice error wait={auth.lockWait}>
              {error}
            </AuthNotice>
          ) : null}
          <View style={authStyles.retry}>
            {retryAction ? (
              <TextLink
                title="Try again"
                onPress={() => void auth.actions[retryAction]()}
                disabled={Boolean(busy) || auth.lockWait > 0}
              />
            ) : null}
            {children}
          </View>
        </View>
      ) : null}
    </>
  );
}

/** Why a step that needs an e-mailed code can't be finished now. */
export function AvailabilityNotice({ auth, on }: { auth: RiderAuth; on: boolean }) {
  if (on) return null;
  return (
    <View>
      <AuthNotice>
        {auth.checking
          ? 'Checking email verification availability…'
          : auth.offerKnown
            ? 'Email verification is temporarily unavailable. Please try again later. You can still log in.'
            : 'Couldn’t check email verification. Check your connection and try again.'}
      </AuthNotice>
      <View style={authStyles.retry}>
        <TextLink
          title="Retry connection"
          onPress={() => void auth.retryConnection()}
          disabled={auth.checking || Boolean(auth.state.busy)}
        />
      </View>
    </View>
  );
}
