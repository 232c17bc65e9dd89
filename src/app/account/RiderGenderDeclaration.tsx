import type { ApiClient } from '../../core/apiClient';

export const RiderGenderDeclaration = (_: { api: ApiClient }) => null;
