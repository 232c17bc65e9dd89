/*
 * Draws the three faces of partner offers: the searchable list, the page of one offer and the
 * issued voucher. Offers, codes and busy flags come in as props and presses go out through
 * callbacks; only the list has state of its own, for its search and category. On the offer page
 * the redemption method decides both the instruction and the main button, with the partner's
 * website as the case for anything but a voucher or a code.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { validMapPoint } from '../../maps/mapPoint';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { DriverSearch } from '../../ui/kits/DriverSearch';
import {
  DriverAction,
  DriverEmpty,
  DriverPanel,
  DriverRow,
  DriverSegment,
  VURO_BLUE,
} from '../../ui/kits/driverKit';
import { Foot } from '../../ui/page/Foot';
import { TextLink } from '../../ui/TextLink';
import { whenText } from './dashboardFormats';
import { industryIcon, matchesOffer, type PartnerOffer } from './partnerOffers';

type ListProps = {
  offers: readonly PartnerOffer[];
  /**
   * Their order matters: the first ones are what the collapsed row of chips shows.
   */
  categories: readonly string[];
  onOpen: (id: string) => void;
};
/**
 * How many categories show before the row is expanded, not counting 'All'. The link that expands
 * it appears only when there are more than this.
 */
const few = 4;

/**
 * The search, category and expansion last as long as the list is mounted. Opening an offer puts
 * another component in its place, so the list comes back with its filters reset.
 */
export function OfferList({ offers, categories, onOpen }: ListProps) {
  const [search, setSearch] = useState('');
  const [category, setCategory] = useState('All');
  const [expanded, setExpanded] = useState(false);
  // With six categories this gives five chips when collapsed ('All' and four) and seven when
  // expanded. The 99 is the upper limit of an expanded row.
  const chips = ['All', ...categories.slice(0, expanded ? 99 : few)];
  // Filtered anew on each render from the full list, so clearing the search brings back the rows
  // it had hidden.
  const shown = offers.filter((offer) => matchesOffer(offer, category, search));
  return (
    <>
      <Txt muted>Everyday benefits, just for you</Txt>
      <DriverPanel blue>
        <View style={styles.line}>
          <Icon name="gift" size={34} color={VURO_BLUE} />
          <View style={styles.grows}>
            <Txt as="heading">Discover partner offers</Txt>
            <Txt>Benefits across different industries</Txt>
          </View>
        </View>
      </DriverPanel>
      <DriverSearch label="Search offers or partners" value={search} onChange={setSearch} />
      <View>
        <DriverSegment
          options={chips.map((id) => ({ id, title: id }))}
          value={category}
          onChange={setCategory}
        />
        {categories.length > few ? (
          <TextLink title={expanded ? 'Less' : 'More ›'} onPress={() => setExpanded(!expanded)} />
        ) : null}
      </View>
      {shown.map((offer) => (
        <DriverPanel key={offer.id}>
          <DriverRow
            last
            icon={industryIcon(offer.industry)}
            label={offer.title}
            detail={`${offer.industry} · ${offer.partner_name}`}
          />
          {offer.available === false ? (
            <Txt as="small" muted>
              {offer.unavailable_reason || 'Currently unavailable'}
            </Txt>
          ) : null}
          <TextLink
            title={offer.claimed_voucher ? 'View voucher ›' : 'View offer ›'}
            hint={offer.title}
            onPress={() => onOpen(offer.id)}
          />
        </DriverPanel>
      ))}
      {shown.length === 0 ? (
        <DriverEmpty
          icon="gift"
          title="No offers available right now"
          description="New partner benefits will appear here when available."
        />
      ) : null}
      <Txt as="small" muted center>
        Offers are subject to the partner's terms.
      </Txt>
    </>
  );
}

/**
 * Splits the methods just as `MainAction` does, with the website as the fallback in both. A new
 * method needs a branch in each, or the text and the button will disagree.
 */
const firstStep = ({ redemption_method: method }: PartnerOffer) =>
  method === 'VOUCHER'
    ? '1. Get your voucher and show it to the partner.'
    : method === 'CODE'
      ? '1. Copy your code and follow the partner instructions.'
      : '1. Visit the approved partner website.';

type OfferProps = {
  offer: PartnerOffer;
  /** The driver has its voucher. */
  claimed: boolean;
  /**
   * True while a voucher is being requested. Only the voucher button heeds it.
   */
  busy: boolean;
  onPlace: () => void;
  onVoucher: () => void;
  onCopy: () => void;
  onWebsite: () => void;
  onList: () => void;
};

/**
 * `act` gathers `busy` and the three callbacks that the main button may need. `onPlace` and
 * `onList` are taken out because this page uses them itself.
 */
