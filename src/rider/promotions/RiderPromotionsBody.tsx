import { type ReactNode, useEffect, useRef } from 'react';
import { View } from 'react-native';
import type { ReadState } from '../../core/useReading';
import { Field } from '../../ui/base/Field';
import { Segments } from '../../ui/base/Segments';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { dateZA } from '../../ui/formats/times';
import { FundingButton } from '../../ui/kits/FundingButton';
import { MenuNotice, MenuPage } from '../../ui/kits/riderMenuKit';
import type { ScrollHandle } from '../../ui/page/Scroll';
import { OfferTicket } from './OfferTicket';
import type { PromotionCampaign, Promotions } from './promotions';
import { type PromotionsDraft, promotionTabs } from './promotionsDraft';
import { Heading, LoadNote, News, Nothing, PromotionCard, SavedRequest } from './promotionsKit';
import type { SavedCodeRequest } from './useCodeRequest';

type Props = PromotionsDraft & {
  promotions: Promotions | null;
  load: ReadState;
  notice: string;
  error: string;
  request: SavedCodeRequest;
  canApply: boolean;
  onTab: (tab: PromotionsDraft['tab']) => void;
  onCode: (code: string) => void;
  onApply: () => void;
  onRetry: () => void;
  onTerms: (item: PromotionCampaign) => void;
  onReferrals: () => void;
  onBack: () => void;
};

export function RiderPromotionsBody(props: Props) {
  const { tab, load, promotions } = props;
  const scroll = useRef<ScrollHandle>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: every tab begins at the top, whatever led to it
  useEffect(() => scroll.current?.toTop(), [tab]);
  const Content = contents[tab];
  return (
    <MenuPage
      title="Promotions"
      onBack={props.onBack}
      scroll={scroll}
      tabs={
        <Segments
          look="underline"
          value={tab}
          onChange={props.onTab}
          options={promotionTabs.map((id) => ({ id, title: id }))}
        />
      }
    >
      <LoadNote
        load={load}
        known={promotions !== null}
        texts={{
          loading: 'Loading your codes and offers…',
          error: 'Your offers couldn’t be refreshed.',
          retry: 'Retry promotions',
        }}
        onRetry={props.onRetry}
      />
      {load === 'unavailable' ? (
        <Txt>Promotions are not available yet. No code or discount has been applied.</Txt>
      ) : null}
      <Content {...props} />
      <MenuNotice text="Fare discounts are not available yet. Saved codes do not change your quote." />
    </MenuPage>
  );
}

const contents: Record<PromotionsDraft['tab'], (props: Props) => ReactNode> = {
  Codes,
  Offers: ({ promotions, ...page }) => (
    <>
      <Heading text="Available offers" />
      <Campaigns
        {...page}
        items={promotions?.campaigns.filter(({ kind }) => kind === 'OFFER')}
        none={{
          title: 'No offers available right now',
          text: 'Available offers and their terms will appear here.',
        }}
      />
      <Referrals {...page} />
    </>
  ),
  Promotions: ({ promotions, ...page }) => (
    <>
      <Heading text="Promotions" />
      <Campaigns
        {...page}
        items={promotions?.campaigns.filter(({ kind }) => kind === 'NEWS')}
        none={{
          title: 'No current promotions',
          text: 'Published campaigns and their details will appear here.',
        }}
      />
    </>
  ),
};

function Codes(props: Props) {
  const { code, error, notice, request, canApply, onTab } = props;
  const locked = request.open || request.busy || request.blocked;
  return (
    <>
      <View style={{ gap: space.s }}>
        <Field
          label="Enter promo code"
          value={code}
          onChangeText={props.onCode}
          onSubmitEditing={props.onApply}
          editable={!locked}
          autoCapitalize="characters"
          autoCorrect={false}
          enterKeyHint="done"
          maxLength={64}
        />
        <FundingButton
          title="Apply"
          label="Apply promo code"
          busy={request.busy}
          disabled={!canApply && !request.busy}
          onPress={props.onApply}
        />
      </View>
      <News notice={notice} error={error} />
      <SavedRequest {...request} />
      <Heading text="Active codes" />
      <Campaigns
        {...props}
        byCode
        items={props.promotions?.codes}
        none={{ title: 'No active codes yet', text: 'Codes you add to this account will appear here.' }}
      />
      <Heading text="Available offers" />
      <PromotionCard
        label="Explore current offers"
        title="Explore current offers"
        lines={['Find the latest deals and special offers from Vuro.']}
        link="View offers"
        icon="tag"
        picture={<OfferTicket />}
        onPress={() => onTab('Offers')}
      />
      <Referrals {...props} />
      <Heading text="Promotions" />
      <PromotionCard
        label="Discover what’s new with Vuro"
        title="Discover what’s new with Vuro"
        lines={['Stay up to date with new features, partnerships and more.']}
        icon="megaphone"
        onPress={() => onTab('Promotions')}
      />
    </>
  );
}

const Referrals = ({ onReferrals }: Pick<Props, 'onReferrals'>) => (
  <PromotionCard
    label="Referral Bonuses"
    title="Referral Bonuses"
    lines={['Invite friends and track rewards']}
    icon="gift"
    onPress={onReferrals}
  />
);

type CampaignsProps = Pick<Props, 'load' | 'onTerms'> & {
  items: readonly PromotionCampaign[] | undefined;
  /** The code stands first: riders know their offers by it. */
  byCode?: boolean;
  none: { title: string; text: string };
};
function Campaigns({ items = [], byCode, none, load, onTerms }: CampaignsProps) {
  if (items.length === 0) return load === 'ready' ? <Nothing {...none} /> : null;
  return items.map((item) => (
    <PromotionCard
      key={item.id}
      label={`View terms for ${item.code ?? item.title}`}
      title={(byCode && item.code) || item.title}
      lines={[
        item.summary,
        [item.restriction_summary, `Ends ${dateZA(item.ends_at)}`].filter(Boolean).join(' · '),
      ]}
      link="View terms"
      icon={item.kind === 'OFFER' ? 'tag' : 'megaphone'}
      onPress={() => onTerms(item)}
    />
  ));
}
