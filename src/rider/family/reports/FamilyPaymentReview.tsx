import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../../../core/apiClient';
import { Notice } from '../../../ui/base/Notice';
import { ToneProvider } from '../../../ui/base/Txt';
import { shared, space, tones } from '../../../ui/base/tokens';
import { PickupButton } from '../../../ui/kits/pickupKit';
import { Layer } from '../../../ui/layers/Layer';
import { useBack } from '../../../ui/layers/useBack';
import { hideKeyboard, KeyboardRoom } from '../../../ui/page/keyboard';
import { TopBar } from '../../../ui/page/TopBar';
import { SavedSupportRequest } from '../../support/SavedSupportRequest';
import { SupportCases } from '../../support/SupportCases';
import { SupportConversation } from '../../support/SupportConversation';
import type { PendingSupportRequest } from '../../support/supportOutbox';
import { type RiderSupport, useRiderSupport } from '../../support/useRiderSupport';
import { EnquiryForm } from './EnquiryForm';
import {
  type FamilyReviewEntry,
  familyReviewBody,
  fitsQuestion,
  pendingFamilyReview,
} from './paymentEnquiry';

type Props = {
  api: ApiClient;
  visible: boolean;
  /** Give each payment its own `key`: what was typed is about that one. */
  entry: FamilyReviewEntry;
  onClose: () => void;
  onGeneralHelp: () => void;
};

const titles = {
  form: 'Family payment help',
  review: 'Review your case',
  cases: 'Your cases',
  conversation: 'Case conversation',
};
export type EnquiryPage = keyof typeof titles;

const first = {
  page: 'form' as EnquiryPage,
  question: '',
  caseId: '',
  replies: {} as Readonly<Record<string, string>>,
};
type State = typeof first;

/** Asks support about a payment from a family's wallet. What was typed stays while the page is closed. */
export function FamilyPaymentReview({ visible, entry, ...props }: Props) {
  const open = visible && props.api.session?.user.id === entry.owner;
  const support = useRiderSupport(props.api, open);
  const [state, setState] = useState(first);
  const { onFiled } = support;
  const forget = useEffectEvent((sent: PendingSupportRequest) =>
    setState((now) => ({
      ...now,
      ...(pendingFamilyReview(sent, entry) && { question: '' }),
      ...(sent.operation === 'REPLY' && { replies: { ...now.replies, [sent.caseId]: '' } }),
    })),
  );
  useEffect(() => onFiled((sent) => forget(sent)), [onFiled]);
  return (
    <Layer open={open} label="Family payment help" onClose={props.onClose}>
      <Enquiry
        {...props}
        entry={entry}
        support={support}
        state={state}
        change={(next) => setState((now) => ({ ...now, ...next }))}
      />
    </Layer>
  );
}

type EnquiryProps = Omit<Props, 'visible'> & {
  support: RiderSupport;
  state: State;
  change: (next: Partial<State>) => void;
};

function Enquiry({ api, entry, support, state, change, ...on }: EnquiryProps) {
  const { page, question, caseId, replies } = state;
  const { action, pending, caps, ready } = support;
  const busy = action.busy || pending !== null;
  const go = (next: EnquiryPage) => {
    hideKeyboard();
    action.setError('');
    change({ page: next });
  };
  useBack(() => {
    if (action.busy) return true;
    if (page === 'form') return false;
    go(page === 'conversation' ? 'cases' : 'form');
    return true;
  });

  /** Leads to the case that came of a request. */
  const settle = (ask: () => Promise<{ id: string }>) =>
    void action.run(async () => {
      const { id } = await ask();
      change({ page: 'conversation', caseId: id });
    });
  const submit = () =>
    settle(() => support.create(entry.topic, null, entry.caseJobId, familyReviewBody(entry, question)));

  return (
    <ToneProvider value={tones.journey}>
      <KeyboardRoom>
        <View style={styles.page}>
          <TopBar centred title={titles[page]} disabled={action.busy} onBack={on.onClose} />
          {page === 'cases' ? (
            <SupportCases
              api={api}
              available={support.hasCases}
              onOpen={({ id }) => {
                change({ caseId: id });
                go('conversation');
              }}
            />
          ) : page === 'conversation' ? (
            <>
              <View style={styles.foot}>
                <Notice text="Use your payment record to confirm any changed fare or wallet return. A case status describes support progress." />
              </View>
              <SupportConversation
                key={caseId}
                api={api}
                id={caseId}
                support={support}
                draft={replies[caseId] ?? ''}
                onDraft={(text) => change({ replies: { ...replies, [caseId]: text } })}
              />
            </>
          ) : (
            <EnquiryForm
              key={page}
              entry={entry}
              question={question}
              reviewing={page === 'review'}
              busy={busy}
              unavailable={!ready && !caps.loading}
              refreshing={caps.loading}
              running={action.busy}
              onQuestion={(text) => change({ question: text })}
              onRefresh={() => void caps.refresh()}
              onCases={() => go('cases')}
              onGeneralHelp={on.onGeneralHelp}
            />
          )}
          <View style={styles.foot}>
            <SavedSupportRequest
              support={support}
              onCheck={() => settle(support.recover)}
              onRetry={() => settle(support.retry)}
            />
            {page === 'form' ? (
              <PickupButton
                primary
                title="Continue"
                disabled={busy || !fitsQuestion(entry, question)}
                onPress={() => go('review')}
              />
            ) : null}
            {page === 'review' ? (
              <PickupButton
                primary
                title={action.busy ? 'Submitting…' : 'Submit case'}
                disabled={busy || !ready || !fitsQuestion(entry, question)}
                final
                onPress={submit}
              />
            ) : null}
          </View>
        </View>
      </KeyboardRoom>
    </ToneProvider>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.white },
  foot: { gap: space.s, paddingHorizontal: space.l, paddingBottom: space.s },
});