export function OfferPage({ offer, claimed, onPlace, onList, ...act }: OfferProps) {
  // Only an explicit true counts, so an offer with no flag is treated as unavailable. The notice
  // below is still left out when the driver already has the voucher.
  const available = offer.available === true;
  return (
    <>
      <DriverPanel blue>
        <Icon name={industryIcon(offer.industry)} size={34} color={VURO_BLUE} />
        <Txt as="display">{offer.title}</Txt>
        <Txt>{`${offer.partner_name} · ${offer.industry}`}</Txt>
      </DriverPanel>
      <DriverPanel>
        <DriverRow icon="tag" label={offer.saving_text || 'Partner benefit'} />
        <Txt>{`Expires ${whenText(offer.expires_at)}`}</Txt>
      </DriverPanel>
      <Txt as="heading" header>
        How to use
      </Txt>
      <DriverPanel>
        {offer.description ? <Txt>{offer.description}</Txt> : null}
        <Txt as="value">{firstStep(offer)}</Txt>
      </DriverPanel>
      <Txt as="heading" header>
        Eligibility & terms
      </Txt>
      <DriverPanel>
        <Txt>{offer.eligibility_text}</Txt>
        <Txt muted>{offer.terms_text}</Txt>
      </DriverPanel>
      {offer.branch_address ? (
        <DriverPanel>
          <DriverRow last icon="pin" label="Participating location" detail={offer.branch_address} />
          {hasBranch(offer) ? (
            <DriverAction secondary title="View participating location" onPress={onPlace} />
          ) : null}
        </DriverPanel>
      ) : null}
      {available || claimed ? null : (
        <Txt alert>{offer.unavailable_reason || 'This offer is not available right now.'}</Txt>
      )}
      <Foot>
        <MainAction {...{ offer, claimed, available }} {...act} />
      </Foot>
      <DriverAction secondary title="Back to offers" onPress={onList} />
    </>
  );
}

/**
 * Derived from `OfferProps`, so a callback added there for the main button is typed here too.
 */
type ActionProps = Omit<OfferProps, 'onPlace' | 'onList'> & { available: boolean };
function MainAction({ offer, claimed, available, busy, ...on }: ActionProps) {
  // A claimed voucher can be opened even after the offer has ended: with `available` false,
  // `claimed` true and `busy` false, the button is enabled and reads 'View issued voucher'.
  // `claimed` also wins over `busy` in the title, though `busy` still disables the button.
  if (offer.redemption_method === 'VOUCHER')
    return (
      <DriverAction
        title={claimed ? 'View issued voucher' : busy ? 'Confirming…' : 'Get voucher'}
        disabled={busy || !(available || claimed)}
        final={!claimed}
        onPress={on.onVoucher}
      />
    );
  // Having claimed something makes no difference here. The offer must be available and must carry
  // a code that is not empty.
  if (offer.redemption_method === 'CODE')
    return <DriverAction title="Copy code" disabled={!available || !offer.shared_code} onPress={on.onCopy} />;
  return <DriverAction title="Visit partner website" disabled={!available} onPress={on.onWebsite} />;
}

/**
 * Decides whether a button for directions is drawn. The pages above may use this constant before
 * its place in the file, because they call it only when they render, after the module has loaded.
 */
const hasBranch = ({ branch_lat: lat, branch_lng: lng }: PartnerOffer) => validMapPoint({ lat, lng });

type VoucherProps = {
  offer: PartnerOffer;
  /**
   * May be empty. The page then says that the code is unavailable and disables copying.
   */
  code: string;
  onPlace: () => void;
  onCopy: () => void;
  onList: () => void;
};
/**
 * Joining only the parts that exist avoids a loose separator: a partner without an address shows
 * as its name alone. When the branch has no valid map point, a panel with the address or a
 * fallback text takes the place of the directions button.
 */
export const VoucherPage = ({ offer, code, onPlace, onCopy, onList }: VoucherProps) => (
  <>
    <DriverPanel blue>
      <Icon name="tag" size={34} color={VURO_BLUE} />
      <Txt as="heading">Voucher ready</Txt>
      <Txt>{offer.title}</Txt>
      <Txt as="display" selectable grow={1.3} style={styles.code}>
        {code || 'Code unavailable'}
      </Txt>
      <Txt>Present the code before paying</Txt>
    </DriverPanel>
    <DriverPanel>
      <Txt>{[offer.partner_name, offer.branch_address].filter(Boolean).join(' · ')}</Txt>
      <Txt muted>{`Expires ${whenText(offer.expires_at)}`}</Txt>
    </DriverPanel>
    {hasBranch(offer) ? (
      <DriverAction secondary icon="pin" title="View participating location" onPress={onPlace} />
    ) : (
      <DriverPanel>
        <Txt>{offer.branch_address || 'Participating location details are unavailable.'}</Txt>
      </DriverPanel>
    )}
    <Txt as="small" muted>
      Issued means the voucher was created, not redeemed. The partner applies the discount.
    </Txt>
    <DriverAction secondary title="Copy voucher code" disabled={!code} onPress={onCopy} />
    <DriverAction secondary title="Back to offers" onPress={onList} />
  </>
);

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  grows: { flex: 1 },
  code: { letterSpacing: 1.5 },
});
