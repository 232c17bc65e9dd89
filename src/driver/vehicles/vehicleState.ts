import type { Mood } from '../../ui/base/tokens';
import type { IconName } from '../../ui/Icon';
import { needingAttention } from './requirements';
import type { PortalVehicle, VehicleReview } from './vehicleRecords';

const upper = (status: string | null | undefined) => status?.toUpperCase() ?? '';
const words: Readonly<Record<string, string>> = {
  PENDING: 'Pending Approval',
  UNDER_REVIEW: 'Pending Approval',
  ACTION_REQUIRED: 'Action Required',
  REJECTED: 'Rejected',
  APPROVED: 'Approved',
  VERIFIED: 'Approved',
  ACTIVE: 'Approved',
  REQUESTED: 'Link Requested',
};

/** How the state of a vehicle, or of its link to the driver, reads on its own page. */
export function vehicleStatusWord(status: string | null | undefined): string {
  const word = upper(status);
  if (!word) return 'Not Linked';
  return (
    words[word] ??
    word
      .toLowerCase()
      .split('_')
      .map((part) => part.charAt(0).toUpperCase() + part.slice(1))
      .join(' ')
  );
}

const isLinked = ({ can_go_online, link_status }: PortalVehicle) =>
  can_go_online === true && ['APPROVED', 'APPROVED_FOR_DUTY'].includes(upper(link_status));

export const assignmentWord = (vehicle: PortalVehicle) =>
  isLinked(vehicle) ? 'Approved for Duty' : vehicleStatusWord(vehicle.link_status);

/** What has been reached on the way to the first trip. */
export function approvalSteps(vehicle: PortalVehicle, review: VehicleReview | undefined) {
  const submitted = Boolean(review?.last_submission);
  return [
    { title: 'Vehicle Information Submitted', done: true },
    { title: 'Documents Submitted', done: submitted },
    {
      title: 'Documents Under Review',
      done: submitted && !needingAttention(review?.documents ?? []),
    },
    {
      title: 'Vehicle Approved',
      done: ['APPROVED', 'ACTIVE', 'VERIFIED'].includes(upper(vehicle.vehicle_status)),
    },
    { title: 'Driver Link Approved for Duty', done: isLinked(vehicle) },
  ];
}

type Tag = { text: string; mood: Mood; icon: IconName };
const tag = (text: string, mood: Mood, icon: IconName): Tag => ({ text, mood, icon });

/** How the state reads in the list of vehicles: in a word or two. */
export function listTag(status: string | null | undefined, kind: 'vehicle' | 'link'): Tag {
  const word = upper(status);
  const approved = kind === 'link' ? ['APPROVED', 'APPROVED_FOR_DUTY'] : ['APPROVED', 'ACTIVE', 'VERIFIED'];
  if (approved.includes(word))
    return tag(kind === 'link' ? 'Approved for Duty' : 'Approved', 'good', 'check');
  if (['PENDING', 'REQUESTED', 'UNDER_REVIEW'].includes(word))
    return tag('Pending Approval', 'warn', 'clock');
  if (['REJECTED', 'ACTION_REQUIRED', 'SUSPENDED'].includes(word))
    return tag('Action Required', 'bad', 'alert');
  if (word === 'DRAFT') return tag('Draft', 'info', 'info');
  return tag(status || 'Not approved', 'info', 'info');
}
