import type { ReactNode } from 'react';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { FamilyFrame, FamilyReading, type ReadingTexts } from '../FamilyFrame';
import { unreadFamily } from '../hold';
import { familyPageTitle } from './familyPages';
import type { FamilyHub } from './useFamily';

type Props = { hub: FamilyHub; footer?: ReactNode; children: ReactNode };

/** A page about who belongs to the family, with the one step that it leads to at its foot. */
export function FamilyHubPage({ hub, footer, children }: Props) {
  const { membership, state, change, page, below } = hub;
  return (
    <FamilyFrame
      testID="family"
      title={familyPageTitle(page)}
      backLabel={`Back to ${below ? familyPageTitle(below) : 'menu'}`}
      onBack={hub.onClose}
      change={change}
      canRetry={!change.busy && state === 'ready' && membership?.enabled === true}
      footer={footer}
    >
      {membership && state === 'loading' ? null : (
        <FamilyReading
          state={state}
          texts={membership ? { ...texts, error: stale } : texts}
          busy={change.busy}
          onRetry={hub.onRefresh}
        />
      )}
      {membership?.enabled === false ? (
        <Notice
          icon="info"
          text="Family changes are not open yet. Existing information is shown when available."
        />
      ) : null}
      {children}
    </FamilyFrame>
  );
}

const texts: ReadingTexts = {
  loading: 'Loading family information…',
  error: { text: unreadFamily },
  unavailable: {
    title: 'Family profiles are not available yet',
    text: 'No family membership or payment access has been created by opening this screen.',
  },
  retry: 'Retry Family information',
};
const stale = { text: 'Family information couldn’t be refreshed. Last loaded information is shown.' };

/** The family, member or invitation that the page was about is gone. */
export const NoLonger = ({ hub }: { hub: FamilyHub }) => (
  <FamilyHubPage hub={hub}>
    <Txt as="heading" header>
      This item is no longer available
    </Txt>
    <Txt>Family information has changed. Return to your family profile or refresh for the latest status.</Txt>
    <FundingButton secondary title="Back to Family profile" onPress={() => hub.onOpen({ type: 'root' })} />
  </FamilyHubPage>
);
