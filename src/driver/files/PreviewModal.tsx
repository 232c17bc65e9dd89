import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { useNewest } from '../../core/useNewest';
import { DocumentFrame, showElsewhere, showsDocuments } from '../../platform/files/documentFrame';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/kits/riderKit';
import { Loading } from '../../ui/Loading';
import { Layer } from '../../ui/layers/Layer';
import { Curtain } from '../../ui/page/Curtain';
import { TopBar } from '../../ui/page/TopBar';
import { useStoredPhoto } from '../../ui/pictures/useStoredPhoto';
import { Zoom } from '../../ui/pictures/Zoom';
import { mimeFromName } from './choose';
import { type DocumentKind, documentAddress, storedType } from './documents';
import type { FileDesk, HeldFile } from './fileDesk';

type Document = {
  title: string;
  /** Empty until it is known. */
  uri: string;
  mimeType: string;
  /** Another app was given a copy of the document, which has to be deleted with the others. */
  onCopied: (uri: string) => void;
};
type Props = Document & { visible: boolean; onClose: () => void };

/** A document as it was photographed, chosen or saved, on a page of its own. */
export const PreviewModal = ({ visible, onClose, ...document }: Props) => (
  <Layer label={document.title} open={visible} onClose={onClose}>
    <View style={styles.page}>
      <TopBar title={document.title} centred line onBack={onClose} />
      {document.uri ? <Preview key={document.uri} {...document} /> : loading}
      <Curtain />
    </View>
  </Layer>
);

const loading = <Loading text="Loading preview…" />;

function Preview({ title, uri, mimeType, onCopied }: Document) {
  const [failed, setFailed] = useState(false);
  const fail = () => setFailed(true);
  if (failed)
    return (
      <Empty
        icon="document"
        title="The preview can’t be shown"
        text={`The document itself is safe. ${showsDocuments || mimeType.startsWith('image/') ? 'Check your connection' : 'Check your connection, and that your phone has an app for PDFs'}. Then open it again.`}
      />
    );
  if (mimeType.startsWith('image/')) return <Photo title={title} uri={uri} onFail={fail} />;
  if (showsDocuments) return <DocumentFrame title={title} uri={uri} onFail={fail} />;
  return <Elsewhere title={title} uri={uri} onCopied={onCopied} onFail={fail} />;
}

/** On a slow line, the other app opens only after a while. */
type ElsewhereProps = Omit<Document, 'mimeType'> & { onFail: () => void };
function Elsewhere({ title, uri, onCopied, onFail }: ElsewhereProps) {
  const [opening, setOpening] = useState(false);
  const newest = useNewest();
  function open() {
    setOpening(true);
    showElsewhere(uri, newest.begin())
      .then(onCopied, onFail)
      .finally(() => setOpening(false));
  }
  return (
    <Empty icon="document" title={title} text="Your phone opens this document in another app.">
      <Button
        secondary
        title={opening ? 'Opening…' : 'Open document'}
        label="Open document"
        busy={opening}
        onPress={open}
      />
    </Empty>
  );
}

function Photo({ title, uri, onFail }: { title: string; uri: string; onFail: () => void }) {
  const shown = useStoredPhoto(uri, onFail);
  return shown ? <Zoom uri={shown} label={title} onError={onFail} /> : loading;
}

const styles = StyleSheet.create({ page: { flex: 1 } });

type Shown = { uri: string; mimeType: string };
type Stored = { id?: string | null; mime_type?: string | null; file_name?: string | null };

/** Looks at a document on a page of its own: a new file at once, a stored one as soon as its address is known. */
export function usePreview(
  api: ApiClient,
  files: FileDesk,
  title: string,
  onFail: (failure: unknown) => void,
  scope: DocumentKind = 'DRIVER_DOCUMENT',
) {
  const [shown, setShown] = useState<Shown | null>(null);
  const newest = useNewest();

  async function showStored({ id, mime_type, file_name }: Stored) {
    if (!id) return;
    const still = newest.begin();
    setShown({ uri: '', mimeType: '' });
    try {
      const uri = await documentAddress(api, scope, id);
      const named = /\.[a-z]{3,4}$/i.test(file_name ?? '') && mimeFromName(file_name ?? '');
      const mimeType = mime_type || named || (await storedType(uri));
      if (still()) setShown({ uri, mimeType });
    } catch (failure) {
      if (!still()) return;
      setShown(null);
      onFail(failure);
    }
  }

  return {
    show: ({ uri, mimeType }: HeldFile) => setShown({ uri, mimeType }),
    showStored,
    previewModal: (
      <PreviewModal
        visible={shown !== null}
        title={title}
        uri={shown?.uri ?? ''}
        mimeType={shown?.mimeType ?? ''}
        onCopied={files.keep}
        onClose={() => {
          newest.drop();
          setShown(null);
        }}
      />
    ),
  };
}
