/** Where people write when the app can't help them; a setting of the build. */
export const supportEmail = process.env.EXPO_PUBLIC_SUPPORT_EMAIL ?? 'support@vuro.example';
