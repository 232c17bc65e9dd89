/*
 * Chooses the screen for a tool page by its tool and gives it the parts of the hub that it works
 * with. Two tools share the payments screen and differ only in its entry. Every screen is keyed by
 * the family's id, so another family mounts it afresh and no state passes from one family to the
 * other.
 */
import { RiderFamilyMonitor } from '../monitor/RiderFamilyMonitor';
import { RiderFamilyPayments } from '../payments/RiderFamilyPayments';
import { RiderFamilyReports } from '../reports/RiderFamilyReports';
import type { FamilyPage } from './familyPages';
import type { FamilyHub } from './useFamily';

type Props = { hub: FamilyHub; page: Extract<FamilyPage, { type: 'tool' }> };

/** One of the tools for what a family shares, such as following its rides. */
export function FamilyToolPage({ hub, page: { tool, familyId } }: Props) {
  const { api, onActivity, onBack, kept, draft } = hub;
  const host = { api, familyId, onBack };
  const membershipBlocked = hub.hold;
  switch (tool) {
    case 'ride':
      return (
        <RiderFamilyMonitor
          key={familyId}
          {...host}
          membershipBlocked={membershipBlocked}
          onRecheck={hub.onRefresh}
          onActivity={onActivity}
        />
      );
    case 'payments':
    case 'method':
      return (
        <RiderFamilyPayments
          key={familyId}
          {...host}
          membershipBlocked={membershipBlocked}
          onRecheck={hub.onRefresh}
          entry={tool === 'payments' ? 'manage' : 'summary'}
          draft={kept}
        />
      );
    // Only 'history' and 'spending' get here. Each family's report is kept under its own id, and
    // the whole record is spread into the new one, so a change here doesn't drop where another
    // family's reports were left.
    default:
      return (
        <RiderFamilyReports
          key={familyId}
          {...host}
          entry={tool}
          draft={draft.reports[familyId]}
          onDraft={(report) => hub.onDraft({ reports: { ...draft.reports, [familyId]: report } })}
          onActivity={onActivity}
        />
      );
  }
}
