import { StyleSheet } from 'react-native';
import { shared, tones } from '../ui/base/tokens';
import { AUTH_BLUE } from './rules';

const { ink, muted } = tones.rider;

export const authColors = {
  error: '#B42318',
  errorFill: '#FEF3F2',
  pale: shared.info.fill,
} as const;

/** Text and rows around the kit's controls. */
export const authStyles = StyleSheet.create({
  subtitle: { fontSize: 16, lineHeight: 24, color: muted },
  verifyHeading: { fontSize: 28, lineHeight: 34, fontWeight: '700', color: ink },
  verifyCopy: { fontSize: 16, lineHeight: 24, color: muted },
  email: { fontSize: 16, lineHeight: 24, fontWeight: '700', color: ink },
  changeEmail: { flexDirection: 'row', marginTop: -6 },
  verifyButton: { marginTop: 8 },
  center: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', alignItems: 'center' },
  centerHelp: { fontSize: 13, lineHeight: 18, color: muted, textAlign: 'center' },
  footerRow: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    alignItems: 'center',
    columnGap: 6,
  },
  footerText: { fontSize: 15, lineHeight: 21, color: muted },
  alignRight: { flexDirection: 'row', justifyContent: 'flex-end' },
  legal: { fontSize: 13, lineHeight: 18, color: muted, textAlign: 'center' },
  inlineLink: { fontSize: 13, lineHeight: 18, fontWeight: '600', color: AUTH_BLUE },
  retry: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-start', columnGap: 24 },
  modalPage: { flex: 1, backgroundColor: shared.white },
});
