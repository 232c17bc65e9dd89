import { StyleSheet, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { RadioMark, Switch } from '../../ui/Check';
import { Icon, type IconName } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { DriverAction, DriverPanel, DriverRow, VURO_PALE } from '../../ui/kits/driverKit';
import { Pill } from '../../ui/Pill';
import type { Tab } from '../../ui/page/TabBar';
import { RiderVehiclePicture } from '../../ui/pictures/RiderVehiclePicture';
import { TextLink } from '../../ui/TextLink';
import { isOn, type PreferenceVehicle, tierLabel, vehicleName, withTier } from './preferences';
import type { PreferencesState } from './usePreferences';

export type PageProps = Omit<PreferencesState, 'leave'> & {
  onTab: (tab: Tab) => void;
  onAccount: () => void;
};
/** Once everything is loaded. */
export type ContentProps = PageProps & { [Name in 'data' | 'choices']: NonNullable<PageProps[Name]> };

const Heading = ({ text }: { text: string }) => (
  <Txt as="heading" header>
    {text}
  </Txt>
);

const VehicleArt = ({ vehicle }: { vehicle: PreferenceVehicle }) => (
  <View style={styles.art}>
    <RiderVehiclePicture code={vehicle.illustration_tier_code || 'ECONOMY'} width={76} height={40} />
  </View>
);

export function ChoicesView({ data, choices, change, open }: ContentProps) {
  const current = data.vehicles.find(({ id }) => id === data.vehicle_id);
  const count = data.tiers.filter((tier) => isOn(choices, tier)).length;
  return (
    <>
      <Txt muted>Choose how you receive trips.</Txt>
      <Heading text="Vehicle" />
      {current ? (
        <DriverPanel>
          <View style={[styles.row, styles.wraps]}>
            <VehicleArt vehicle={current} />
            <View style={styles.words}>
              <Txt as="value">{vehicleName(current)}</Txt>
              <Txt as="small" muted>
                {current.plate ?? ''}
              </Txt>
              <Txt as="small" color={current.selectable ? shared.good.ink : shared.warn.ink}>
                {current.selectable ? 'Approved' : current.status}
              </Txt>
            </View>
            <TextLink title="Change" label="Change vehicle" onPress={() => open('vehicle')} />
          </View>
        </DriverPanel>
      ) : (
        <Txt>No approved vehicle is currently selected.</Txt>
      )}

      <View>
        <Heading text="Categories" />
        <Txt muted>Available for your selected vehicle.</Txt>
      </View>
      <DriverPanel>
        {data.tiers.length === 0 ? <Txt>No categories are approved for this vehicle.</Txt> : null}
        {data.tiers.map((tier) => (
          <View key={tier.code} style={styles.row}>
            <RiderVehiclePicture code={tier.code} width={62} height={34} />
            <View style={styles.grow}>
              <Switch
                label={tierLabel(tier)}
                spoken={`${tierLabel(tier)} category`}
                value={isOn(choices, tier)}
                onChange={(on) => change(withTier(choices, tier.code, on))}
              />
            </View>
          </View>
        ))}
        <Txt as="small" muted live>
          {`${count} ${count === 1 ? 'category' : 'categories'} enabled`}
        </Txt>
      </DriverPanel>

      <DriverPanel>
        <View style={styles.row}>
          <Icon name="paw" color={tones.driver.accent} />
          <View style={styles.grow}>
            <Switch
              label="Pet-friendly rides"
              detail="Receive ride requests with pets."
              value={choices.pet_friendly_enabled}
              onChange={(on) => change({ ...choices, pet_friendly_enabled: on })}
            />
          </View>
        </View>
      </DriverPanel>
      <DriverPanel>
        <View style={styles.row}>
          <Icon name="zap" color={tones.driver.accent} />
          <View style={styles.grow}>
            <Switch
              label="Automatically accept trips"
              detail="Accept eligible requests that match your preferences."
              value={choices.auto_accept_enabled}
              onChange={(on) => change({ ...choices, auto_accept_enabled: on })}
            />
          </View>
        </View>
        <DriverRow last label="Auto Acceptance settings" onPress={() => open('automatic')} />
      </DriverPanel>
    </>
  );
}

const needsCorrection = ({ status }: PreferenceVehicle) => status === 'Needs correction';

export const VehiclesView = ({ data, chosen, mark, showDocuments }: ContentProps) => (
  <>
    <Txt muted>Select the vehicle you will drive.</Txt>
    {data.vehicles.map((vehicle) => (
      <VehicleRow
        key={vehicle.id}
        vehicle={vehicle}
        marked={vehicle === chosen}
        onPress={() => {
          if (vehicle.selectable) mark(vehicle.id);
          else if (needsCorrection(vehicle)) void showDocuments(vehicle);
        }}
      />
    ))}
    <Notice icon="info" text="Go offline before changing your vehicle." />
  </>
);

type RowProps = { vehicle: PreferenceVehicle; marked: boolean; onPress: () => void };
function VehicleRow({ vehicle, marked, onPress }: RowProps) {
  const { selectable, plate, status } = vehicle;
  const correct = needsCorrection(vehicle);
  return (
    <Press
      label={`${vehicleName(vehicle)}, ${plate || 'Registration pending'}, ${status ?? ''}`}
      role={selectable ? 'radio' : 'button'}
      checked={selectable ? marked : undefined}
      disabled={!selectable && !correct}
      onPress={onPress}
      style={[styles.vehicle, marked && styles.marked]}
    >
      <VehicleArt vehicle={vehicle} />
      <View style={styles.grow}>
        <Txt as="value">{vehicleName(vehicle)}</Txt>
        <Txt as="small" muted>
          {plate || 'Registration pending'}
        </Txt>
        {status ? <Pill mood={selectable ? 'good' : 'warn'} text={status} /> : null}
        {selectable ? null : (
          <Txt as="small" muted>
            {correct ? 'Review vehicle documents' : 'Available after approval'}
          </Txt>
        )}
      </View>
      {selectable ? <RadioMark on={marked} /> : correct ? <Icon name="chevron" size={17} /> : null}
    </Press>
  );
}

export function AutomaticView({ data, choices, change }: ContentProps) {
  const current = data.vehicles.find(({ id }) => id === data.vehicle_id);
  const categories = data.tiers.filter((tier) => isOn(choices, tier)).map(tierLabel);
  return (
    <>
      <View style={styles.hero}>
        <IconTile icon="zap" size={64} color={tones.driver.accent} fill={VURO_PALE} />
        <Txt as="title" header center>
          Automatically accept trips
        </Txt>
        <Txt muted center>
          Eligible trip requests are accepted without tapping Accept.
        </Txt>
      </View>
      <DriverPanel>
        <Switch
          label="Enable auto acceptance"
          value={choices.auto_accept_enabled}
          onChange={(on) => change({ ...choices, auto_accept_enabled: on })}
        />
      </DriverPanel>
      <DriverPanel>
        <Heading text="Your active preferences" />
        <DriverRow label="Vehicle" value={vehicleName(current) || 'None'} />
        <DriverRow label="Categories" value={categories.join(', ') || 'None'} />
        <DriverRow label="Pet-friendly rides" value={choices.pet_friendly_enabled ? 'On' : 'Off'} />
        <DriverRow
          last
          label="Destination filter"
          value={data.destination_filter_active ? 'Respected when active' : 'Off'}
        />
      </DriverPanel>
      <Fact icon="check" text="Only while you are online" />
      <Fact icon="check" text="Only for enabled, eligible categories" />
      <Fact icon="check" text="You’ll be notified when a trip is accepted" />
    </>
  );
}

export const Fact = ({ icon, text }: { icon: IconName; text: string }) => (
  <View style={styles.row}>
    <Icon name={icon} size={20} color={tones.driver.accent} />
    <Txt style={styles.grow}>{text}</Txt>
  </View>
);

export const DocumentsView = ({ documents, onAccount }: ContentProps) => (
  <>
    <Heading text={vehicleName(documents?.of)} />
    <Txt muted>View documents requiring attention for this vehicle.</Txt>
    {documents?.list.map((entry) => (
      <DriverPanel key={entry.document_type}>
        <Txt as="value">{entry.document_type.replaceAll('_', ' ')}</Txt>
        <Txt>{[entry.document_status, expiry(entry.expires_at)].filter(Boolean).join(' · ')}</Txt>
        {entry.rejection_reason ? <Txt color={shared.warn.ink}>{entry.rejection_reason}</Txt> : null}
      </DriverPanel>
    ))}
    <DriverAction title="Open Account Documents" onPress={onAccount} />
  </>
);

const day = new Intl.DateTimeFormat('en-ZA');
function expiry(at: string | null | undefined): string {
  const time = Date.parse(at ?? '');
  return Number.isNaN(time) ? '' : `Expires ${day.format(time)}`;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  grow: { flex: 1, gap: space.xs },
  wraps: { flexWrap: 'wrap' },
  words: { flexGrow: 1, flexBasis: 130, gap: space.xs },
  art: { padding: space.xs, borderRadius: radius.m, backgroundColor: shared.page },
  vehicle: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    padding: space.m,
    borderWidth: 1,
    borderRadius: radius.l,
    borderColor: tones.driver.line,
  },
  marked: { borderColor: tones.driver.accent, backgroundColor: VURO_PALE },
  hero: { alignItems: 'center', gap: space.s },
});
