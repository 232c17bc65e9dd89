import { createContext, type ReactNode, use, useEffect } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { Locked } from '../../ui/base/Locked';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { useAsk } from '../../ui/layers/useAsk';
import { useBack } from '../../ui/layers/useBack';
import { BackArrow } from '../../ui/page/BackArrow';
import { FootedPage } from '../../ui/page/FootedPage';
import { TextLink } from '../../ui/TextLink';

/** Logs the driver out, from whichever step. */
export const LogOutContext = createContext<(() => void) | undefined>(undefined);

type Props = {
  title: string;
  subtitle?: string;
  /** Where the page stands among the others. */
  eyebrow?: string;
  onBack?: () => void;
  footer?: ReactNode;
  /** Why the last press led nowhere: it shows beside the button, wherever the page has been scrolled to. */
  error?: string;
  /** Holds nothing that can be pressed. */
  readOnly?: boolean;
  /** The page is being saved. */
  saving?: boolean;
  /** The page has its own button for logging out. */
  logsOut?: boolean;
  children?: ReactNode;
};

/** The frame of every step of the application. */
export function ScreenShell({
  title,
  subtitle,
  eyebrow,
  onBack,
  footer,
  error,
  saving = false,
  logsOut = false,
  ...page
}: Props) {
  const ask = useAsk();
  const logOut = use(LogOutContext);
  const after = async (question: Parameters<typeof ask<'leave' | 'stay'>>[0], leave: () => void) => {
    if ((await ask(question)) === 'leave') leave();
  };
  useBack(() => (saving && onBack ? void after(stopSending, onBack) : false));
  useEffect(() => {
    if (saving) Keyboard.dismiss();
  }, [saving]);
  return (
    <FootedPage
      readOnly={page.readOnly}
      top={
        <View style={styles.bar}>
          <View style={styles.side}>{onBack ? <BackArrow size={24} onPress={onBack} /> : null}</View>
          <Txt as="caption" muted center style={styles.eyebrow}>
            {eyebrow}
          </Txt>
          <View style={[styles.side, styles.logOut]}>
            {logOut && !logsOut ? (
              <TextLink title="Log out" as="small" onPress={() => void after(sureToLogOut, logOut)} />
            ) : null}
          </View>
        </View>
      }
      footer={
        error || footer ? (
          <>
            <Notice mood="bad" text={error} />
            {footer}
          </>
        ) : null
      }
    >
      <View style={styles.head}>
        <Txt as="display" header>
          {title}
        </Txt>
        {subtitle ? <Txt muted>{subtitle}</Txt> : null}
      </View>
      <View style={styles.content}>
        <Locked on={saving}>{page.children}</Locked>
      </View>
    </FootedPage>
  );
}

const stopSending = {
  title: 'Stop saving?',
  text: 'Not everything has arrived yet. What has arrived stays saved; the rest you would have to add again.',
  answers: [
    { id: 'stay', title: 'Keep saving' },
    { id: 'leave', title: 'Stop and go back', danger: true },
  ],
} as const;
const sureToLogOut = {
  title: 'Log out?',
  text: 'Everything that you saved is kept. What you have only entered on this page is not.',
  answers: [
    { id: 'stay', title: 'Stay' },
    { id: 'leave', title: 'Log out', danger: true },
  ],
} as const;

const styles = StyleSheet.create({
  bar: { minHeight: 48, flexDirection: 'row', alignItems: 'center', paddingHorizontal: space.s },
  side: { minWidth: 44 },
  logOut: { paddingRight: space.s },
  eyebrow: { flex: 1 },
  head: { gap: space.xs },
  content: { flexGrow: 1, gap: space.l },
});
