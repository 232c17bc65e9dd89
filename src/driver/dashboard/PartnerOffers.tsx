/*
 * Runs the partner offers section: it reads the offers and shows the list, one offer or its
 * voucher. `chosen` picks the offer and `voucherOf` decides whether its voucher is in front.
 * Issued codes and error messages are stored with the id of their offer, so a reply that comes
 * after the driver has moved on does not show up on another one. The copying helper at the end
 * puts a code on the clipboard and confirms it with a dialog.
 */
import { useState } from 'react';
import { createResender } from '../../core/sending/resend';
import { useAction } from '../../core/useAction';
import { copy } from '../../platform/clipboard';
import { openPlace, openWebsite } from '../../platform/links';
import { useAsk } from '../../ui/layers/useAsk';
import { OfferList, OfferPage, VoucherPage } from './OfferViews';
import { offersSchema, type PartnerOffer, readVoucher } from './partnerOffers';
import { SectionPage, type SectionProps } from './SectionPage';
import { useSection } from './useSection';

type Props = SectionProps & {
  /** An offer to which another page leads. */
  initialId?: string | null;
};

/** What other businesses offer to drivers. */
export function PartnerOffers({ api, initialId, onTab, onClose }: Props) {
  const offers = useSection(api, '/v1/driver/experience/offers', offersSchema);
  // The prop gives only the first value. After that the driver's own choices rule until the page
  // is mounted again.
  const [chosen, setChosen] = useState<string | null | undefined>(initialId);
  /** The offer whose voucher shows. A late voucher never opens over another offer, to which the driver has gone on. */
  const [voucherOf, setVoucherOf] = useState<string | null>(null);
  /** The codes given out here, each for its offer. */
  const [codes, setCodes] = useState<Readonly<Record<string, string>>>({});
  // What the driver looks at stays while the list is read again.
  const [last, setLast] = useState<PartnerOffer | null>(null);
  const current = offers.data?.offers.find(({ id }) => id === chosen);
  // Remembers the offer during render. The comparison by identity stops the loop once both are the
  // same object.
  if (current && current !== last) setLast(current);
  // The remembered offer counts only while its id is still the chosen one. After `choose(null)` it
  // no longer matches, so the list shows.
  const offer = current ?? (last?.id === chosen ? last : null);
  // React calls the function once, so one resender serves every attempt while this page is
  // mounted.
  const [resender] = useState(createResender);
  const action = useAction();
  /** What went wrong with one offer says nothing about another. */
  const [wrong, setWrong] = useState<{ about: string | null; text: string } | null>(null);
  // Keeps the id of the offer in the render that made it, so a failure that comes late is still
  // filed under the offer it began with.
  const tell = (text: string) => setWrong({ about: offer?.id ?? null, text });
  const copying = useCopy(tell);

  // Clears the error and the voucher along with the change, so an offer that is opened again
  // starts at its details.
  const choose = (id: string | null) => {
    setWrong(null);
    setVoucherOf(null);
    setChosen(id);
  };
  const tryTo = (act: () => Promise<unknown>, failure: string) => {
    setWrong(null);
    act().catch(() => tell(failure));
  };
  // The list shows any error, an offer only its own. A failure about offer 'a' that arrives while
  // 'b' is open stays hidden there.
  const error = wrong && (!offer || wrong.about === offer.id) ? wrong.text : '';
  const frame = { onTab, error };

  if (!offer)
    return (
      <SectionPage {...frame} title="Offers" section={offers} onRefresh={offers.refresh} onBack={onClose}>
        <OfferList
          offers={offers.data?.offers ?? []}
          categories={offers.data?.categories ?? []}
          onOpen={choose}
        />
      </SectionPage>
    );

  // A code issued here comes before the one in the list, which may have been read earlier.
  const code = codes[offer.id] ?? offer.claimed_voucher?.voucher_code ?? '';
  // A voucher listed without a code still counts as claimed. `code` is then empty, and the button
  // opens the voucher page instead of asking for another one.
  const claimed = code !== '' || Boolean(offer.claimed_voucher);
  const showPlace = () =>
    tryTo(
      () => openPlace({ lat: offer.branch_lat ?? 0, lng: offer.branch_lng ?? 0 }),
      'Could not open directions.',
    );
  const issue = () =>
    action.run(async () => {
      const { id } = offer;
      setWrong(null);
      try {
        const path = `/v1/driver/experience/offers/${encodeURIComponent(id)}/voucher`;
        const issued = await resender.post(api, path, {}, readVoucher);
        // Built on the latest state, so codes that came in for other offers are kept.
        setCodes((known) => ({ ...known, [id]: issued }));
        setVoucherOf(id);
        // Not awaited, so the button is not kept busy by the reading of the list.
        void offers.refresh();
      } catch {
        // A failed request does not prove that no voucher was made, since the reply alone may have
        // been lost. That is why the text sends the driver to the issued offers first.
        const text = 'Voucher could not be confirmed. Check your issued offers before trying again.';
        setWrong({ about: id, text });
      }
    });
  if (voucherOf === offer.id)
    return (
      <SectionPage {...frame} title="Your voucher" onBack={() => setVoucherOf(null)}>
        <VoucherPage
          offer={offer}
          code={code}
          onPlace={showPlace}
          onCopy={() => void copying(code)}
          onList={() => {
            // Also clears `voucherOf`; the list is then read again so that it can show the voucher
            // as claimed.
            choose(null);
            void offers.refresh();
          }}
        />
      </SectionPage>
    );
  return (
    <SectionPage {...frame} title="Offer details" onBack={() => choose(null)}>
      <OfferPage
        offer={offer}
        claimed={claimed}
        busy={action.busy}
        onPlace={showPlace}
        onVoucher={() => (claimed ? setVoucherOf(offer.id) : void issue())}
        onCopy={() => void copying(offer.shared_code ?? '')}
        onWebsite={() => tryTo(() => openWebsite(offer.website_url), 'Could not open the partner website.')}
        onList={() => choose(null)}
      />
    </SectionPage>
  );
}

/** Puts a code where other apps can paste it, and says so. */
export function useCopy(tell: (error: string) => void) {
  const ask = useAsk();
  return async (text: string) => {
    // An empty text takes away the last error before a new try.
    tell('');
    try {
      await copy(text);
    } catch {
      tell('Couldn’t copy this code. Please try again.');
      // Leaving here keeps the success dialog from following a failed copy.
      return;
    }
    await ask({
      title: 'Code copied',
      text: 'You can now paste the code into another app.',
      answers: [{ id: 'ok', title: 'OK' }],
    });
  };
}
