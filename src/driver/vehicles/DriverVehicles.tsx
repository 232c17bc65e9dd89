import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { useNote } from '../../core/outcomes';
import { usePolling } from '../../core/usePolling';
import { Notice } from '../../ui/base/Notice';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { space, tones } from '../../ui/base/tokens';
import { DriverAction } from '../../ui/kits/driverKit';
import { useAsk } from '../../ui/layers/useAsk';
import { useBack } from '../../ui/layers/useBack';
import { BackArrow } from '../../ui/page/BackArrow';
import { useInHead } from '../../ui/page/BackLink';
import { InSight } from '../../ui/page/InSight';
import { noOptions, vehicleOptions } from '../onboarding/papers/vehicleDetails';
import { DriverVehicleDetails } from './DriverVehicleDetails';
import { DriverVehicleDocuments } from './DriverVehicleDocuments';
import { useVehicleForm } from './useVehicleForm';
import { VehicleFormView } from './VehicleFormView';
import { VehicleListView } from './VehicleListView';
import { VehicleOptionsSheet } from './VehicleOptionsSheet';
import { vehicleError, vehiclesTitle } from './vehicleError';
import { type PortalVehicle, readVehicles, vehicleName, vehiclesPath } from './vehicleRecords';
import { listTag } from './vehicleState';

type View_ = { name: 'list' } | { name: 'edit' } | { name: 'detail' | 'documents'; vehicle: PortalVehicle };

