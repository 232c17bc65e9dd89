import { StyleSheet, Text, View } from 'react-native';
import { Circle, G, Path, Svg } from '../../platform/svg';
import { paths } from '../../ui/icons/paths';
import { AuthCodeInput } from '../AuthCodeInput';
import { AuthPage, BackButton } from '../AuthPage';
import { AuthButton, AuthEmailHelp, CodeHeading } from '../authKit';
import { authStyles } from '../authStyles';
import { codeComplete } from '../emailCode';
import { AUTH_BLUE } from '../rules';
import { ErrorLine, ResendLine } from './driverAuthKit';
import type { DriverRegistration } from './useDriverRegistration';

/** The code that proves a new driver's address. */
export function DriverEmailStep({ registration }: { registration: DriverRegistration }) {
  const { state, email, update, setError } = registration;
  const busy = registration.busy !== '';
  return (
    <AuthPage
      name="driver-registration-verify"
      hero={{ picture: <RouteDrawing />, height: 280 }}
      back={<BackButton onPress={registration.onBackToLogin} />}
    >
      <CodeHeading email={email} onChange={registration.changeEmail} disabled={busy} />
      <AuthCodeInput
        value={state.code}
        onChange={(code) => {
          update({ code });
          setError('');
        }}
        disabled={busy}
        refused={registration.error !== ''}
      />
      <ErrorLine text={registration.error} />
      <AuthButton
        large
        title={registration.busy || 'Verify email'}
        busy={busy}
        disabled={!codeComplete(state.code)}
        onPress={() => void registration.verifyEmail()}
      />
      <ResendLine
        title="Resend code"
        sending={false}
        seconds={registration.resendWait}
        disabled={busy}
        onPress={() => void registration.resend()}
      >
        <Text style={authStyles.centerHelp}>Can’t find it? Check your spam folder.</Text>
      </ResendLine>
      <AuthEmailHelp />
    </AuthPage>
  );
}

const lines = Array.from({ length: 15 }, (_, line) => line * 28);

const RouteDrawing = () => (
  <View style={styles.drawing} aria-hidden>
    <Svg width="100%" height="100%" viewBox="0 0 390 280" preserveAspectRatio="xMidYMid slice">
      <Path
        d={lines.map((at) => `M${at} 0V280M0 ${at}H390`).join('')}
        stroke={AUTH_BLUE}
        strokeOpacity={0.08}
      />
      <Path
        d="M-10 236C70 226 92 176 150 168S236 196 262 128"
        fill="none"
        stroke={AUTH_BLUE}
        strokeWidth={6}
        strokeLinecap="round"
      />
      <Path
        d="M262 128C280 84 332 92 400 40"
        fill="none"
        stroke={AUTH_BLUE}
        strokeOpacity={0.35}
        strokeWidth={6}
        strokeLinecap="round"
      />
      <G transform="translate(238 80) scale(2)">
        <Path d={paths.pin} fill="#FFFFFF" stroke={AUTH_BLUE} strokeWidth={2} />
      </G>
      <Circle cx={150} cy={168} r={9} fill="#FFFFFF" stroke={AUTH_BLUE} strokeWidth={5} />
    </Svg>
  </View>
);

const styles = StyleSheet.create({
  drawing: { flex: 1, backgroundColor: '#EAF2FE' },
});
