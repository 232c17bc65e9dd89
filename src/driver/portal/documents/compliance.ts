import type { AccountSection } from '../../../core/records/accountSections';
import { serviceNow } from '../../../core/serviceTime';
import type { Mood } from '../../../ui/base/tokens';
import { parseDate } from '../../../ui/formats/days';
import type { IconName } from '../../../ui/Icon';
import type { OnboardingChecklist, PortalAccount } from '../portalRecords';
import { formatStatus } from '../portalStatus';
import { documentDay, documentTag } from './documentTag';

type Requirement = { code: string; name: string; icon: IconName; opens: AccountSection };
type Group = { key: string; title: string; icon: IconName; items: readonly Requirement[] };

const item = (code: string, name: string, icon: IconName, opens: AccountSection): Requirement => ({
  code,
  name,
  icon,
  opens,
});

/** Everything that is asked of a driver, in the order in which it is met. */
export const checklistGroups: readonly Group[] = [
  {
    key: 'identity',
    title: 'Account & Identity',
    icon: 'user',
    items: [
      item('ACCOUNT_ACTIVE', 'Vuro Account Active', 'phoneDevice', 'portal-account'),
      item('PROFILE_COMPLETE', 'Basic Profile Completed', 'idCard', 'portal-account'),
      item('EMAIL_VERIFIED', 'Email Verification', 'email', 'portal-account'),
      item('SELFIE_LIVENESS', 'Selfie & Liveness Check', 'user', 'portal-account'),
      item('PROFILE_PHOTO', 'Profile Photo', 'camera', 'portal-documents'),
    ],
  },
  {
    key: 'driver',
    title: 'Driver Application & Documents',
    icon: 'document',
    items: [
      item('DRIVER_APPLICATION', 'Driver Application', 'document', 'portal-account'),
      item('DRIVER_LICENCE', 'Driver’s Licence', 'idCard', 'portal-documents'),
      item('PRDP', 'PrDP', 'document', 'portal-documents'),
      item('PROOF_OF_RESIDENCE', 'Driver Proof of Residence', 'home', 'portal-documents'),
      item('CRIMINAL_SCREENING', 'Criminal / Safety Screening', 'shield', 'portal-documents'),
      item('PAYOUT_ACCOUNT', 'Payout Account', 'wallet', 'portal-account'),
    ],
  },
  {
    key: 'vehicle',
    title: 'Vehicle Requirements',
    icon: 'car',
    items: [
      item('VEHICLE_ADDED', 'At Least One Vehicle', 'car', 'portal-vehicles'),
      item('VEHICLE_REGISTRATION', 'Vehicle Registration', 'idCard', 'portal-vehicles'),
      item('LICENCE_DISC', 'Vehicle Licence Disc', 'document', 'portal-vehicles'),
      item('ROADWORTHY_INSPECTION', 'Roadworthy / Approved Inspection', 'shield', 'portal-vehicles'),
      item('VEHICLE_PHOTOS', 'Vehicle Photos', 'camera', 'portal-vehicles'),
      item('VIN_SCAN', 'VIN / Chassis Number', 'scanQR', 'portal-vehicles'),
      item('VEHICLE_INSURANCE', 'Vehicle Insurance Document', 'shield', 'portal-vehicles'),
      item('OPERATING_LICENCE', 'Operating Licence', 'document', 'portal-vehicles'),
    ],
  },
];
const all = checklistGroups.flatMap(({ items }) => items);
export const requirementCount = all.length;

const dueDays = 45;

/** A permit that is still valid, but not for long. */
function isPrdpDue(account: PortalAccount | undefined): boolean {
  const expiry = account?.driver.prdp_expiry ?? '';
  return expiry >= documentDay() && parseDate(expiry) - serviceNow() <= dueDays * 86_400_000;
}

const serverItem = (checklist: OnboardingChecklist, code: string) =>
  checklist.items.find((each) => each.code === code);

export const completeIn = (checklist: OnboardingChecklist, items: readonly Requirement[] = all) =>
  items.filter(({ code }) => serverItem(checklist, code)?.complete).length;

/** How one requirement stands, and what the driver should know about it. */
export function requirementState(
  checklist: OnboardingChecklist,
  account: PortalAccount | undefined,
  code: string,
) {
  const { complete, detail } = serverItem(checklist, code) ?? {};
  const done = complete === true;
  const expiring = code === 'PRDP' && done && isPrdpDue(account);
  const status = () => {
    if (expiring) return 'EXPIRING_SOON';
    if (done) return 'VERIFIED';
    return /pending|review|submitted/i.test(detail ?? '') ? 'PENDING' : 'ACTION_REQUIRED';
  };
  const note = expiring ? 'PrDP renewal is due soon. Upload your new permit before expiry.' : '';
  return { tag: documentTag(status()), expiring, note: note || (done ? '' : (detail ?? '')) };
}

const waiting = ['PENDING', 'UPLOADED', 'UNDER_REVIEW', 'IN_REVIEW'];
const tags: Record<string, string> = {
  Approved: 'VERIFIED',
  'Under Review': 'PENDING',
  Suspended: 'REJECTED',
};

/** The whole checklist in a few lines. */
export function complianceSummary(checklist: OnboardingChecklist, account: PortalAccount | undefined) {
  const complete = completeIn(checklist);
  const approved = checklist.onboarding.can_go_online === true;
  const status = () => {
    if (account?.driver.driver_status === 'SUSPENDED') return 'Suspended';
    if (approved) return 'Approved';
    if (formatStatus(checklist.onboarding.overall_review_status) === 'Under Review') return 'Under Review';
    return complete ? 'Action Required' : 'Incomplete';
  };
  return {
    complete,
    approved,
    percent: Math.round((100 * complete) / requirementCount),
    status: status(),
    tag: documentTag(tags[status()] ?? 'ACTION_REQUIRED'),
    awaiting: account?.documents.filter(({ document_status }) =>
      waiting.includes(document_status?.toUpperCase() ?? ''),
    ).length,
  };
}

/**
 * What the driver has to see to: required papers that neither count nor wait for a reviewer, and a permit that expires
 * soon.
 */
export const outstanding = (checklist: OnboardingChecklist, account: PortalAccount | undefined) =>
  all
    .map((requirement) => ({ ...requirement, ...requirementState(checklist, account, requirement.code) }))
    .filter(({ code, tag, expiring }) => {
      const optional = serverItem(checklist, code)?.required === false;
      return expiring || (!optional && isBad(tag.mood));
    });
const isBad = (mood: Mood) => mood === 'bad';
