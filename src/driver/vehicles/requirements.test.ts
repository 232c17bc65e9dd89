import {
  approvedBefore,
  currentDocument,
  documentState,
  missingRequirements,
  needingAttention,
  REQUIREMENTS,
} from './requirements';
import { sampleDocument, sampleReview, sampleVehicle } from './sampleVehicle';
import { approvalSteps, assignmentWord, vehicleStatusWord } from './vehicleState';

jest.useFakeTimers({ now: Date.parse('2027-03-10T12:00:00Z'), doNotFake: ['nextTick', 'setImmediate'] });

const of = (key: string) => REQUIREMENTS.find((each) => each.key === key) as (typeof REQUIREMENTS)[number];

test('the newest document counts, and the approved one before it is still known', () => {
  const { documents } = sampleReview;
  expect(currentDocument(of('insurance'), documents)?.document_status).toBe('REJECTED');
  expect(approvedBefore(of('insurance'), documents)?.document_status).toBe('APPROVED');
  expect(currentDocument(of('roadworthy'), documents)?.document_type).toBe('DEKRA_REPORT');
  expect(currentDocument(of('operating'), [sampleDocument('OTHER', 'APPROVED')])).toBeUndefined();
});

test.each([
  ['APPROVED', { expires_at: '2027-03-09T00:00:00Z' }, 'Expired'],
  ['verified', { expires_at: '2027-03-10' }, 'Approved'],
  ['APPROVED', { file_available: false }, 'File Missing'],
  ['EXPIRED', {}, 'Action Required'],
  ['', {}, 'Pending Review'],
])('a document that is "%s" %j reads "%s"', (status, more, text) => {
  expect(documentState(sampleDocument('INSURANCE', status, more)).text).toBe(text);
});

test.each([
  ['the service says nothing is', [], []],
  ['the service names a side', ['left_side', 'left'], ['left']],
  ['it doesn’t say', null, ['operating', 'rear', 'left', 'right']],
])('what is missing when %s', (_, missing, keys) => {
  const found = missingRequirements({ ...sampleReview, missing });
  expect(found.map(({ key }) => key)).toEqual(keys);
});

test('a refused receipt asks for attention, though nobody needs one', () => {
  const receipt = { provider: 'VURO_VEHICLE_OPERATING_LICENCE_RECEIPT' };
  expect(needingAttention([sampleDocument('OTHER', 'REJECTED', receipt)])?.requirement.key).toBe('receipt');
  expect(
    needingAttention([sampleDocument('INSURANCE', 'APPROVED', { file_available: false })]),
  ).toBeUndefined();
});

test.each([
  [{}, 'Approved for Duty', true],
  [{ can_go_online: false }, 'Approved', false],
  [{ can_go_online: false, link_status: 'APPROVED_FOR_DUTY' }, 'Approved For Duty', false],
  [{ link_status: 'PENDING' }, 'Pending Approval', false],
  [{ link_status: null }, 'Not Linked', false],
])('a vehicle with %j is "%s"', (more, word, linked) => {
  const vehicle = { ...sampleVehicle, ...more };
  expect(assignmentWord(vehicle)).toBe(word);
  expect(approvalSteps(vehicle, sampleReview).map(({ done }) => done)).toEqual([
    true,
    true,
    false,
    true,
    linked,
  ]);
  expect(vehicleStatusWord('SUSPENDED')).toBe('Suspended');
});
