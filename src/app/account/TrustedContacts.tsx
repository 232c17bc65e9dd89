import type { ApiClient } from '../../core/apiClient';

export const TrustedContacts = (_: { api: ApiClient }) => null;
