import type { DocumentFrameProps } from './documentFrame';

export const showsDocuments: boolean = true;

export const DocumentFrame = ({ uri, title }: DocumentFrameProps) => (
  <iframe src={uri} title={title} style={{ flex: 1, width: '100%', border: 0 }} />
);

export const showElsewhere = async (uri: string, _mimeType: string, _isWanted: () => boolean) => uri;
