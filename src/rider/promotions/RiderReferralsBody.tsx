import { StyleSheet, View } from 'react-native';
import type { ReadState } from '../../core/useReading';
import { Box } from '../../ui/base/Box';
import { Row } from '../../ui/base/Row';
import { Segments } from '../../ui/base/Segments';
import { Txt } from '../../ui/base/Txt';
import { radius, space } from '../../ui/base/tokens';
import { walletMoney } from '../../ui/formats/money';
import { dateZA } from '../../ui/formats/times';
import { Icon } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { FundingButton } from '../../ui/kits/FundingButton';
import { MenuGroup, MenuNotice, MenuPage, menuColours } from '../../ui/kits/riderMenuKit';
import { useShort } from '../../ui/useShort';
import { Heading, LoadNote, News, Nothing, PromotionCard, SavedRequest } from './promotionsKit';
import { rewardState, termsLine } from './referralPages';
import type { ReferralReward, Referrals } from './referrals';
import type { SavedCodeRequest } from './useCodeRequest';

type Tab = 'Pending' | 'Earned';
type Props = {
  referrals: Referrals | null;
  load: ReadState;
  tab: Tab;
  notice: string;
  error: string;
  request: SavedCodeRequest;
  busy: boolean;
  canIssue: boolean;
  canShare: boolean;
  backLabel?: string;
  onBack: () => void;
  onTab: (tab: Tab) => void;
  onTerms: () => void;
  onReward: (reward: ReferralReward) => void;
  onIssue: () => void;
  onCopy: (what: 'code' | 'link') => void;
  onShare: () => void;
  onRetry: () => void;
};

export function RiderReferralsBody(props: Props) {
  const { referrals, load } = props;
  const closed = load === 'unavailable' || (load === 'ready' && !referrals?.featureEnabled);
  return (
    <MenuPage title="Referral Bonuses" backLabel={props.backLabel} onBack={props.onBack}>
      <View style={styles.head}>
        {useShort() ? null : <IconTile icon="gift" size={72} round={radius.l} />}
        <Txt as="heading" header center>
          Invite friends and track rewards
        </Txt>
        <Txt muted center>
          {referrals?.program?.description ??
            'Your referral code, programme terms and reward updates appear here when available.'}
        </Txt>
      </View>
      <LoadNote
        load={load}
        known={referrals !== null}
        texts={{
          loading: 'Loading your referral information…',
          error: 'Your referral information couldn’t be refreshed.',
          retry: 'Retry referrals',
        }}
        onRetry={props.onRetry}
      />
      {closed ? (
        <Nothing
          title="Referrals are not open yet"
          text="No referral reward has been promised or awarded by this screen."
        />
      ) : null}
      {load === 'ready' && referrals?.featureEnabled && !referrals.program ? (
        <Nothing
          title="No referral programme available"
          text="Published programmes and their terms will appear here."
        />
      ) : null}
      {referrals ? <Program {...props} referrals={referrals} /> : null}
      <News notice={props.notice} error={props.error} />
      <SavedRequest {...props.request} busy={props.busy} />
      <Rewards {...props} />
      <MenuNotice text="Reward qualification and crediting are not connected yet. Copying or sharing does not earn a reward." />
    </MenuPage>
  );
}

function Program({ referrals, canIssue, canShare, ...on }: Props & { referrals: Referrals }) {
  const { program, participation, link, sharingAvailable } = referrals;
  if (!program || !participation) return null;
  const { code, eligible, code_terms_version } = participation;
  return (
    <>
      <Box border={menuColours.line}>
        <Txt as="caption" muted>
          YOUR REFERRAL CODE
        </Txt>
        <Txt as="title" selectable={code !== null}>
          {code ?? 'Not created yet'}
        </Txt>
        {link ? (
          <Txt as="small" selectable>
            {link}
          </Txt>
        ) : null}
        {code ? (
          <View style={styles.pair}>
            {(['code', 'link'] as const).map((what) => (
              <View key={what} style={styles.half}>
                <FundingButton
                  secondary
                  title={`Copy ${what}`}
                  label={`Copy referral ${what}`}
                  disabled={!canShare}
                  onPress={() => on.onCopy(what)}
                />
              </View>
            ))}
          </View>
        ) : null}
        {sharingAvailable ? (
          <FundingButton
            title="Share"
            label="Share referral invitation"
            disabled={!canShare}
            onPress={on.onShare}
          />
        ) : (
          <FundingButton
            title={code ? 'Refresh my code' : 'Get my referral code'}
            disabled={!canIssue}
            onPress={on.onIssue}
          />
        )}
        {eligible ? null : <Txt>This programme is not available for your account.</Txt>}
        {code && code_terms_version !== program.terms_version ? (
          <Txt>Terms have changed. Read the latest terms before refreshing your code.</Txt>
        ) : null}
      </Box>
      <PromotionCard
        label="Referral eligibility and reward terms"
        title="Eligibility & reward terms"
        lines={[termsLine(program)]}
        icon="document"
        onPress={on.onTerms}
      />
    </>
  );
}

const empty: Record<Tab, { title: string; text: string }> = {
  Pending: {
    title: 'No pending rewards',
    text: 'Referral rewards awaiting confirmation will appear here.',
  },
  Earned: { title: 'No earned rewards yet', text: 'Confirmed reward credits will appear here.' },
};

function Rewards({ referrals, load, tab, onTab, onReward }: Props) {
  const lists = { Pending: referrals?.pending ?? [], Earned: referrals?.earned ?? [] };
  const known = load === 'ready' && referrals?.historyAvailable;
  const rewards = lists[tab];
  return (
    <>
      <Heading text="Your rewards" />
      <Segments
        look="underline"
        value={tab}
        onChange={onTab}
        options={(['Pending', 'Earned'] as const).map((id) => ({
          id,
          title: known ? `${id} (${lists[id].length})` : id,
          label: `${id} referral rewards`,
        }))}
      />
      {known ? (
        rewards.length === 0 ? (
          <Nothing {...empty[tab]} />
        ) : (
          <MenuGroup>
            {rewards.map((reward) => (
              <Row
                key={reward.id}
                title={reward.label}
                detail={`${rewardState(tab === 'Earned')} · ${dateZA(reward.recorded_at)}`}
                value={walletMoney(reward.amount_cents)}
                label={`View ${tab.toLowerCase()} reward ${reward.label}`}
                lead={<Icon name={tab === 'Earned' ? 'check' : 'clock'} color={menuColours.muted} />}
                end={<Icon name="chevron" size={17} color={menuColours.muted} />}
                last={reward === rewards.at(-1)}
                onPress={() => onReward(reward)}
              />
            ))}
          </MenuGroup>
        )
      ) : (
        <Txt muted>
          {load === 'loading'
            ? 'Loading reward history…'
            : 'Reward history is unavailable. No balance has been inferred.'}
        </Txt>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: space.s },
  // With large text they stand one below the other.
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  half: { flexGrow: 1, flexBasis: 120 },
});
