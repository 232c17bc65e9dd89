import { useState } from 'react';
import type { CommandStore } from '../../core/sending/command';
import { type Information, InfoSheet } from '../../ui/kits/WalletSheet';
import { Layer } from '../../ui/layers/Layer';
import type { CardManagementPort, CardRemovalCommand } from '../cards/savedCards';
import { CustomAmountSheet, DiscardSheet, FrequencySheet } from './RefillSheets';
import { RiderAutoRefillView } from './RiderAutoRefillView';
import { RiderCardManager } from './RiderCardManager';
import type { RefillField } from './refillKit';
import { type AutoRefillProps, useAutoRefill } from './useAutoRefill';

type Props = AutoRefillProps & {
  cardManagementPort?: CardManagementPort;
  cardManagementStore?: CommandStore<CardRemovalCommand>;
};

/** Lets the wallet fill itself up when little is left in it. */
export function RiderAutoRefill({ cardManagementPort, cardManagementStore, ...props }: Props) {
  const { changed, onDiscard, onRemoved, ...refill } = useAutoRefill(props);
  const { setup, draft, onChange } = refill;
  const [sheet, setSheet] = useState<'frequency' | 'discard' | 'cards' | null>(null);
  const [custom, setCustom] = useState<{ field: RefillField; opening: number; open: boolean }>({
    field: 'threshold',
    opening: 0,
    open: false,
  });
  const [info, setInfo] = useState<Information | null>(null);
  const { owner, visible, onClose } = props;
  const close = () => setSheet(null);
  const back = () => (changed && !refill.pending && !refill.busy ? setSheet('discard') : onClose());
  return (
    <>
      <Layer open={visible} label="Auto-refill" onClose={back}>
        <RiderAutoRefillView
          {...refill}
          onBack={back}
          onCustom={(field) => setCustom({ field, opening: custom.opening + 1, open: true })}
          onFrequency={() => setSheet('frequency')}
          onManage={() => setSheet('cards')}
          onTerms={() => setInfo({ title: 'Auto-refill terms', text: setup.terms?.text || noTerms })}
          onAdd={() => setInfo(cardSetup)}
        />
      </Layer>
      <RiderCardManager
        owner={owner}
        visible={visible && sheet === 'cards'}
        port={cardManagementPort}
        store={cardManagementStore}
        onClose={close}
        onAutoRefill={close}
        onRemoved={onRemoved}
      />
      <CustomAmountSheet
        key={custom.opening}
        open={visible && custom.open}
        field={custom.field}
        value={draft[custom.field]}
        setup={setup}
        onClose={() => setCustom({ ...custom, open: false })}
        onUse={(amount) => {
          onChange({ [custom.field]: amount });
          setCustom({ ...custom, open: false });
        }}
      />
      <FrequencySheet
        open={visible && sheet === 'frequency'}
        value={draft.frequency}
        onClose={close}
        onChoose={(frequency) => {
          onChange({ frequency });
          close();
        }}
      />
      <DiscardSheet
        open={visible && sheet === 'discard'}
        onClose={close}
        onDiscard={() => {
          close();
          void onDiscard();
        }}
      />
      <InfoSheet info={visible ? info : null} backLabel="Back to Auto-refill" onClose={() => setInfo(null)} />
    </>
  );
}

const cardSetup: Information = {
  title: 'Add debit/credit card',
  text: 'Secure card setup is not available yet. Automatic refills require a payment authorisation that supports subsequent charges.',
};
const noTerms =
  'Auto-refill terms are not published yet. Automatic charging remains unavailable until the terms and payment service are ready.';
