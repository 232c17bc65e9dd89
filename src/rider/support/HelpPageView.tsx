import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { FootedScroll } from '../../ui/page/Foot';
import { CaseForm, CaseReview } from './CaseForm';
import { HelpHome, HelpTrips } from './HelpHome';
import { HelpArticles, HelpChannel, HelpSafety } from './HelpPages';
import type { HelpCentre, HelpPage } from './helpCentre';
import { SupportCases } from './SupportCases';
import { SupportConversation } from './SupportConversation';
import type { RiderSupport } from './useRiderSupport';

type Props = {
  api: ApiClient;
  centre: HelpCentre;
  state: ReturnType<HelpCentre['get']>;
  support: RiderSupport;
  trips: readonly Job[];
  go: (page: HelpPage) => void;
  onSafety?: () => void;
  onSeeAll?: () => void;
};

/** The page that is open, below the header. */
export function HelpPageView({
  api,
  centre,
  state,
  support,
  footer,
  ...props
}: Props & { footer: ReactNode }) {
  const { page, caseId, replies } = state;
  if (page === 'conversation')
    return (
      <>
        <SupportConversation
          key={caseId}
          api={api}
          id={caseId}
          support={support}
          draft={replies[caseId] ?? ''}
          onDraft={(text) => centre.change({ replies: { ...centre.get().replies, [caseId]: text } })}
        />
        {footer ? <View style={styles.belowReply}>{footer}</View> : null}
      </>
    );
  return (
    <FootedScroll
      key={page}
      testID="help-scroll"
      keyboardDismissMode="on-drag"
      contentContainerStyle={styles.content}
      footer={footer}
    >
      {page === 'cases' ? (
        <SupportCases
          api={api}
          available={support.hasCases}
          onOpen={({ id }) => {
            centre.change({ caseId: id });
            props.go('conversation');
          }}
        />
      ) : (
        <Content {...{ centre, state, support }} {...props} />
      )}
      {state.notice ? <Txt live>{state.notice}</Txt> : null}
    </FootedScroll>
  );
}

const styles = StyleSheet.create({
  content: { gap: space.l, padding: space.l },
  belowReply: { gap: space.s, paddingHorizontal: space.l, paddingBottom: space.m },
});

function Content({ centre, state, support, trips, go, onSafety, onSeeAll }: Omit<Props, 'api'>) {
  const { page, topic, subtopic, trip } = state;
  const { caps, ready, action } = support;
  const choose = (code: string) => {
    centre.change({ topic: code });
    go('form');
  };
  const refresh = () => void caps.refresh();
  const isAsked = ({ id }: Job) => id === state.asked?.id;
  const draft = { topic, subtopic, trip, text: state.drafts[topic] ?? '' };
  switch (page) {
    case 'form':
      return (
        <CaseForm
          {...draft}
          busy={action.busy}
          onSubtopic={(code) => centre.change({ subtopic: code })}
          onText={(text) => centre.change({ drafts: { ...centre.get().drafts, [topic]: text } })}
          onSafety={() => go('safety')}
          onAttach={() =>
            centre.change({
              notice: 'Screenshots are not supported yet. Describe what you saw in the message.',
            })
          }
          onRemoveTrip={() => centre.change({ trip: null })}
        />
      );
    case 'review':
      return (
        <CaseReview {...draft} ready={ready || action.busy} loading={caps.loading} onRefresh={refresh} />
      );
    case 'channel':
      return (
        <HelpChannel
          available={caps.data?.cases_available === true}
          ready={ready}
          loading={caps.loading}
          onSubmit={() => choose('OTHER')}
          onRefresh={refresh}
          onCases={() => go('cases')}
        />
      );
    case 'safety':
      return <HelpSafety onSafety={onSafety} onReport={() => choose('SAFETY_CONCERN')} />;
    case 'articles':
      return <HelpArticles />;
    case 'trips':
      return (
        <HelpTrips
          trips={trips}
          selected={trip}
          onTrip={(job) => {
            centre.change({ trip: job, asked: job });
            go('home');
          }}
        />
      );
    default:
      return (
        <HelpHome
          trips={[...trips].sort((a, b) => Number(isAsked(b)) - Number(isAsked(a)))}
          selected={trip}
          onTrip={(job) => centre.change({ trip: job, notice: 'Trip selected for your next support case.' })}
          onSeeAll={onSeeAll ?? (() => go('trips'))}
          onTopic={choose}
          onPage={go}
        />
      );
  }
}
