import { Box } from '../../ui/base/Box';
import { Txt } from '../../ui/base/Txt';
import { dateZA } from '../../ui/formats/times';
import { FundingButton } from '../../ui/kits/FundingButton';
import { MenuNotice, MenuPage, menuColours } from '../../ui/kits/riderMenuKit';
import type { PromotionCampaign } from './promotions';
import { Heading } from './promotionsKit';

type Props = { item: PromotionCampaign; onUse: () => void; onBack: () => void };

export const PromotionTerms = ({ item, onUse, onBack }: Props) => (
  <MenuPage
    readOnly
    title="Offer details"
    backLabel="Back to Promotions"
    onBack={onBack}
    footer={
      item.kind === 'OFFER' ? (
        <FundingButton title="Enter code" label="Enter this promo code" onPress={onUse} />
      ) : null
    }
  >
    <Box border={menuColours.line}>
      <Txt as="heading" header selectable>
        {item.title}
      </Txt>
      {item.code ? (
        <Txt as="value" color={menuColours.blue} selectable>
          {item.code}
        </Txt>
      ) : null}
      <Txt selectable>{item.summary}</Txt>
      {item.restriction_summary ? <Txt muted>{item.restriction_summary}</Txt> : null}
      <Txt as="small" muted>
        {`Ends ${dateZA(item.ends_at)} · Terms ${item.terms_version}`}
      </Txt>
    </Box>
    <Heading text="Terms and eligibility" />
    <Txt selectable>{item.terms}</Txt>
    <MenuNotice text="Adding a code does not change a fare or request a ride. Fare discounts are not available yet." />
  </MenuPage>
);
