import type { ReactNode } from 'react';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { Held } from '../hold';
import { ConsentPage, type ConsentView, FamilyHead, Note } from './ConsentPage';
import { type ChoicePage, choiceConsent, staleChoice } from './choiceConsent';
import type { FamilyPayment } from './paymentChoice';

/** What else the owner can allow. Each has pages of its own, which open over the family's wallet. */
export type Stacked = 'rules' | 'reservations' | 'fare';

export type ChoiceHub = ConsentView & {
  data: FamilyPayment | null;
  page: ChoicePage;
  below: ChoicePage | undefined;
  selected: boolean;
  removing: 'no' | 'yes' | 'picked';
  canSave: boolean;
  canRemove: boolean;
  onOpen: (page: ChoicePage) => void;
  onSelect: () => void;
  onRemoving: (removing: ChoiceHub['removing']) => void;
  onSave: () => void;
  onRemove: () => void;
  onStacked: (page: Stacked) => void;
};
export type ChoiceProps = ChoiceHub & { data: FamilyPayment };

/** What every page about the family's wallet says, whatever else it shows. */
export const ChoiceFrame = ({
  footer,
  children,
  ...hub
}: ChoiceHub & { footer?: ReactNode; children?: ReactNode }) => {
  const { data, state } = hub;
  return (
    <ConsentPage
      consent={data ? staleChoice : choiceConsent}
      view={hub}
      backLabel={
        hub.page === 'manage' && hub.removing !== 'no' ? 'Cancel family choice selection' : undefined
      }
      footer={footer}
      way={<FundingButton secondary title="Back to Family profile" onPress={hub.onClose} />}
    >
      <Held
        hold={hub.blocked}
        text="Finish the pending Family change before editing payment choices. Return to Family profile to check it."
      />
      {data ? (
        <>
          <Note
            when={!data.feature_enabled}
            text="Payment-choice changes are not open yet. Existing information is shown when available."
          />
          <FamilyHead
            icon="wallet"
            family={data.family_label}
            pill="Not active for rides"
            text="Family billing is not available yet. Saving a choice does not authorise charges."
          />
          <Note
            when={data.role !== 'OWNER'}
            text="Only the family owner can manage this choice. Their wallet balance, account details and payment controls are private."
          />
          {children}
          <Note text="Family billing remains unavailable. A saved wallet choice does not authorise payments or live trip sharing. Only explicitly booked Family rides appear in reports." />
          <FundingButton
            secondary
            title="Refresh payment choices"
            label="Refresh Family payment choices"
            busy={state === 'loading'}
            disabled={hub.change.busy}
            onPress={hub.onRefresh}
          />
        </>
      ) : null}
    </ConsentPage>
  );
};
