import { Image, StyleSheet, View } from 'react-native';
import { Locked } from '../../../ui/base/Locked';
import { Notice } from '../../../ui/base/Notice';
import { Progress } from '../../../ui/base/Progress';
import { Txt } from '../../../ui/base/Txt';
import { space } from '../../../ui/base/tokens';
import { DriverAction } from '../../../ui/kits/driverKit';
import { FootedPage } from '../../../ui/page/FootedPage';
import { TopBar } from '../../../ui/page/TopBar';
import { AccountPhoto } from './AccountCards';
import { type AccountForm, sectionTitles } from './accountForm';
import { EditFields } from './EditFields';
import type { Edit } from './useAccountEditor';

type Props = {
  edit: Edit;
  busy: boolean;
  /** How much of a photo has left the phone. */
  sent: number | null;
  error: string;
  /** The last save may have arrived. The driver can only check that now, not save again. */
  uncertain: boolean;
  onChange: (values: Partial<AccountForm>) => void;
  onChoosePhoto: () => void;
  onSave: () => void;
  onCheck: () => void;
  onClose: () => void;
};

export function EditPage({ edit, busy, sent, error, uncertain, ...press }: Props) {
  const { section, form, opened, photo } = edit;
  const title = section === 'image' ? 'Submit for review' : 'Save changes';
  return (
    <FootedPage
      top={
        <TopBar
          line
          title={sectionTitles[section]}
          backLabel="Cancel editing"
          disabled={busy}
          onBack={press.onClose}
        />
      }
      footer={
        <>
          {sent === null ? null : <Progress part={sent} label="Sent" />}
          <Notice mood="bad" text={error} />
          {uncertain ? (
            <DriverAction title="Check saved details" busy={busy} onPress={press.onCheck} />
          ) : (
            <DriverAction title={busy ? 'Saving…' : title} busy={busy} onPress={press.onSave} />
          )}
        </>
      }
    >
      <Locked on={busy || uncertain}>
        {section === 'image' ? (
          <>
            <View style={styles.photo}>
              {photo ? (
                <Image source={{ uri: photo.uri }} aria-hidden style={styles.chosen} />
              ) : (
                <AccountPhoto account={opened} size={160} />
              )}
              <Txt muted>{photo ? 'Preview of your chosen image' : 'Current image'}</Txt>
            </View>
            <DriverAction secondary title="Choose or take a photo" onPress={press.onChoosePhoto} />
            <Notice text="Your image will be submitted for review. Your current approved display photo remains unchanged until the replacement is approved. Identity and liveness approval are separate." />
          </>
        ) : (
          <EditFields section={section} form={form} account={opened} onChange={press.onChange} />
        )}
      </Locked>
      {uncertain ? (
        <Notice
          mood="warn"
          text="The connection dropped after submitting. Please check the current saved information before making another submission."
        />
      ) : null}
      <DriverAction secondary title="Cancel" disabled={busy} onPress={press.onClose} />
    </FootedPage>
  );
}

const styles = StyleSheet.create({
  photo: { alignItems: 'center', gap: space.m },
  chosen: { width: 160, height: 160, borderRadius: 80 },
});
