import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Box } from '../../../ui/base/Box';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { space, tones } from '../../../ui/base/tokens';
import type { IconName } from '../../../ui/Icon';
import { IconTile } from '../../../ui/IconTile';
import { Pill } from '../../../ui/Pill';
import { FamilyFrame, FamilyReading } from '../FamilyFrame';
import type { Consent, useConsent } from './useConsent';

/** What all pages of a consent need. */
export type ConsentView = Pick<
  ReturnType<typeof useConsent>,
  | 'state'
  | 'change'
  | 'blocked'
  | 'free'
  | 'canRetry'
  | 'elsewhere'
  | 'agreed'
  | 'onAgree'
  | 'onPrevious'
  | 'onRefresh'
> & { onClose: () => void };

type Props<P extends string> = {
  consent: { pages: Readonly<Record<P, { title: string; name?: string }>> } & Pick<
    Consent<never, never, P>,
    'host' | 'texts'
  >;
  view: ConsentView & { page: P; below: P | undefined };
  /** Names the way back where it leads to an earlier step and not off the page. */
  backLabel?: string | undefined;
  /** Another way on, where the service has nothing to offer and "Retry" may not help. */
  way?: ReactNode;
  footer?: ReactNode;
  children?: ReactNode;
};

/** One page of a consent: how it stands, or why that can't be said, with the next step at its foot. */
export function ConsentPage<P extends string>({ consent, view, backLabel, way, footer, children }: Props<P>) {
  const { page, below, state, change } = view;
  const before = below && consent.pages[below];
  return (
    <FamilyFrame
      key={page}
      title={consent.pages[page].title}
      backLabel={backLabel ?? `Back to ${before ? (before.name ?? before.title) : consent.host}`}
      onBack={view.onClose}
      change={change}
      canRetry={view.canRetry}
      elsewhere={view.elsewhere}
      footer={footer}
    >
      <FamilyReading state={state} texts={consent.texts} busy={change.busy} onRetry={view.onRefresh} />
      {state === 'unavailable' ? way : null}
      {children}
    </FamilyFrame>
  );
}

/** Whose wallet it is about, and that it pays for nothing yet. */
export const FamilyHead = (props: { icon: IconName; family: string; pill: string; text: string }) => (
  <Box border={tones.menu.line}>
    <View style={{ flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap', gap: space.m }}>
      <IconTile icon={props.icon} size={44} />
      <View>
        <Pill text={props.pill} />
      </View>
    </View>
    <Txt as="heading" header>
      {props.family}
    </Txt>
    <Txt muted>{props.text}</Txt>
  </Box>
);

/** Something to know before going on; nothing where it doesn't hold. */
export const Note = ({ when = true, text }: { when?: boolean; text: string }) =>
  when ? <Notice icon="info" text={text} /> : null;

/** A heading with what belongs to it. */
export const Card = ({ title, children }: { title?: string; children: ReactNode }) => (
  <Box border={tones.menu.line}>
    {title ? (
      <Txt as="value" header>
        {title}
      </Txt>
    ) : null}
    {children}
  </Box>
);
