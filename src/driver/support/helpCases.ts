import { casesPath, type DriverSupportCase } from './driverCase';
import type { CaseKind } from './helpCategories';

/** Where each kind of case is filed, read and answered. */
export const listPath: Record<CaseKind, string> = {
  HELP_CASE: '/v1/driver/next/help/requests',
  SAFETY_CASE: casesPath,
};

export type HelpCase = DriverSupportCase & { kind: CaseKind };

type Status = DriverSupportCase['status'];

export const isClosed = (status: Status) =>
  ['CLOSED', 'RESOLVED', 'REJECTED'].includes(`${status ?? ''}`.toUpperCase());

export const caseStatusText = (status: Status) =>
  (status || 'Status unavailable')
    .replaceAll('_', ' ')
    .toLowerCase()
    .replace(/(^|\s)\S/g, (letter) => letter.toUpperCase());

export const shortNumber = (id: string) => id.slice(0, 8).toUpperCase();

/** Both lists as one, the newest first. */
export const mergeCases = (
  help: readonly DriverSupportCase[] = [],
  safety: readonly DriverSupportCase[] = [],
): HelpCase[] =>
  [
    ...help.map((each): HelpCase => ({ ...each, kind: 'HELP_CASE' })),
    ...safety.map((each): HelpCase => ({ ...each, kind: 'SAFETY_CASE' })),
  ].sort((one, other) => (Date.parse(other.created_at ?? '') || 0) - (Date.parse(one.created_at ?? '') || 0));
