import { type ReactNode, useEffect, useRef } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { ToneProvider, Txt } from '../base/Txt';
import { space, tones } from '../base/tokens';
import { IconTile } from '../IconTile';
import { FootedPage } from '../page/FootedPage';
import type { ScrollHandle } from '../page/Scroll';
import { FundingHeader } from './FundingHeader';
import type { HeaderProps } from './riderMenuKit';
import { walletColours, warmInk } from './walletKit';

type PageProps = HeaderProps & {
  footer: ReactNode;
  /** What the page says at its top: it comes into sight whenever it says something else. */
  news?: string;
  children: ReactNode;
};

/** A page about money: what it is about at its head, what to do next at its foot. */
export function WalletPage({ footer, news, children, ...header }: PageProps) {
  const scroll = useRef<ScrollHandle>(null);
  useEffect(() => {
    if (news) scroll.current?.toTop();
  }, [news]);
  return (
    <ToneProvider value={tones.menu}>
      <FootedPage scroll={scroll} top={<FundingHeader {...header} />} footer={footer}>
        {children}
      </FootedPage>
    </ToneProvider>
  );
}

type OutcomeProps = {
  mark: 'clock' | 'check' | 'alert';
  /** It is being asked for now. A spinner keeps people waiting, so none turns while it is for them to ask. */
  busy?: boolean;
  title: string;
  children: ReactNode;
};

/** What became of a request. */
export const Outcome = ({ mark, busy, title, children }: OutcomeProps) => (
  <View style={{ alignItems: 'center', gap: space.m, paddingVertical: space.xl }}>
    {busy && mark === 'clock' ? (
      <View style={{ width: 72, height: 72, justifyContent: 'center' }}>
        <ActivityIndicator size="large" color={walletColours.blue} aria-hidden />
      </View>
    ) : (
      <IconTile
        icon={mark}
        size={72}
        fill={walletColours.soft}
        color={mark === 'alert' ? warmInk : walletColours.blue}
      />
    )}
    <Txt as="title" header center>
      {title}
    </Txt>
    {children}
  </View>
);

/** Centred, as the outcome is; changes are read out. */
export const OutcomeText = ({ text }: { text: string }) => (
  <Txt muted center live style={{ maxWidth: 360 }}>
    {text}
  </Txt>
);
