import { type ComponentProps, createElement, type ReactElement, useState } from 'react';
import { vehiclesOf } from '../../service/onboarding/ownVehicles.ts';
import { replacementsOf } from '../../service/onboarding/replacements.ts';
import type { User } from '../../service/world.ts';
import { usePolling } from '../../src/core/usePolling.ts';
import { useSendOnce } from '../../src/driver/files/useSendOnce.ts';
import { readPortalDocuments } from '../../src/driver/portal/documents/documentRecords.ts';
import { replacementDelivery, replacementError } from '../../src/driver/portal/documents/replacement.ts';
import { DriverVehiclesPhase } from '../../src/driver/vehicles/DriverVehicles.tsx';
import type { VehicleFormState } from '../../src/driver/vehicles/useVehicleForm.ts';
import type { VehicleFormView } from '../../src/driver/vehicles/VehicleFormView.tsx';
import type { VehicleListView } from '../../src/driver/vehicles/VehicleListView.tsx';
import type { VehicleOptionsSheet } from '../../src/driver/vehicles/VehicleOptionsSheet.tsx';
import type { VehicleField } from '../../src/driver/vehicles/vehicleForm.ts';
import { type Behind, failed, kindOf, pageOf } from '../kind.ts';
import type { Running } from '../phone.ts';

/** The list, the form and the papers take turns; what went wrong stands beside the first two. */
type Page = Partial<ComponentProps<typeof VehicleListView>> &
  Partial<ComponentProps<typeof VehicleFormView>> &
  Pick<ComponentProps<typeof VehicleOptionsSheet>, 'onRemove'> & {
    entered?: VehicleFormState;
    text?: string;
    onSubmitted?: () => void;
  };
const car = {
  ...{ make: 'Toyota', model: 'Corolla', colour: 'White', model_year: '2025' },
  ...{ vehicle_style: 'Sedan', passenger_capacity: '4' },
} satisfies Partial<Record<VehicleField, string>>;
const platesOf = (person: User) => vehiclesOf(person).map((each) => each.details.registration_number);

const added = kindOf<Page>({
  role: 'DRIVER',
  page: ({ api }) => createElement(DriverVehiclesPhase, { api }),
  // No two drivers have the same car.
  wish: ({ list, onAdd }, next, person) =>
    list && onAdd ? `${person.id.slice(0, 6).toUpperCase()} ${next}` : undefined,
  steps: (mark) => [
    ({ onAdd }) => onAdd?.(),
    ...Object.entries({ ...car, registration_number: mark }).map(
      ([field, value]) =>
        ({ entered }: Page) =>
          entered?.onChange(field as VehicleField, value),
    ),
    ({ onSave }) => onSave?.(),
  ],
  said({ entered, text, onSubmitted }) {
    if (entered?.busy) return 'busy';
    if (onSubmitted) return 'done';
    if (entered?.uncertain) return 'open';
    const problem = entered?.error ?? text;
    return problem ? failed(problem) : 'quiet';
  },
  goOn({ entered, problem, onSave, onRefresh }) {
    if (!entered) onRefresh?.();
    else if (entered.uncertain) {
      const notice = problem as ReactElement<{ children: ReactElement<{ onPress: () => void }> }>;
      notice.props.children.props.onPress();
    } else onSave?.();
  },
  kept: platesOf,
});

const documentPage = pageOf(({ api }: Pick<Running, 'api'>) => {
  const [done, setDone] = useState(false);
  const form = useSendOnce(api, replacementError, 'My Documents');
  const { refresh } = usePolling(() => readPortalDocuments(api), api.session?.user.id ?? '', 60_000);
  return { ...form, api, done, setDone, refresh };
});
/** Each runs out on another day. */
const document = kindOf<Behind<typeof documentPage>>({
  role: 'DRIVER',
  page: ({ api }) => documentPage({ api }),
  wish: ({ busy, done, uncertain }, next) =>
    busy || done || uncertain ? undefined : new Date(Date.UTC(2028, 0, next + 1)).toISOString().slice(0, 10),
  steps: (mark) => [
    ({ api, send, setDone }) => {
      const file = {
        uri: mark,
        fileName: 'permit.pdf',
        mimeType: 'application/pdf',
        base64: btoa('%PDF-1.7'),
      };
      void send(replacementDelivery(api, 'PRDP', file, mark), mark, async () => setDone(true));
    },
  ],
  said: ({ busy, done, uncertain, error }) =>
    busy ? 'busy' : done ? 'done' : uncertain ? 'open' : error ? failed(error) : 'quiet',
  async goOn({ check, refresh, setDone, uncertain, setError }) {
    if (!uncertain) return setError('');
    await check(
      async (isSent) => (await refresh())?.some(isSent) ?? null,
      async () => setDone(true),
      'Check again.',
    );
  },
  kept: (person) => replacementsOf(person).map(({ expires_at }) => expires_at),
});

export const vehicles = { 'vehicle added': added, 'document replaced': document };
