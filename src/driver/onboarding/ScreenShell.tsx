import { type ReactNode, useEffect } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { BackArrow } from '../../ui/BackArrow';
import { Notice } from '../../ui/base/Notice';
import { shut } from '../../ui/base/shut';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { FootedPage } from '../../ui/FootedPage';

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
  /** While the page is being saved, nothing in it changes: what came later would look saved as well. */
  saving?: boolean;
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
  ...page
}: Props) {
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
          <View style={styles.side} />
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
      <View {...shut(saving)} style={[styles.content, saving && styles.saving]}>
        {page.children}
      </View>
    </FootedPage>
  );
}

const styles = StyleSheet.create({
  bar: { minHeight: 48, flexDirection: 'row', alignItems: 'center', paddingHorizontal: space.s },
  side: { minWidth: 44 },
  eyebrow: { flex: 1 },
  head: { gap: space.xs },
  content: { flexGrow: 1, gap: space.l },
  saving: { opacity: 0.6, pointerEvents: 'none' },
});
