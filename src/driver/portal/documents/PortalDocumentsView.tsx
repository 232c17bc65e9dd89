import { StyleSheet, View } from 'react-native';
import { Notice } from '../../../ui/base/Notice';
import { ToneProvider, Txt } from '../../../ui/base/Txt';
import { radius, shared, space, tones } from '../../../ui/base/tokens';
import { dateZA } from '../../../ui/formats/times';
import { Icon } from '../../../ui/Icon';
import { DriverAction, DriverPanel } from '../../../ui/kits/driverKit';
import { Loading } from '../../../ui/Loading';
import { Pill } from '../../../ui/Pill';
import { Avatar } from '../../../ui/page/layout';
import { ProfilePhoto } from '../../../ui/pictures/ProfilePhoto';
import type { PortalAccount } from '../portalRecords';
import {
  type DocumentCode,
  type PortalDocument,
  portalDocumentRows,
  type Replaceable,
  recordsOf,
} from './documentRecords';
import { documentTag, needsDriver } from './documentTag';

export type Replace = (type: Replaceable, start?: 'library' | 'camera') => void;
type Props = {
  /** Absent until it is known. */
  documents: readonly PortalDocument[] | undefined;
  account: PortalAccount | undefined;
  failed: boolean;
  /** What was sent, and what failed, last. */
  success: string;
  error: string;
  onRefresh: () => void;
  onView: (document: PortalDocument) => void;
  onReplace: Replace;
};

/** The driver's own documents: the approved ones, and what is to replace them. */
export function PortalDocumentsView({ documents, failed, success, error, onRefresh, ...rows }: Props) {
  const due = portalDocumentRows.filter(({ code }) => isDue(code, documents ?? [], rows.account));
  return (
    <ToneProvider value={tones.driver}>
      <View testID="vuro-driver-portal-documents" style={styles.page}>
        {failed ? (
          <Notice mood="warn" icon="alert" text="Your documents could not be loaded.">
            <DriverAction title="Try again" secondary onPress={onRefresh} />
          </Notice>
        ) : null}
        {success ? <Notice mood="good" icon="check" text={success} /> : null}
        <Notice mood="bad" text={error} />
        {due.length > 0 ? (
          <Notice
            mood="warn"
            icon="alert"
            text={`Needs your attention: ${due.map(({ title }) => title).join(', ')}.`}
          />
        ) : null}
        {documents ? (
          portalDocumentRows.map((row) => (
            <DocumentCard key={row.code} {...row} {...rows} documents={documents} />
          ))
        ) : failed ? null : (
          <Loading text="Loading your documents…" />
        )}
        {documents ? (
          <Txt as="small" muted>
            If you are asked for a new proof of residence, send a photo of it to our support team in the Help
            tab.
          </Txt>
        ) : null}
        <DriverAction title="Refresh documents" secondary onPress={onRefresh} />
      </View>
    </ToneProvider>
  );
}

function headTag(
  code: DocumentCode,
  documents: readonly PortalDocument[],
  account: PortalAccount | undefined,
) {
  const { approved, submitted } = recordsOf(documents, code);
  if (approved) return documentTag('VERIFIED', approved.expires_at);
  return documentTag(submitted?.status || (code === 'PROFILE_PHOTO' ? account?.profile_image_status : null));
}

/** The driver has to send something, and has not done so yet. */
function isDue(...row: Parameters<typeof headTag>) {
  const { submitted } = recordsOf(row[1], row[0]);
  return needsDriver(headTag(...row)) && (!submitted || needsDriver(documentTag(submitted.status)));
}

type CardProps = Pick<Props, 'account' | 'onView' | 'onReplace'> &
  (typeof portalDocumentRows)[number] & { documents: readonly PortalDocument[] };

