import type { Job } from '../../core/records/trip';
import { helpCentreOf } from './helpCentre';

const job = { id: 'j1', rider_user_id: 'u1' } as Job;
const saved = { body: { topic: 'PAYMENT', body: 'Charged twice' } };

test('the words of a saved request come back where none stand, and go once they have arrived', () => {
  const centre = helpCentreOf('u1');
  const draft = () => centre.get().drafts.PAYMENT;
  centre.recall(saved);
  expect(draft()).toBe('Charged twice');
  centre.change({ drafts: { PAYMENT: 'Charged three times' } });
  centre.recall(saved);
  centre.sent(saved);
  expect(draft()).toBe('Charged three times');
  centre.change({ drafts: { PAYMENT: ' Charged twice ' } });
  centre.sent(saved);
  expect(draft()).toBe('');
  expect(helpCentreOf('u2').get().drafts).toEqual({});
});

test('a screen that takes the trip over finds the same page, every other beginning the first', () => {
  const centre = helpCentreOf('u1');
  centre.enter(job);
  expect(centre.get().trip).toBe(job);
  centre.go('form');
  const stays = centre.stays();
  centre.enter(job);
  expect([centre.get().page, stays()]).toEqual(['form', true]);
  centre.leave(job);
  expect(stays()).toBe(false);
  centre.enter(job);
  expect(centre.get().page).toBe('home');
  centre.go('form');
  centre.enter(undefined);
  expect(centre.get()).toMatchObject({ page: 'home', trip: null });
  centre.change({ trip: job });
  centre.leave(undefined);
  centre.enter(undefined);
  expect(centre.get().trip).toBeNull();
});
