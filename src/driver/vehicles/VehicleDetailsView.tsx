import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { FoldArrow } from '../../ui/FoldArrow';
import { Icon } from '../../ui/Icon';
import { DriverAction, DriverPanel, DriverRow } from '../../ui/kits/driverKit';
import { Loading } from '../../ui/Loading';
import { Pill } from '../../ui/Pill';
import { TextLink } from '../../ui/TextLink';
import { paperDates } from './paperDates';
import {
  currentDocument,
  documentState,
  needingAttention,
  type Requirement,
  requiredOnes,
  uploadedOf,
} from './requirements';
import { VehiclePhoto } from './VehicleHeader';
import {
  type PortalVehicle,
  type VehicleDocument,
  type VehicleReview,
  vehicleName,
  vehicleStyle,
} from './vehicleRecords';
import { approvalSteps, assignmentWord, vehicleStatusWord } from './vehicleState';

type Props = {
  vehicle: PortalVehicle;
  /** Absent until it is known. */
  review: VehicleReview | undefined;
  failed: boolean;
  owner: boolean;
  error: string;
  onRetry: () => void;
  onRefresh: () => void;
  onEdit: () => void;
  onDocuments: () => void;
  onView: (document: VehicleDocument) => void;
};

/** How a vehicle stands: first what its driver has to mend, then everything about it. */
export function VehicleDetailsView({ vehicle, review, failed, owner, error, ...press }: Props) {
  const due = needingAttention(review?.documents ?? []);
  const rows = [
    ['Vehicle Make', vehicle.make],
    ['Model', vehicle.model],
    ['Colour', vehicle.colour],
    ['Registration Number', vehicle.registration_number],
    ['Model Year', vehicle.model_year],
    ['Vehicle Style', vehicleStyle(vehicle) || 'Not recorded'],
    ['Passenger Seats', vehicle.passenger_capacity],
    ['VIN / Chassis Number', review?.vehicle?.vin || 'Not recorded'],
  ] as const;
  return (
    <ToneProvider value={tones.driver}>
      <View testID="vuro-driver-vehicle-details" style={styles.page}>
        <VehiclePhoto vehicle={vehicle} tall />
        <View>
          <Txt as="title" header>
            {vehicleName(vehicle)}
          </Txt>
          <Txt muted>{[vehicle.model_year, vehicle.colour].filter(Boolean).join(' | ')}</Txt>
          <Txt as="value">{vehicle.registration_number}</Txt>
        </View>
        {due ? (
          <DriverPanel>
            <Notice
              mood="warn"
              icon="alert"
              text={`${due.requirement.title} needs attention. ${
                due.document?.rejection_reason || 'Update your document so Vuro can continue its review.'
              }`}
            />
            <DriverAction title="Update Document" onPress={press.onDocuments} />
          </DriverPanel>
        ) : null}
        <DriverPanel blue>
          <Txt muted>Vehicle Status</Txt>
          <Txt as="heading">{vehicleStatusWord(vehicle.vehicle_status)}</Txt>
        </DriverPanel>
        <DriverPanel>
          <Txt muted>Driver Assignment</Txt>
          <Txt as="heading" color={vehicle.can_go_online ? shared.good.ink : shared.warn.ink}>
            {assignmentWord(vehicle)}
          </Txt>
          <Txt as="small" muted>
            Vehicle approval and driver assignment are reviewed separately.
          </Txt>
        </DriverPanel>
        {failed ? (
          <Notice mood="warn" icon="alert" text="Vehicle review details could not be loaded.">
            <DriverAction title="Retry" secondary onPress={press.onRetry} />
          </Notice>
        ) : null}
        {review || failed ? null : <Loading text="Loading vehicle review…" />}
        <DriverPanel>
          <View style={styles.head}>
            <Txt as="heading" header style={styles.title}>
              Vehicle Information
            </Txt>
            {owner ? <TextLink title="Edit Vehicle" onPress={press.onEdit} /> : null}
          </View>
          {rows.map(([label, value], at) => (
            <DriverRow key={label} label={label} value={String(value ?? '')} last={at === rows.length - 1} />
          ))}
          <Txt as="small" muted>
            Passenger capacity excludes the driver. Changes may require review.
          </Txt>
        </DriverPanel>
        <Papers documents={review?.documents ?? []} onDocuments={press.onDocuments} onView={press.onView} />
        <DriverPanel>
          <Txt as="heading" header>
            Approval Progress
          </Txt>
          {approvalSteps(vehicle, review).map(({ title, done }) => (
            <View
              key={title}
              accessible
              aria-label={`${title}: ${done ? 'done' : 'to come'}`}
              style={styles.step}
            >
              <Icon name={done ? 'check' : 'clock'} color={done ? shared.good.ink : tones.driver.muted} />
              <Txt as={done ? 'value' : 'body'} style={styles.title}>
                {title}
              </Txt>
            </View>
          ))}
          <Txt as="small" muted>
            An approved vehicle still needs an approved driver link.
          </Txt>
        </DriverPanel>
        {error ? <Notice mood="warn" icon="alert" text={error} /> : null}
        <DriverAction title="Refresh Vehicle Status" secondary onPress={press.onRefresh} />
      </View>
    </ToneProvider>
  );
}

