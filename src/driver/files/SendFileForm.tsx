import type { ReactNode } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { Locked } from '../../ui/base/Locked';
import { Notice } from '../../ui/base/Notice';
import { Progress } from '../../ui/base/Progress';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { DriverAction } from '../../ui/kits/driverKit';
import { useBack } from '../../ui/layers/useBack';
import { FootedPage } from '../../ui/page/FootedPage';
import { TopBar } from '../../ui/page/TopBar';
import type { HeldFile } from './fileDesk';

type Way = { title: string; icon: IconName; onPress: () => void };

export type SendFileProps = {
  title: string;
  intro: string;
  file: HeldFile | null;
  /** How a file is chosen, or another in its place. */
  ways: readonly Way[];
  preparing: boolean;
  busy: boolean;
  /** How much of the file has left the phone. */
  sent: number | null;
  /** What the page says before, while and after the file is sent. */
  stages: readonly [string, string, string];
  error: string;
  submit: string;
  onSubmit: () => void;
  /** After a lost answer: looks whether the file has arrived, before it can be sent again. */
  check?: { title: string; onPress: () => void };
  onCancel: () => void;
  /** What is entered beside the file. */
  children?: ReactNode;
};

/** The page on which a driver sends one file for review. */
export function SendFileForm({
  title,
  intro,
  file,
  ways,
  preparing,
  busy,
  sent,
  error,
  ...form
}: SendFileProps) {
  const still = busy || preparing;
  useBack(() => {
    if (!busy) form.onCancel();
  });
  return (
    <ToneProvider value={tones.driver}>
      <FootedPage
        top={<TopBar line title={title} disabled={busy} onBack={form.onCancel} />}
        footer={
          <>
            <Notice mood="bad" text={error} />
            {sent === null ? null : (
              <>
                <Txt as="small" muted live center>
                  {form.stages[sent === 0 ? 0 : sent < 1 ? 1 : 2]}
                </Txt>
                <Progress part={sent} label="Sent" />
              </>
            )}
            {form.check ? (
              <DriverAction title={form.check.title} disabled={busy} onPress={form.check.onPress} />
            ) : (
              <DriverAction
                title={busy ? 'Uploading…' : preparing ? 'Preparing…' : form.submit}
                busy={still}
                disabled={!file && !still}
                onPress={form.onSubmit}
              />
            )}
            <DriverAction title="Cancel" secondary disabled={busy} onPress={form.onCancel} />
          </>
        }
      >
        <Txt muted>{intro}</Txt>
        {file?.mimeType.startsWith('image/') ? (
          <Image source={{ uri: file.uri }} resizeMode="contain" aria-hidden style={styles.picture} />
        ) : null}
        <View style={styles.file}>
          <Icon name="document" color={tones.driver.accent} />
          <Txt as="value" lines={2} live style={styles.name}>
            {preparing ? 'Preparing your file…' : (file?.fileName ?? 'No file selected')}
          </Txt>
        </View>
        <Locked on={busy || form.check !== undefined}>
          {ways.map((way) => (
            <DriverAction key={way.title} secondary {...way} />
          ))}
          {form.children}
        </Locked>
      </FootedPage>
    </ToneProvider>
  );
}

const styles = StyleSheet.create({
  picture: { width: '100%', height: 220, borderRadius: radius.m, backgroundColor: shared.page },
  file: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    borderRadius: radius.m,
    backgroundColor: shared.page,
  },
  name: { flex: 1 },
});
