import { Image, StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { Radio } from '../../ui/Check';
import { Button, Card, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { FootedPage } from '../../ui/page/FootedPage';
import { TopBar } from '../../ui/page/TopBar';
import { TextLink } from '../../ui/TextLink';
import {
  type DocumentPart,
  type DocumentType,
  documentTypes,
  type IdentityDocument,
  isComplete,
  partsOf,
} from './identityDocument';

export type DocumentStep = 'choose' | 'review';

type Props = {
  step: DocumentStep;
  document: IdentityDocument;
  /** What runs: an image is on its way here, or the document to the service. */
  running: 'image' | 'upload' | null;
  /** The last attempt to send it failed. */
  failed: boolean;
  error: string;
  cameraRefused: boolean;
  onType: (type: DocumentType) => void;
  onPhotograph: (part: DocumentPart) => void;
  onChoose: (part: DocumentPart, from: 'photos' | 'files') => void;
  onSettings: () => void;
  onSend: () => void;
  onBack: () => void;
  onHelp: () => void;
};

export const partName = (part: DocumentPart) => (part === 'photo' ? 'photo page' : part);

const headings: Record<DocumentPart, string> = {
  front: 'Front of ID card',
  back: 'Back of ID card',
  photo: 'Photo page',
};

/** Where the rider photographs or chooses each page of a document, looks it over and sends it. */
export function DocumentView({ step, document, running, failed, error, ...act }: Props) {
  const busy = running !== null;
  return (
    <FootedPage
      top={
        <TopBar
          title={step === 'choose' ? 'Upload ID or Passport' : 'Review your document'}
          onBack={act.onBack}
        />
      }
      footer={
        <>
          <ErrorNotice message={error} />
          {act.cameraRefused ? <TextLink title="Open app settings" onPress={act.onSettings} /> : null}
          {busy ? (
            <Txt as="small" muted live center>
              {running === 'upload' ? 'Uploading your document…' : 'Preparing your image…'}
            </Txt>
          ) : null}
          <Button
            title={busy ? 'Please wait…' : failed ? 'Try again' : 'Submit for review'}
            busy={busy}
            disabled={!busy && !isComplete(document)}
            final
            onPress={act.onSend}
          />
        </>
      }
    >
      <Txt muted>
        Take a photo or select an image of your original document. Keep all details readable and all edges
        visible. Image files only, up to 4 MB per image.
      </Txt>
      {step === 'choose' ? (
        <Card>
          <View role="radiogroup" aria-label="Your document">
            {documentTypes.map(({ type, title }) => (
              <Radio
                key={type}
                label={title}
                value={type === document.type}
                disabled={busy}
                onChange={() => act.onType(type)}
              />
            ))}
          </View>
        </Card>
      ) : null}
      {partsOf(document.type).map((part) => {
        const image = document.images[part];
        const title = `${image ? 'Retake' : 'Photograph'} ${partName(part)}`;
        return (
          <Card key={part}>
            <Heading>{headings[part]}</Heading>
            {image ? (
              <Image
                source={{ uri: image.uri }}
                resizeMode="contain"
                aria-label={`${part} document preview`}
                style={styles.preview}
              />
            ) : null}
            <Button title={title} secondary disabled={busy} onPress={() => act.onPhotograph(part)} />
            <View style={styles.links}>
              <TextLink
                title="Choose from photos"
                disabled={busy}
                onPress={() => act.onChoose(part, 'photos')}
              />
              <TextLink
                title="Choose image file"
                disabled={busy}
                onPress={() => act.onChoose(part, 'files')}
              />
            </View>
          </Card>
        );
      })}
      <Txt as="small" muted>
        Your document is stored privately for account review. Uploading alone will not unlock bookings. No
        instant approval is promised.
      </Txt>
      <TextLink title="Get help" onPress={act.onHelp} />
    </FootedPage>
  );
}

const styles = StyleSheet.create({
  preview: { width: '100%', aspectRatio: 4 / 3, borderRadius: radius.m, backgroundColor: shared.page },
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: space.l },
});
