import { hosts } from '../core/build';

// The second path is spelled as the web site has it.
export const REGISTRATION_POLICY_URLS = {
  terms: `https://${hosts.web}/Terms-of-Service`,
  privacy: `https://${hosts.web}/TPrivacy-Policy`,
} as const;
