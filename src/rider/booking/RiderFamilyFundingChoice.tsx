import { useState } from 'react';
import { View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { Notice } from '../../ui/base/Notice';
import { Radio } from '../../ui/Check';
import { PlanButton, PlanCard, PlanSection } from '../../ui/kits/planKit';
import { Layer } from '../../ui/layers/Layer';
import { type FundingScope, readFamilyFundingReview } from '../family/familyOptions';
import { readTripFareReview } from '../family/payments/farePermission';
import { useRecord } from '../family/useRecord';
import { FamilyFundingView } from './FamilyFundingView';
import type { FamilyChoice } from './plan';

type Payer = FamilyChoice['payment'];
type Props = {
  api: ApiClient;
  scope: FundingScope;
  choice: Payer;
  disabled: boolean;
  onChoice: (choice: Payer) => void;
};

const closed =
  'Family wallet booking is not open yet. No money has been reserved and no driver has been requested. Your route and pickup time are kept.';

/** Who pays for a family's ride. What the wallet would do can be looked at; only cash books a ride. */
export function RiderFamilyFundingChoice({ api, scope, choice, disabled, onChoice }: Props) {
  const [open, setOpen] = useState(false);
  const choose = (payer: Payer) => {
    onChoice(payer);
    setOpen(payer === 'FAMILY_WALLET');
  };
  return (
    <View testID="family-funding-choice">
      <PlanSection title="Who pays for this ride?">
        <PlanCard>
          <View role="radiogroup" aria-label="Who pays for this ride?">
            <Radio
              label="Pay yourself · Cash"
              detail="You pay the final cash fare directly to your driver."
              value={choice === 'CASH'}
              disabled={disabled}
              onChange={() => choose('CASH')}
            />
            <Radio
              label="Family wallet"
              detail="Review this option · booking unavailable"
              value={choice === 'FAMILY_WALLET'}
              disabled={disabled}
              onChange={() => choose('FAMILY_WALLET')}
            />
          </View>
          {choice === 'FAMILY_WALLET' ? (
            <>
              <Notice icon="info" text={closed} />
              <PlanButton
                secondary
                title="Review Family wallet option"
                disabled={disabled}
                onPress={() => setOpen(true)}
              />
            </>
          ) : null}
        </PlanCard>
      </PlanSection>
      <Layer open={open} label="Review Family payment" onClose={() => setOpen(false)}>
        <FundingReview
          api={api}
          scope={scope}
          disabled={disabled}
          onBack={() => setOpen(false)}
          onCash={() => (disabled ? setOpen(false) : choose('CASH'))}
        />
      </Layer>
    </View>
  );
}

type ReviewProps = Pick<Props, 'api' | 'scope' | 'disabled'> & { onBack: () => void; onCash: () => void };

function FundingReview({ api, scope, ...act }: ReviewProps) {
  const [owner] = useState(api.session?.user.id ?? '');
  // Another price is another trip to approve.
  const { data, state, refresh } = useRecord(`${owner} ${JSON.stringify(scope)}`, async () => {
    const [review, fare] = await Promise.all([
      readFamilyFundingReview(api, owner, scope),
      readTripFareReview(api, owner, scope),
    ]);
    return { review, fare };
  });
  /** The record to which the rider agreed. Once it is read anew, they are asked again. */
  const [agreed, setAgreed] = useState<object | null>(null);
  return (
    <FamilyFundingView
      load={data ?? (state === 'loading' ? 'loading' : 'error')}
      scope={scope}
      agreed={data !== null && agreed === data}
      onAgree={(yes) => setAgreed(yes ? data : null)}
      onRefresh={() => void refresh()}
      {...act}
    />
  );
}
