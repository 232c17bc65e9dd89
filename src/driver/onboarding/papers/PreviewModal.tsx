import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DocumentFrame, showElsewhere, showsDocuments } from '../../../platform/documentFrame';
import { Empty } from '../../../ui/Empty';
import { Loading } from '../../../ui/Loading';
import { Layer } from '../../../ui/layers/Layer';
import { Zoom } from '../../../ui/pictures/Zoom';
import { TopBar } from '../../../ui/TopBar';
import { SecondaryButton } from '../kit';
import { keepUntilStepEnds } from './files';
import { useStoredPhoto } from './useStoredPhoto';

type Document = {
  title: string;
  /** Empty until it is known. */
  uri: string;
  mimeType: string;
};
type Props = Document & { visible: boolean; onClose: () => void };

/** A document as it was photographed, chosen or saved, on a page of its own. */
export const PreviewModal = ({ visible, onClose, ...document }: Props) => (
  <Layer label={document.title} open={visible} onClose={onClose}>
    <View style={styles.page}>
      <TopBar title={document.title} centred line onBack={onClose} />
      {document.uri ? <Preview key={document.uri} {...document} /> : loading}
    </View>
  </Layer>
);

const loading = <Loading text="Loading preview…" />;

function Preview({ title, uri, mimeType }: Document) {
  const [failed, setFailed] = useState(false);
  const fail = () => setFailed(true);
  if (failed)
    return (
      <Empty
        icon="document"
        title="The preview can’t be shown"
        text="The document itself is safe. Check your connection and open it again."
      />
    );
  if (mimeType.startsWith('image/')) return <Photo title={title} uri={uri} onFail={fail} />;
  if (showsDocuments) return <DocumentFrame title={title} uri={uri} onFail={fail} />;
  return (
    <Empty icon="document" title={title} text="Your phone opens this document in another app.">
      <SecondaryButton
        title="Open document"
        onPress={() => void showElsewhere(uri, mimeType).then(keepUntilStepEnds, fail)}
      />
    </Empty>
  );
}

function Photo({ title, uri, onFail }: { title: string; uri: string; onFail: () => void }) {
  const shown = useStoredPhoto(uri, onFail);
  return shown ? <Zoom uri={shown} label={title} onError={onFail} /> : loading;
}

const styles = StyleSheet.create({ page: { flex: 1 } });
