import { readAnswer } from '../../../core/answers';
import { accountSchema, checklistSchema } from '../portalRecords';
import { checklistGroups, complianceSummary, outstanding, requirementState } from './compliance';

jest.useFakeTimers({ now: Date.parse('2027-03-10T12:00:00Z'), doNotFake: ['nextTick', 'setImmediate'] });

const codes = checklistGroups.flatMap(({ items }) => items.map(({ code }) => code));
const checklist = (complete: number, onboarding = {}) =>
  readAnswer(checklistSchema, {
    items: codes.map((code, at) => ({ code, required: true, complete: at < complete })),
    onboarding,
  });
const account = (driver: object, documents: object[] = []) =>
  readAnswer(accountSchema, { driver, documents });

test.each([
  [1, {}, {}, 5, 'Action Required'],
  [2, {}, {}, 11, 'Action Required'],
  [19, {}, {}, 100, 'Action Required'],
  [0, {}, {}, 0, 'Incomplete'],
  [19, { can_go_online: true }, {}, 100, 'Approved'],
  [19, { can_go_online: 1 }, {}, 100, 'Action Required'],
  [3, { overall_review_status: 'SUBMITTED' }, {}, 16, 'Under Review'],
  [19, { can_go_online: true }, { driver_status: 'SUSPENDED' }, 100, 'Suspended'],
])('%d done, %j, %j: %d%% and "%s"', (done, onboarding, driver, percent, status) => {
  expect(complianceSummary(checklist(done, onboarding), account(driver))).toMatchObject({ percent, status });
});

test.each([
  ['2027-04-24', 'Expiring Soon'],
  ['2027-04-25', 'Approved'],
  ['2027-03-10', 'Expiring Soon'],
  ['2027-03-09', 'Approved'],
])('a permit that ends on %s reads "%s"', (prdp_expiry, text) => {
  expect(requirementState(checklist(19), account({ prdp_expiry }), 'PRDP').tag.text).toBe(text);
});

test('what waits for a reviewer is not left to the driver', () => {
  const items = [
    { code: 'DRIVER_LICENCE', required: true, complete: false, detail: 'Submitted on Monday.' },
    { code: 'PRDP', required: true, complete: false, detail: 'It has expired.' },
    { code: 'OPERATING_LICENCE', required: false, complete: false },
    ...codes.slice(0, 6).map((code) => ({ code, complete: true })),
  ];
  const due = outstanding(readAnswer(checklistSchema, { items }), account({})).map(({ code }) => code);
  expect(due).toContain('PRDP');
  expect(due).not.toContain('DRIVER_LICENCE');
  expect(due).not.toContain('OPERATING_LICENCE');
});
