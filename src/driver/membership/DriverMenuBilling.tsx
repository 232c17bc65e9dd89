import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { wasLost } from '../../core/apiError';
import { useNote, useOutcome } from '../../core/outcomes';
import { driverSectionTitle } from '../../core/records/accountSections';
import { sendOrFind } from '../../core/sending/lostAnswer';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { phoneDay } from '../../ui/formats/days';
import { useBack } from '../../ui/layers/useBack';
import { friendlyPortalError } from '../portal/portalError';
import { PaymentSection } from './PaymentSection';
import { PlanView } from './PlanView';
import { choicePath, readBilling, readChoice } from './paymentRecords';
import { isMembership } from './paymentWords';
import { backTitle, goBack, goTo, newWish, type PlanStep, savedWish, start, startOf } from './planSteps';

const title = driverSectionTitle('membership');

/** Why a plan wasn't saved. After a lost answer it may have been: then the driver has to look first. */
const choiceError = (error: unknown): string => {
  if (error instanceof Error && error.message === 'PAST') return 'Choose today or a future date.';
  return wasLost(error)
    ? 'The connection was interrupted. Refresh your saved selection before trying again.'
    : friendlyPortalError(error);
};

export function DriverMenuBilling({ api }: { api: ApiClient }) {
  const user = api.session?.user.id ?? '';
  const billing = usePolling(() => readBilling(api), `driver-billing-menu:${user}`, 60_000);
  const choice = usePolling(() => readChoice(api), `driver-choice-menu:${user}`, 60_000);
  const [place, setPlace] = useState(start);
  const [wish, setWish] = useState(newWish);
  const [note, setNote] = useNote(title);
  const say = useOutcome(title);
  const { busy, error, run, setError } = useAction({ text: choiceError, page: title });
  const member = isMembership(billing.data?.active_plan);

  const moveTo = (next: typeof place) => {
    setPlace(next);
    setNote('');
    setError('');
  };
  const go = (step: PlanStep) => moveTo(goTo(place, step));
  const back = () => {
    if (!busy) moveTo(goBack(place));
  };
  useBack(() => {
    if (place.step === 'overview') return false;
    back();
    return true;
  });

  const refresh = () => {
    void billing.refresh();
    void choice.refresh();
  };

  const chooseMembership = () => {
    if (choice.data) setWish(savedWish(choice.data));
    go('configure');
  };

  /** Changes the saved choice, then reads it again. If the answer got lost, that tells whether it worked. */
  async function change(
    method: 'PUT' | 'DELETE',
    body: object | undefined,
    confirmation: string,
    isDone: (saved: typeof choice.data) => boolean,
  ) {
    const send = async () => {
      const answer = await api.request(choicePath, method, body);
      if (!answer[confirmation]) throw new Error('UNCONFIRMED');
      return choice.refresh();
    };
    await sendOrFind<unknown>(send, async () => isDone(await choice.refresh()));
  }

  const save = () =>
    void run(async () => {
      const start_date = startOf(wish);
      if (start_date < phoneDay()) throw new Error('PAST');
      const body = { start_date, automatic_billing: wish.automatic };
      const isSaved = (saved: typeof choice.data) =>
        saved?.start_date === start_date && Boolean(saved.automatic_billing) === wish.automatic;
      await change('PUT', body, 'confirmed', isSaved);
      go('paymentNext');
      say('Your choice is saved. The membership begins only once it is paid.');
    });

  const keepCommission = () =>
    void run(async () => {
      if (member) return;
      await change('DELETE', undefined, 'discarded_unpaid_choice', (saved) => saved === null);
      setPlace(start);
      setNote('Commission Plan retained. No membership payment is required.');
    });

  return (
    <PlanView
      step={place.step}
      billing={billing.data}
      choice={choice.data ?? null}
      loading={(billing.data === undefined && !billing.error) || (choice.data === undefined && !choice.error)}
      billingFailed={Boolean(billing.error)}
      choiceFailed={Boolean(choice.error)}
      wish={wish}
      note={note}
      error={error}
      busy={busy}
      onRetryBilling={() => void billing.refresh()}
      onRetryChoice={() => void choice.refresh()}
      onRefresh={refresh}
      backTitle={backTitle(place)}
      onBack={back}
      onGo={go}
      onChooseMembership={chooseMembership}
      onWish={(change) => setWish({ ...wish, ...change })}
      onSave={save}
      onKeepCommission={keepCommission}
      section={
        <PaymentSection
          api={api}
          step={place.step}
          billing={billing.data}
          choice={choice.data ?? null}
          backTitle={backTitle(place)}
          onBack={back}
          onGo={go}
          onBillingRefresh={refresh}
        />
      }
    />
  );
}
