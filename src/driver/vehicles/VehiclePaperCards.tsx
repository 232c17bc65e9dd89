import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { DriverAction, DriverPanel } from '../../ui/kits/driverKit';
import { Pill } from '../../ui/Pill';
import { paperDates } from './paperDates';
import { approvedBefore, currentDocument, documentState, type Requirement } from './requirements';
import type { VehicleDocument } from './vehicleRecords';

export type PaperProps = {
  requirement: Requirement;
  documents: readonly VehicleDocument[];
  /** Only the vehicle's owner sends anything. */
  owner: boolean;
  onView: (document: VehicleDocument) => void;
  onUpload: (requirement: Requirement, start: 'camera' | 'files') => void;
};

export function DocumentCard({ requirement, documents, owner, onView, onUpload }: PaperProps) {
  const { title, icon, required } = requirement;
  const current = currentDocument(requirement, documents);
  const before = approvedBefore(requirement, documents);
  return (
    <DriverPanel>
      <View style={styles.head}>
        <Icon name={icon} color={tones.driver.accent} />
        <View style={styles.title}>
          <Txt as="value">{title}</Txt>
          <Txt as="small" muted>
            {required ? 'Required' : 'Optional'}
          </Txt>
        </View>
        <Pill {...documentState(current)} />
      </View>
      {current ? (
        <>
          <Txt lines={2}>{current.file_name || 'Document attached'}</Txt>
          <Txt as="small" muted>
            {paperDates(current)}
          </Txt>
          {current.rejection_reason ? (
            <Notice mood="warn" icon="alert" text={`Review feedback: ${current.rejection_reason}`} />
          ) : null}
          {current.file_available === false ? null : (
            <DriverAction
              title="View Document"
              label={`View Document: ${title}`}
              secondary
              onPress={() => onView(current)}
            />
          )}
        </>
      ) : null}
      {before ? (
        <View style={styles.before}>
          <View style={styles.head}>
            <Txt as="value" style={styles.title}>
              Previously approved document
            </Txt>
            <Pill {...documentState(before)} />
          </View>
          <Txt as="small">{before.file_name || 'Document attached'}</Txt>
          <DriverAction
            title="View previously approved document"
            label={`View previously approved document: ${title}`}
            secondary
            onPress={() => onView(before)}
          />
        </View>
      ) : null}
      {owner ? (
        <DriverAction
          title={current ? 'Upload Replacement' : 'Upload Document'}
          label={`${current ? 'Upload Replacement' : 'Upload Document'}: ${title}`}
          secondary
          onPress={() => onUpload(requirement, 'files')}
        />
      ) : null}
    </DriverPanel>
  );
}

/** One side of the vehicle; the photo itself opens on a page of its own. */
export function PhotoTile({ requirement, documents, owner, onView, onUpload }: PaperProps) {
  const { fontScale } = useWindowDimensions();
  const { title } = requirement;
  const current = currentDocument(requirement, documents);
  const send = current ? 'Replace Photo' : 'Upload Photo';
  return (
    <View style={[styles.tile, { flexBasis: 140 * fontScale }]}>
      <Txt as="value" center>
        {title}
      </Txt>
      <View style={styles.state}>
        <Icon name="car" size={40} color={tones.driver.accent} />
        <Pill {...documentState(current)} />
      </View>
      {current && current.file_available !== false ? (
        <DriverAction title="View" label={`View: ${title}`} secondary onPress={() => onView(current)} />
      ) : null}
      {owner ? (
        <>
          <DriverAction
            title={send}
            label={`${send}: ${title}`}
            secondary
            onPress={() => onUpload(requirement, 'files')}
          />
          <DriverAction
            title="Take Photo"
            label={`Take Photo: ${title}`}
            secondary
            onPress={() => onUpload(requirement, 'camera')}
          />
        </>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
  title: { flexGrow: 1, flexShrink: 1, flexBasis: 130 },
  before: { gap: space.s, padding: space.m, borderRadius: radius.m, backgroundColor: shared.page },
  tile: {
    flexGrow: 1,
    gap: space.s,
    padding: space.m,
    alignItems: 'stretch',
    borderRadius: radius.l,
    borderWidth: 1,
    borderColor: tones.driver.line,
    backgroundColor: shared.white,
  },
  state: { alignItems: 'center', gap: space.s },
});
