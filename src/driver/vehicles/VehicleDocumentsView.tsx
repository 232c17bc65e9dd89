import { StyleSheet, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Progress } from '../../ui/base/Progress';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { space, tones } from '../../ui/base/tokens';
import { IconTile } from '../../ui/IconTile';
import { DriverAction, DriverPanel } from '../../ui/kits/driverKit';
import { Loading } from '../../ui/Loading';
import { Foot } from '../../ui/page/Foot';
import { missingRequirements, REQUIREMENTS, requiredOnes, uploadedOf } from './requirements';
import { VehicleHeader } from './VehicleHeader';
import { DocumentCard, type PaperProps, PhotoTile } from './VehiclePaperCards';
import type { PortalVehicle, VehicleReview } from './vehicleRecords';

type Props = Omit<PaperProps, 'requirement' | 'documents'> & {
  vehicle: PortalVehicle;
  /** Absent until it is known. */
  review: VehicleReview | undefined;
  /** What shows may be old. */
  failed: boolean;
  busy: boolean;
  /** Whether the last submission arrived can't be told yet. */
  uncertain: boolean;
  error: string;
  onRetry: () => void;
  onCheck: () => void;
  onSubmit: () => void;
  onDraft: () => void;
};

const photos = REQUIREMENTS.filter(({ view }) => view);
const papers = REQUIREMENTS.filter(({ view }) => !view);

/** What a vehicle is approved with, document by document. */
export function VehicleDocumentsView({ vehicle, review, failed, error, ...page }: Props) {
  const { busy, uncertain, owner } = page;
  const needed = review ? missingRequirements(review) : [];
  const missing = needed.length;
  const paper = { documents: review?.documents ?? [], owner, onView: page.onView, onUpload: page.onUpload };
  return (
    <ToneProvider value={tones.driver}>
      <View testID="vuro-driver-vehicle-documents" style={styles.page}>
        <VehicleHeader vehicle={vehicle} />
        <DriverPanel blue>
          <Txt as="value">Step 2 of 2 — Vehicle Documentation</Txt>
          <Progress part={review ? 1 - missing / requiredOnes.length : 0} label="Required items uploaded" />
          {missing > 0 ? (
            <>
              <Txt live>{`${missing} required item${missing === 1 ? '' : 's'} still need uploading.`}</Txt>
              <Txt as="small">{needed.map(({ title }) => title).join(', ')}</Txt>
            </>
          ) : null}
          <Txt as="small" muted>
            Uploading does not mean approval.
          </Txt>
        </DriverPanel>
        {failed ? (
          <Notice mood="warn" icon="alert" text="Could not load current vehicle documents.">
            <DriverAction title="Retry" secondary onPress={page.onRetry} />
          </Notice>
        ) : null}
        {review ? (
          <>
            <Txt as="heading" header>
              Required documents
            </Txt>
            {papers.map((requirement) => (
              <DocumentCard key={requirement.key} requirement={requirement} {...paper} />
            ))}
            <View>
              <Txt as="heading" header>
                Vehicle Photographs
              </Txt>
              <Txt muted>All four vehicle angles are required.</Txt>
            </View>
            <View style={styles.tiles}>
              {photos.map((requirement) => (
                <PhotoTile key={requirement.key} requirement={requirement} {...paper} />
              ))}
            </View>
            <Notice
              icon="info"
              text={`${uploadedOf(photos, review.documents)} of 4 vehicle photographs uploaded. Each photo requires review.`}
            />
            <Foot>
              {owner ? null : <Txt muted>Only the vehicle owner can submit vehicle documents.</Txt>}
              <Notice mood="warn" icon="alert" text={error} />
              {uncertain ? (
                <DriverAction
                  title="Refresh and check before retrying"
                  secondary
                  busy={busy}
                  onPress={page.onCheck}
                />
              ) : null}
              <DriverAction
                title={busy && !uncertain ? 'Submitting…' : 'Submit Vehicle for Approval'}
                busy={busy && !uncertain}
                disabled={!owner || missing > 0 || failed || uncertain}
                onPress={page.onSubmit}
              />
            </Foot>
            <DriverAction title="Save as Draft" secondary disabled={busy} onPress={page.onDraft} />
          </>
        ) : failed ? null : (
          <Loading text="Loading vehicle documents…" />
        )}
      </View>
    </ToneProvider>
  );
}

export const VehicleSubmittedView = ({ vehicle, onList }: { vehicle: PortalVehicle; onList: () => void }) => (
  <ToneProvider value={tones.driver}>
    <View style={styles.page}>
      <View style={styles.done}>
        <IconTile icon="document" size={96} />
        <Txt as="title" header center>
          Vehicle Submitted Successfully
        </Txt>
        <Txt center muted>
          Your vehicle documents have been submitted for review.
        </Txt>
      </View>
      <VehicleHeader vehicle={vehicle} />
      <Notice icon="info" text="Track your vehicle approval status in My Vehicles." />
      <Txt muted>Submission does not approve your vehicle for trips.</Txt>
      <Foot>
        <DriverAction title="Go to My Vehicles" onPress={onList} />
      </Foot>
    </View>
  </ToneProvider>
);

const styles = StyleSheet.create({
  page: { gap: space.l },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
  done: { alignItems: 'center', gap: space.m, paddingTop: space.l },
});