function DocumentCard({ code, title, icon, documents, account, onView, onReplace }: CardProps) {
  const { approved, submitted, shown } = recordsOf(documents, code);
  const isPhoto = code === 'PROFILE_PHOTO';
  const photo = account?.profile_photo_url;
  return (
    <DriverPanel>
      <View style={styles.head}>
        <Icon name={icon} color={tones.driver.accent} />
        <Txt as="heading" header style={styles.title}>
          {title}
        </Txt>
        <Pill {...headTag(code, documents, account)} />
      </View>
      {isPhoto && photo ? (
        <ProfilePhoto address={photo} size={98}>
          <Avatar size={98} />
        </ProfilePhoto>
      ) : null}
      {shown ? (
        <>
          <Txt lines={2}>{shown.file_name || 'Document on record'}</Txt>
          <DateRow label="Uploaded" value={shown.uploaded_at} />
          {isPhoto ? null : <DateRow label="Expiry date" value={shown.expires_at} />}
          <DriverAction
            title="View Document"
            label={`View Document: ${title}`}
            secondary
            onPress={() => onView(shown)}
          />
        </>
      ) : (
        <Txt muted>
          {isPhoto && photo
            ? 'Current profile image shown above. No replacement submitted.'
            : `No submitted ${isPhoto ? 'driver photo' : 'document'} on record.`}
        </Txt>
      )}
      {approved && submitted ? (
        <View style={styles.submission}>
          <View style={styles.head}>
            <Txt as="value" style={styles.title}>
              New submission
            </Txt>
            <Pill {...documentTag(submitted.status, submitted.expires_at)} />
          </View>
          <Txt as="small">
            {[submitted.file_name || 'Replacement submitted', dateOf(submitted.uploaded_at)].join(' · ')}
          </Txt>
          <DriverAction
            title="View submission"
            label={`View submission: ${title}`}
            secondary
            onPress={() => onView(submitted)}
          />
        </View>
      ) : null}
      {submitted?.rejection_reason ? (
        <Txt color={shared.bad.ink}>{`Review feedback: ${submitted.rejection_reason}`}</Txt>
      ) : null}
      <Replacements code={code} due={isDue(code, documents, account)} onReplace={onReplace} />
    </DriverPanel>
  );
}

type ReplacementsProps = { code: DocumentCode; due: boolean; onReplace: Replace };
function Replacements({ code, due, onReplace }: ReplacementsProps) {
  switch (code) {
    case 'DRIVER_LICENCE':
      return (
        <Txt as="small" muted>
          New licence? Change its number and date under Account, and send a photo of the card to our support
          team in the Help tab.
        </Txt>
      );
    case 'PRDP':
      return <DriverAction title="Upload New PrDP" secondary={!due} onPress={() => onReplace(code)} />;
    case 'CRIMINAL_SCREENING':
      return <DriverAction title="Upload New Document" secondary={!due} onPress={() => onReplace(code)} />;
    case 'PROFILE_PHOTO':
      return (
        <>
          <DriverAction
            title="Upload a New Photo"
            secondary={!due}
            onPress={() => onReplace(code, 'library')}
          />
          <DriverAction title="Capture a New Photo" secondary onPress={() => onReplace(code, 'camera')} />
          <Txt as="small" muted>
            New photos are reviewed before replacing your approved photo.
          </Txt>
        </>
      );
  }
}

const dateOf = (value: string | null | undefined) =>
  Number.isNaN(Date.parse(value ?? '')) ? 'Not available' : dateZA(value);

const DateRow = ({ label, value }: { label: string; value: string | null | undefined }) => (
  <View style={styles.date}>
    <Txt muted>{label}</Txt>
    <Txt as="value">{dateOf(value)}</Txt>
  </View>
);

const styles = StyleSheet.create({
  page: { gap: space.l },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
  title: { flexGrow: 1, flexShrink: 1, flexBasis: 130 },
  date: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: space.m },
  submission: { gap: space.s, padding: space.m, borderRadius: radius.m, backgroundColor: shared.page },
});
