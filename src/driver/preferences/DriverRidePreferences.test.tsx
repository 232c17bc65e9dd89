import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ApiError, lostAnswer } from '../../core/apiError';
import { forgetOutcomes, outcomes } from '../../core/outcomes';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverRidePreferences } from './DriverRidePreferences';

const record = {
  vehicle_id: 'a',
  vehicles: [
    { id: 'a', make: 'Toyota', model: 'Corolla', plate: 'A', status: 'Approved', selectable: true },
    { id: 'b', make: 'Toyota', model: 'Quantum', plate: 'B', status: 'Needs correction', selectable: false },
    { id: 'c', make: 'Honda', model: 'Jazz', plate: 'C', status: 'Needs correction', selectable: false },
  ],
  tiers: [
    { code: 'ECONOMY', name: 'Economy' },
    { code: 'COMFORT', name: 'Comfort' },
  ],
  disabled_tiers: ['XL'],
  pet_friendly_enabled: true,
  auto_accept_enabled: false,
};

async function open(answer: (path: string, body: Record<string, unknown>) => unknown) {
  const sent: unknown[] = [];
  const closed = jest.fn();
  const api = {
    async request(path: string, method = 'GET', body = {}) {
      if (method !== 'GET') sent.push(body);
      return answer(path, body) ?? { ...record, ...body };
    },
  };
  const page = await render(
    <LayerHost>
      <DriverRidePreferences api={api as never} onClose={closed} onNavigate={() => undefined} />
    </LayerHost>,
  );
  return { sent, closed, page };
}
const press = async (label: string) => fireEvent.press(await screen.findByLabelText(label));

test('what is saved is what the driver sees, and a failed save loses nothing', async () => {
  let fails = true;
  const { sent, closed } = await open((_, body) => {
    if ('disabled_tiers' in body && fails) throw new ApiError('REQUEST_FAILED', 500, { uncertain: true });
    return undefined;
  });
  for (const tier of ['Economy category', 'Comfort category']) await press(tier);
  await press('Save Preferences');
  await screen.findByText('Enable at least one category to receive trips.');
  expect(sent).toEqual([]);
  await press('Comfort category');
  await press('Automatically accept trips');
  await press('Save Preferences');
  await screen.findByText('Couldn’t save your preferences. Try again.');

  await press('Back');
  await press('Keep Editing');
  fails = false;
  await press('Save Preferences');
  await screen.findByText('Preferences saved.');
  expect(sent.at(-1)).toEqual({
    vehicle_id: 'a',
    disabled_tiers: ['XL', 'ECONOMY'],
    pet_friendly_enabled: true,
    auto_accept_enabled: true,
  });
  await press('Back');
  expect(closed).toHaveBeenCalled();
});

test.each([
  [{}, 'Preferences saved.', false],
  [new ApiError('REQUEST_FAILED', 500), 'Couldn’t save your preferences. Try again.', true],
])(
  'a driver whose page a trip has closed hears whether the wishes were saved (%#)',
  async (end, text, failed) => {
    let answer = () => {};
    const { page } = await open((_, body) =>
      'disabled_tiers' in body
        ? new Promise((done, fail) => {
            answer = () => (end instanceof Error ? fail(end) : done({ ...record, ...body }));
          })
        : undefined,
    );
    await press('Comfort category');
    await press('Save Preferences');
    await fireEvent.press(screen.getByRole('tab', { name: 'Trips' }));
    expect(screen.queryByText('Discard Changes')).toBeNull();
    await page.rerender(<LayerHost>{null}</LayerHost>);
    await act(async () => answer());
    expect(outcomes.get()).toMatchObject([{ page: 'Driver Preferences', text, failed }]);
    forgetOutcomes();
  },
);

test('a vehicle that is under review isn’t called approved', async () => {
  const [first, ...others] = record.vehicles;
  const vehicles = [{ ...first, status: 'Under review', selectable: false }, ...others];
  await open(() => ({ ...record, vehicles }));
  await screen.findByText('Under review');
  expect(screen.queryByText('Approved')).toBeNull();
});

test('documents that come late never show under another vehicle', async () => {
  const answers: Record<string, (answer: object) => void> = {};
  await open((path) =>
    path.endsWith('/documents') ? new Promise((done) => (answers[path] = done)) : undefined,
  );
  await press('Change vehicle');
  await press('Toyota Quantum, B, Needs correction');
  await press('Back');
  await press('Honda Jazz, C, Needs correction');
  await act(async () =>
    answers['/v1/driver/vehicles/b/documents']?.({ documents: [{ document_type: 'LICENCE_DISC' }] }),
  );
  expect(screen.queryByText('LICENCE DISC')).toBeNull();
  await act(async () =>
    answers['/v1/driver/vehicles/c/documents']?.({ documents: [{ document_type: 'VEHICLE_PHOTO' }] }),
  );
  await screen.findByText('VEHICLE PHOTO');
});

test.each([
  ['at once', false],
  ['once there is a line again', true],
])(
  'a vehicle whose change was done though its answer was lost is the one that shows, %s',
  async (_, dead) => {
    const [first, other] = record.vehicles;
    const vehicles = [first, { ...other, status: 'Approved', selectable: true }];
    const lost = lostAnswer();
    let driven = 'a';
    let down = false;
    await open((path, body) => {
      if (path.endsWith('/vehicle')) {
        driven = String(body.vehicle_id);
        down = dead;
        throw lost;
      }
      if (down) throw lost;
      return { ...record, vehicles, vehicle_id: driven };
    });
    await press('Change vehicle');
    await press('Toyota Quantum, B, Approved');
    await press('Use This Vehicle');
    down = false;
    if (dead) await press('Retry');
    expect(await screen.findByText('Toyota Quantum')).toBeVisible();
    expect(screen.queryByRole('alert')).toBeNull();
  },
);

test('whoever drives another vehicle since can still save, and keeps what they chose', async () => {
  let vehicle_id = 'a';
  const { sent } = await open((_, body) => {
    if ('vehicle_id' in body && body.vehicle_id !== vehicle_id)
      throw new ApiError('RIDE_PREFERENCES_NOT_SAVED', 409);
    return { ...record, vehicle_id, ...body };
  });
  await press('Automatically accept trips');
  vehicle_id = 'b';
  await press('Save Preferences');
  await screen.findByText(/^These details have changed elsewhere/);
  await press('Save Preferences');
  await screen.findByText('Preferences saved.');
  expect(sent).toMatchObject([{ vehicle_id: 'b', auto_accept_enabled: true }]);
});
