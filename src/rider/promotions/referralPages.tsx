import { Box } from '../../ui/base/Box';
import { Txt } from '../../ui/base/Txt';
import { walletMoney } from '../../ui/formats/money';
import { dateZA } from '../../ui/formats/times';
import { MenuPage, menuColours } from '../../ui/kits/riderMenuKit';
import { Heading } from './promotionsKit';
import type { ReferralProgram, ReferralReward } from './referrals';

export const ReferralTerms = ({ program, onBack }: { program: ReferralProgram; onBack: () => void }) => (
  <MenuPage readOnly title="Referral terms" backLabel="Back to Referral Bonuses" onBack={onBack}>
    <Box border={menuColours.line}>
      <Heading text={program.title} />
      <Txt as="small" muted>
        {termsLine(program)}
      </Txt>
    </Box>
    <Heading text="Eligibility" />
    <Txt selectable>{program.eligibility_text}</Txt>
    <Heading text="Reward terms" />
    <Txt selectable>{program.reward_terms}</Txt>
  </MenuPage>
);

export const termsLine = ({ terms_version, ends_at }: ReferralProgram) =>
  `Terms ${terms_version} · Ends ${dateZA(ends_at)}`;

export const rewardState = (earned: boolean) =>
  earned ? 'Ledger credit confirmed' : 'Awaiting confirmation';

type RewardProps = { reward: ReferralReward; earned: boolean; onBack: () => void };
export const ReferralRewardDetails = ({ reward, earned, onBack }: RewardProps) => (
  <MenuPage readOnly title="Reward details" backLabel="Back to Referral Bonuses" onBack={onBack}>
    <Box border={menuColours.line}>
      <Heading text={reward.label} />
      <Txt as="display">{walletMoney(reward.amount_cents)}</Txt>
      <Txt as="value">{rewardState(earned)}</Txt>
    </Box>
    <Txt>
      {earned
        ? 'This reward has a matching credit in your rider ledger. This is a reward record, not your current spendable wallet balance.'
        : 'This reward has not been confirmed as credited. No instant approval or payment date is promised.'}
    </Txt>
    <Txt as="small" muted selectable>
      {`Reference: ${reward.id}`}
    </Txt>
    <Txt as="small" muted>
      {`Recorded ${dateZA(reward.recorded_at)}`}
    </Txt>
  </MenuPage>
);
