import { View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { shortWalletMoney } from '../../ui/formats/money';
import { walletColours } from '../../ui/kits/walletKit';
import { TextLink } from '../../ui/TextLink';
import type { FundingSetup } from './funding';

export function limitsLine({ limits }: FundingSetup, of: 'top-up' | 'refill' = 'top-up'): string {
  const { minimumCents, maximumCents, verified } = limits;
  const names = {
    'top-up': ['Proposed minimum', 'Minimum'],
    refill: ['Proposed refill minimum', 'Refill minimum'],
  };
  const most =
    verified && maximumCents !== null
      ? `Maximum ${shortWalletMoney(maximumCents)}`
      : 'Upper limit unconfirmed';
  return `${names[of][verified ? 1 : 0]} ${shortWalletMoney(minimumCents)} · ${most}`;
}

type ButtonProps = {
  title: string;
  label: string;
  selected: boolean;
  disabled?: boolean;
  onPress: () => void;
};
/** An amount that is chosen with one press. */
export const AmountButton = ({ title, ...press }: ButtonProps) => (
  <Press
    {...press}
    style={{
      flexGrow: 1,
      alignItems: 'center',
      paddingHorizontal: space.m,
      borderRadius: radius.m,
      borderWidth: 1,
      borderColor: press.selected ? walletColours.blue : shared.edge,
      backgroundColor: press.selected ? walletColours.blue : shared.white,
    }}
  >
    <Txt as="value" color={press.selected ? shared.white : undefined}>
      {title}
    </Txt>
  </Press>
);

export const TermsLink = (link: { label: string; onPress: () => void }) => (
  <View style={{ alignItems: 'flex-start' }}>
    <TextLink {...link} role="link" title="T’s & C’s apply" />
  </View>
);
