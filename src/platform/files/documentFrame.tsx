import { Directory, File, Paths } from 'expo-file-system';
import { Platform } from 'react-native';
import { WebView } from 'react-native-webview';

/** Android's web view draws no PDFs: there, another app shows them. */
export const showsDocuments = Platform.OS !== 'android';

export type DocumentFrameProps = { uri: string; title: string; onFail: () => void };

/** A PDF. It leaves nothing in the phone's cache. */
export const DocumentFrame = ({ uri, onFail }: DocumentFrameProps) => (
  <WebView<object>
    source={{ uri }}
    originWhitelist={['https://*', 'file://*']}
    javaScriptEnabled={false}
    incognito
    cacheEnabled={false}
    setDisplayZoomControls={false}
    onError={onFail}
    onHttpError={onFail}
    style={{ flex: 1 }}
  />
);

/**
 * Hands a PDF to another app, and gives the copy that was made for it, to be deleted later. It may take long to
 * come: whoever has gone on by then isn't led away.
 */
export async function showElsewhere(uri: string, isWanted: () => boolean): Promise<string> {
  let file = new File(uri);
  if (uri.startsWith('https:')) {
    const folder = new Directory(Paths.cache, 'DocumentPicker');
    folder.create({ intermediates: true, idempotent: true });
    file = await File.downloadFileAsync(uri, new File(folder, `${Date.now()}.pdf`));
  }
  if (isWanted()) await file.preview({ mimeType: 'application/pdf' });
  return file.uri;
}