type PapersProps = Pick<Props, 'onDocuments' | 'onView'> & { documents: readonly VehicleDocument[] };

function Papers({ documents, onDocuments, onView }: PapersProps) {
  const [open, setOpen] = useState(true);
  return (
    <DriverPanel>
      <Press
        label="Vehicle Documents"
        value={`${uploadedOf(requiredOnes, documents)} of 9 required items uploaded`}
        expanded={open}
        onPress={() => setOpen(!open)}
        style={styles.step}
      >
        <View style={styles.title}>
          <Txt as="heading">Vehicle Documents</Txt>
          <Txt as="small" muted>{`${uploadedOf(requiredOnes, documents)} of 9 required items uploaded`}</Txt>
        </View>
        <FoldArrow open={open} color={tones.driver.muted} />
      </Press>
      {open
        ? requiredOnes.map((requirement) => (
            <Paper
              key={requirement.key}
              requirement={requirement}
              document={currentDocument(requirement, documents)}
              onDocuments={onDocuments}
              onView={onView}
            />
          ))
        : null}
      <DriverAction title="Manage Vehicle Documents" secondary onPress={onDocuments} />
    </DriverPanel>
  );
}

type PaperProps = Pick<Props, 'onDocuments' | 'onView'> & {
  requirement: Requirement;
  document: VehicleDocument | undefined;
};
function Paper({ requirement: { title }, document, onDocuments, onView }: PaperProps) {
  const send = document ? 'Upload Replacement' : 'Upload Document';
  return (
    <View style={styles.paper}>
      <View style={styles.head}>
        <Txt as="value" style={styles.title}>
          {title}
        </Txt>
        <Pill {...documentState(document)} />
      </View>
      {document ? (
        <Txt as="small" muted>
          {paperDates(document)}
        </Txt>
      ) : null}
      {document?.rejection_reason ? (
        <Txt as="small" color={shared.bad.ink}>
          {document.rejection_reason}
        </Txt>
      ) : null}
      <View style={styles.links}>
        {document && document.file_available !== false ? (
          <TextLink
            title="View Document"
            label={`View Document: ${title}`}
            onPress={() => onView(document)}
          />
        ) : null}
        <TextLink title={send} label={`${send}: ${title}`} onPress={onDocuments} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: space.l },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
  title: { flexGrow: 1, flexShrink: 1, flexBasis: 130 },
  step: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
  },
  paper: { paddingVertical: space.s, borderTopWidth: 1, borderTopColor: tones.driver.line, gap: space.xs },
  links: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.l },
});
