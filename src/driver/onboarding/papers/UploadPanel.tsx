import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Box } from '../../../ui/base/Box';
import { FieldTexts } from '../../../ui/base/Field';
import { FocusBox } from '../../../ui/base/FocusBox';
import { Txt } from '../../../ui/base/Txt';
import { shared, space, tones } from '../../../ui/base/tokens';
import { Icon } from '../../../ui/Icon';
import { IconButton } from '../../../ui/IconButton';
import { IconTile } from '../../../ui/IconTile';
import type { HeldFile } from '../../files/fileDesk';
import { SecondaryButton } from '../kit';

type Props = {
  title?: string;
  file: HeldFile | null;
  /** The next one is still being read from the phone. */
  preparing?: boolean;
  /** The file that the application has already. */
  savedName?: string | null;
  onCapture: () => void;
  onUpload: () => void;
  onPreview?: () => void;
  onRemove?: () => void;
  helper?: string;
  error?: string;
};

/** Where a step takes its document: photographed now, or chosen from the phone. */
export function UploadPanel({ title, file, preparing, savedName, onCapture, onUpload, ...more }: Props) {
  const name = file?.fileName || savedName;
  return (
    <FocusBox error={more.error} style={{ gap: 6 }}>
      {title ? <Txt as="caption">{title}</Txt> : null}
      <Box border={more.error ? shared.bad.ink : tones.rider.line}>
        <View style={styles.ways}>
          <View aria-hidden>
            <IconTile icon="document" size={48} />
            <View style={styles.badge}>
              <Icon name="camera" size={14} color={shared.white} />
            </View>
          </View>
          <View style={styles.buttons}>
            <View style={styles.way}>
              <SecondaryButton
                title="Capture"
                icon={(color) => <Icon name="camera" size={20} color={color} />}
                onPress={onCapture}
              />
            </View>
            <View style={styles.way}>
              <SecondaryButton
                title="Upload"
                icon={(color) => <Icon name="upload" size={20} color={color} />}
                onPress={onUpload}
              />
            </View>
          </View>
        </View>
        {more.helper ? (
          <Txt as="small" muted>
            {more.helper}
          </Txt>
        ) : null}
        {preparing ? (
          <View style={styles.file}>
            <ActivityIndicator color={tones.rider.accent} aria-hidden />
            <Txt live style={styles.name}>
              Preparing your file…
            </Txt>
          </View>
        ) : name ? (
          <FileRow name={name} onPreview={more.onPreview} onRemove={more.onRemove} />
        ) : null}
      </Box>
      <FieldTexts error={more.error} />
    </FocusBox>
  );
}

type FileRowProps = {
  name: string;
  onPreview?: () => void;
  previewLabel?: string;
  onRemove?: () => void;
  removeLabel?: string;
};
export const FileRow = ({
  name,
  onPreview,
  previewLabel = 'Preview file',
  onRemove,
  removeLabel = 'Remove file',
}: FileRowProps) => (
  <View style={styles.file}>
    <Icon name="document" size={20} color={tones.rider.accent} />
    <Txt lines={1} style={styles.name}>
      {name}
    </Txt>
    {onPreview ? <IconButton label={previewLabel} icon="eye" size={20} onPress={onPreview} /> : null}
    {onRemove ? <IconButton label={removeLabel} icon="close" size={20} onPress={onRemove} /> : null}
  </View>
);

const styles = StyleSheet.create({
  ways: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  buttons: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  way: { flexGrow: 1 },
  badge: {
    position: 'absolute',
    right: -4,
    bottom: -2,
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: tones.rider.accent,
  },
  file: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingLeft: space.m,
    borderRadius: 12,
    backgroundColor: shared.page,
  },
  name: { flex: 1 },
});