/** The driver's vehicles: the list, and one of them with its papers. */
export function DriverVehiclesPhase({ api }: { api: ApiClient }) {
  const user = api.session?.user.id ?? '';
  const list = usePolling(() => readVehicles(api), user, 60_000);
  const options = usePolling(
    async () => vehicleOptions(await api.request('/v1/driver/onboarding/options')),
    user,
    3_600_000,
  );
  const [view, setView] = useState<View_>({ name: 'list' });
  const [notice, setNotice] = useNote(vehiclesTitle);
  const [chosen, setChosen] = useState<PortalVehicle | null>(null);
  const entered = useVehicleForm(api, list);
  const ask = useAsk();
  const reload = () => void list.refresh();
  const toList = () => setView({ name: 'list' });
  /** The next page doesn't show the last one's notice. */
  function go(next: View_) {
    setNotice('');
    setView(next);
  }

  function edit(vehicle: PortalVehicle) {
    entered.edit(vehicle);
    go({ name: 'edit' });
  }

  async function drafted() {
    setNotice('Draft saved. Your vehicle is not approved for trips.');
    await list.refresh();
    toList();
  }

  /** Goes on to the papers of a vehicle that is saved. */
  async function saved(id: string, said: string) {
    setNotice(said);
    const fresh = (await list.refresh())?.vehicles.find((each) => each.id === id);
    setView({ name: 'documents', vehicle: fresh ?? entered.asSaved(id) });
  }

  async function remove(vehicle: PortalVehicle) {
    const name = `${vehicleName(vehicle)} (${vehicle.registration_number})`;
    const answer = await ask({
      title: 'Remove this vehicle?',
      text: `Remove ${name} from your Vuro account? Re-adding it requires a new approval process.`,
      answers: [
        { id: 'keep', title: 'Cancel' },
        { id: 'remove', title: 'Remove Vehicle', danger: true },
      ],
    });
    if (answer !== 'remove') return;
    await entered.run(async () => {
      const path = `${vehiclesPath}/${encodeURIComponent(vehicle.id)}`;
      const { removed } = await api.request(path, 'DELETE').catch(async (failure) => {
        // It may be gone all the same.
        const left = (await list.refresh())?.vehicles;
        if (!left || left.some(({ id }) => id === vehicle.id)) throw failure;
        return { removed: true };
      });
      if (!removed) throw new Error('VEHICLE_REMOVE_UNCONFIRMED');
      setNotice('Vehicle removed from your account. Re-adding it requires a new approval.');
      // A driver who has begun to enter another vehicle goes on with that.
      setView((now) => ('vehicle' in now && now.vehicle.id === vehicle.id ? { name: 'list' } : now));
      await list.refresh();
    });
  }

  async function leaveForm() {
    const leave = () => {
      entered.leave();
      go({ name: 'list' });
      // A vehicle whose answer got lost may be in the list by now.
      reload();
    };
    if (!entered.isChanged) return leave();
    const answer = await ask({
      title: 'Unsaved vehicle details',
      text: 'Choose what to do with your changes.',
      answers: [
        { id: 'keep', title: 'Keep Editing' },
        { id: 'draft', title: 'Save Draft' },
        { id: 'discard', title: 'Discard Changes', danger: true },
      ],
    });
    if (answer === 'draft') return entered.saveDraft(drafted);
    if (answer === 'discard') leave();
  }

  /** From the list, the page around it leads back. */
  function back(): boolean {
    if (entered.busy) return true;
    if (view.name === 'edit') void leaveForm();
    else if (view.name === 'documents') go({ ...view, name: 'detail' });
    else if (view.name === 'detail') go({ name: 'list' });
    return view.name !== 'list';
  }
  useBack(back);
  const inHead = useInHead(wayBack[view.name]);

  /** The vehicle has been approved since it was opened: a notice about its review is out of date. */
  const isApprovedSince =
    'vehicle' in view &&
    !isApproved(view.vehicle) &&
    list.data?.vehicles.some((each) => each.id === view.vehicle.id && isApproved(each));
  const titles = {
    list: 'My Vehicles',
    edit: entered.vehicle ? 'Edit Vehicle' : 'Add Vehicle',
    detail: 'Vehicle Details',
    documents: 'Vehicle Documents',
  };
  const problem = (
    <Notice mood="bad" text={entered.error || (entered.uncertain ? interrupted : '')}>
      {entered.uncertain ? (
        <DriverAction
          title="Refresh before resubmitting"
          secondary
          busy={entered.busy}
          onPress={() => void entered.check(saved, drafted)}
        />
      ) : null}
    </Notice>
  );
  return (
    <ToneProvider value={tones.driver}>
      <View testID="vuro-driver-my-vehicles" style={styles.page}>
        {/* Whatever opens is read from its top. */}
        <InSight key={view.name}>
          <View style={styles.head}>
            {view.name === 'list' || inHead ? null : <BackArrow size={24} onPress={back} />}
            <Txt as="title" header style={styles.title}>
              {titles[view.name]}
            </Txt>
          </View>
        </InSight>
        {notice && !isApprovedSince ? <Notice icon="info" text={notice} /> : null}
        {view.name === 'edit' ? null : problem}
        {view.name === 'list' ? (
          <VehicleListView
            list={list.data}
            failed={Boolean(list.error)}
            user={user}
            onRefresh={reload}
            onAdd={(draft) => {
              entered.openNew(draft);
              go({ name: 'edit' });
            }}
            onOpen={(vehicle) => go({ name: 'detail', vehicle })}
            onOptions={setChosen}
          />
        ) : view.name === 'edit' ? (
          <VehicleFormView
            entered={entered}
            problem={problem}
            options={options.data ?? noOptions}
            onSave={() => entered.save(saved)}
            onDraft={() => void entered.saveDraft(drafted)}
          />
        ) : view.name === 'detail' ? (
          <DriverVehicleDetails
            api={api}
            vehicle={view.vehicle}
            onEdit={edit}
            onDocuments={() => go({ ...view, name: 'documents' })}
            onReload={reload}
          />
        ) : (
          <DriverVehicleDocuments
            api={api}
            vehicle={view.vehicle}
            onList={(said) => {
              setNotice(said);
              toList();
              reload();
            }}
            onSubmitted={() => {
              setNotice('');
              reload();
            }}
          />
        )}
      </View>
      <VehicleOptionsSheet
        vehicle={chosen}
        onClose={() => setChosen(null)}
        onDetails={(vehicle) => go({ name: 'detail', vehicle })}
        onEdit={edit}
        onRemove={(vehicle) => void remove(vehicle)}
      />
    </ToneProvider>
  );
}

/** What the way back is called where an arrow above the page leads it. */
const wayBack = {
  list: undefined,
  edit: 'Back to My Vehicles',
  detail: 'Back to My Vehicles',
  documents: 'Back to Vehicle Details',
};

const isApproved = ({ vehicle_status }: PortalVehicle) => listTag(vehicle_status, 'vehicle').mood === 'good';

const interrupted = vehicleError(new ApiError('CONNECTION_INTERRUPTED'));

const styles = StyleSheet.create({
  page: { gap: space.l },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: space.xs },
  title: { flex: 1 },
});
