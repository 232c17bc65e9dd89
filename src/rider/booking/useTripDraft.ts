import { useEffect, useEffectEvent, useState } from 'react';
import type { PlanStore } from './planStore';
import { draftOf, planFromDraft, readRiderTripDraft, writeRiderTripDraft } from './tripDraft';

type Listener = { onRestored: () => void; onChecked: () => void };

/** The trip that a Security Check interrupts: kept on the phone, and back in the next planner that starts empty. */
export function useTripDraft(owner: string, store: PlanStore, { onRestored, onChecked }: Listener) {
  const [notice, setNotice] = useState('');
  // A plan that begins with an earlier trip is open from the start, and no draft may replace it.
  const [checked, setChecked] = useState(() => store.get().open);

  const restored = useEffectEvent(onRestored);
  useEffect(() => {
    if (checked) return;
    let shown = true;
    const restore = async () => {
      const draft = await readRiderTripDraft(owner).catch(() => 'unreadable' as const);
      if (!shown) return;
      if (draft === 'unreadable') {
        setNotice('Saved trip details could not be restored. You can choose your trip again.');
      } else if (draft) {
        store.update((plan) => planFromDraft(plan, draft));
        restored();
      }
      setChecked(true);
    };
    void restore();
    return () => {
      shown = false;
    };
  }, [checked, owner, store]);

  const whenChecked = useEffectEvent(onChecked);
  useEffect(() => {
    if (checked) whenChecked();
  }, [checked]);

  return {
    notice,
    /** The phone was asked for a draft. Nothing can be chosen before, or the draft would overwrite it. */
    checked,
    /** For a rider who closes the plan: it isn't back the next time. */
    forget() {
      void writeRiderTripDraft(owner, null).catch(() => undefined);
    },
    async save() {
      const draft = draftOf(store.get(), owner);
      if (!draft) return;
      try {
        await writeRiderTripDraft(owner, draft);
        setNotice('');
      } catch {
        setNotice(
          'Phone storage is unavailable. Keep the app open to retain this trip while completing the check.',
        );
      }
    },
  };
}
