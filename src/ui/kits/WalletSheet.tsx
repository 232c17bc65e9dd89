import type { ReactNode } from 'react';
import { View } from 'react-native';
import { ToneProvider, Txt } from '../base/Txt';
import { space, tones } from '../base/tokens';
import { Layer } from '../layers/Layer';
import { Scroll } from '../page/Scroll';
import { FundingButton } from './FundingButton';
import { FundingHeader } from './FundingHeader';

type Props = {
  open: boolean;
  title: string;
  backLabel?: string;
  onClose: () => void;
  /** Its buttons, which stay in sight. */
  foot: ReactNode;
  children: ReactNode;
};

/** A question or a word of explanation, at the foot of the wallet's pages. */
export const WalletSheet = ({ open, title, backLabel, onClose, foot, children }: Props) => (
  <Layer kind="sheet" open={open} label={title} onClose={onClose}>
    <ToneProvider value={tones.menu}>
      <FundingHeader title={title} backLabel={backLabel} onBack={onClose} />
      <Scroll style={{ flexGrow: 0 }} contentContainerStyle={{ padding: space.l, gap: space.m }}>
        {children}
      </Scroll>
      <View style={{ gap: space.s, padding: space.l, paddingTop: space.s }}>{foot}</View>
    </ToneProvider>
  </Layer>
);

export type Information = { title: string; text: string };

type InfoProps = Pick<Props, 'backLabel' | 'onClose'> & { info: Information | null };
export const InfoSheet = ({ info, ...sheet }: InfoProps) => (
  <WalletSheet
    {...sheet}
    open={info !== null}
    title={info?.title ?? ''}
    foot={<FundingButton title="Got it" onPress={sheet.onClose} />}
  >
    <Txt>{info?.text}</Txt>
  </WalletSheet>
);
