import { readAnswer } from '../../core/answers';
import { accountSchema, checklistSchema } from './portalRecords';
import { bankMasked, formatStatus, summarizePortal } from './portalStatus';

jest.useFakeTimers({ now: new Date(2027, 2, 10, 1), doNotFake: ['nextTick', 'setImmediate'] });

const approved = { compliance: { overall_review_status: 'APPROVED' }, driver: { driver_status: 'ACTIVE' } };
const licence = (more: object) => ({ document_type: 'DRIVER_LICENCE', document_status: 'APPROVED', ...more });
const items = (...complete: unknown[]) => ({
  items: complete.map((done) => ({ required: true, complete: done })),
});
const summary = (account: object, checklist: object) =>
  summarizePortal(readAnswer(accountSchema, account), readAnswer(checklistSchema, checklist));

test.each<[string, object, object, string, number]>([
  ['all done', approved, items(true, true), 'Approved', 0],
  ['one thing left', approved, items(true, false), 'Under Review', 0],
  ['nothing known', {}, {}, 'Incomplete', 0],
  ['no review, something left', {}, items(true, undefined), 'Action Required', 0],
  [
    'the checklist’s own review',
    {},
    { onboarding: { overall_review_status: 'pending ' } },
    'Under Review',
    0,
  ],
  [
    'a suspended driver with a document sent back',
    { driver: { driver_status: 'suspended' }, documents: [licence({ document_status: 'REJECTED' })] },
    {},
    'Suspended',
    1,
  ],
  [
    'a later document of the same kind sent back',
    { ...approved, documents: [licence({}), licence({ document_status: 'REJECTED' })] },
    {},
    'Approved',
    0,
  ],
  [
    'expired yesterday',
    { ...approved, documents: [licence({ expires_at: '2027-03-09' })] },
    {},
    'Action Required',
    1,
  ],
  ['expires today', { ...approved, documents: [licence({ expires_at: '2027-03-10' })] }, {}, 'Approved', 0],
  ['no date', { ...approved, documents: [licence({ expires_at: '2027-3-9' })] }, {}, 'Approved', 0],
])('a driver with %s', (_, account, checklist, status, attention) => {
  expect(summary(account, checklist)).toMatchObject({ status, attention });
});

test('one record alone says nothing, not even of a suspension', () => {
  const account = readAnswer(accountSchema, { driver: { driver_status: 'SUSPENDED' } });
  expect(summarizePortal(account, undefined)).toMatchObject({ status: 'Unavailable', progress: null });
});

test.each<[unknown, unknown[], number | null]>([
  [99.5, [true, true, true, false], 100],
  [101, [true, true, true, false], 75],
  ['80', [true, true, true, false], 75],
  [40, [], 40],
  [undefined, [], null],
])('progress of %s with %j is %s', (progress_percent, done, progress) => {
  const { total, ...told } = summary({}, { ...items(...done), onboarding: { progress_percent } });
  expect([told.progress, total]).toEqual([progress, done.length || null]);
});

test('words that nobody knows promise nothing', () => {
  const read = [' approved', 'EXPIRED', '', undefined, 'BLOCKED'].map(formatStatus);
  expect(read).toEqual(['Approved', 'Incomplete', 'Incomplete', 'Incomplete', 'Suspended']);
  expect(['1234', '12345', '12a4', null].map(bankMasked)).toEqual([
    '•••• •••• 1234',
    'Not provided',
    'Not provided',
    'Not provided',
  ]);
});
