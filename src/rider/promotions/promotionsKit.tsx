import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ReadState } from '../../core/useReading';
import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { FundingButton } from '../../ui/kits/FundingButton';
import { MenuCard, menuColours } from '../../ui/kits/riderMenuKit';
import { StateNote } from '../../ui/kits/walletKit';
import { InSight } from '../../ui/page/InSight';
import type { SavedCodeRequest } from './useCodeRequest';

// What the pages about promotions and referrals are made of.

/** A request of which the outcome isn't certain, and the way on. */
export function SavedRequest({ texts, ways, busy, blocked, open, done, notFound, ...on }: SavedCodeRequest) {
  if (blocked) return <Notice mood="bad" text={texts.unreadable} />;
  if (!open) return null;
  return (
    <Box fill={shared.info.fill} gap={space.s}>
      <Txt live>{done ? texts.done : texts.open}</Txt>
      <FundingButton
        secondary
        {...(done ? ways.finish : ways.check)}
        disabled={busy}
        onPress={done ? on.onFinish : on.onCheck}
      />
      {notFound && !done ? (
        <FundingButton secondary {...ways.retry} disabled={busy} onPress={on.onRetry} />
      ) : null}
    </Box>
  );
}

/** What became of the last step. Where it stands below the edge of the screen, the page scrolls there. */
export const News = ({ notice, error }: { notice: string; error: string }) =>
  notice || error ? (
    <InSight key={notice + error}>
      <Notice mood="bad" text={error} />
      <Notice mood="good" icon="check" text={notice} />
    </InSight>
  ) : null;

type LoadProps = {
  load: ReadState;
  /** There is an earlier answer, which still shows. */
  known: boolean;
  texts: { loading: string; error: string; retry: string };
  onRetry: () => void;
};
/** Why the page shows nothing yet, or nothing new. */
export function LoadNote({ load, known, texts, onRetry }: LoadProps) {
  if (load === 'loading' && !known) return <StateNote loading text={texts.loading} />;
  if (load !== 'error') return null;
  return (
    <>
      <Notice
        mood="bad"
        text={`${texts.error} ${known ? 'The last loaded information is shown.' : 'Try again when connected.'}`}
      />
      <FundingButton secondary title="Retry" label={texts.retry} onPress={onRetry} />
    </>
  );
}

export const Heading = ({ text }: { text: string }) => (
  <Txt as="heading" header>
    {text}
  </Txt>
);

/** A part of the page that has nothing to show. */
export const Nothing = ({ title, text }: { title: string; text: string }) => (
  <Box border={menuColours.line} gap={space.xs}>
    <Txt as="value">{title}</Txt>
    <Txt muted>{text}</Txt>
  </Box>
);

type CardProps = {
  label: string;
  title: string;
  lines: readonly string[];
  /** What a press does, in words. */
  link?: string;
  icon: IconName;
  /** In the icon's place. */
  picture?: ReactNode;
  onPress: () => void;
};
export const PromotionCard = ({ label, title, lines, link, icon, picture, onPress }: CardProps) => (
  <MenuCard label={label} value={lines.join(' ')} onPress={onPress}>
    {picture ?? <IconTile icon={icon} size={44} color={menuColours.blue} />}
    <View style={styles.texts}>
      <Txt as="value">{title}</Txt>
      {lines.map((line) => (
        <Txt key={line} as="small" muted>
          {line}
        </Txt>
      ))}
      {link ? (
        <Txt as="small" color={menuColours.blue} style={styles.link}>
          {link}
        </Txt>
      ) : null}
    </View>
    <Icon name="chevron" size={17} color={menuColours.muted} />
  </MenuCard>
);

const styles = StyleSheet.create({
  texts: { flex: 1, gap: space.xs },
  link: { fontWeight: '700' },
});
