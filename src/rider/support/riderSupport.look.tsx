import type { ReactNode } from 'react';
import type { Job, JobStatus } from '../../core/records/trip';
import { ToneProvider } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import type { Looks } from '../../ui/look/Stage';
import { FootedPage } from '../../ui/page/FootedPage';
import { TopBar } from '../../ui/page/TopBar';
import { CaseForm, CaseReview } from './CaseForm';
import { ContactAgent, HelpHome, HelpTrips } from './HelpHome';
import { HelpArticles, HelpChannel, HelpSafety } from './HelpPages';
import { SupportCasesView } from './SupportCasesView';
import { SupportConversationView } from './SupportConversationView';
import type { SupportCase, SupportMessage } from './supportModel';

const press = () => undefined;
const trip = (id: string, job_status: JobStatus, more: Partial<Job> = {}): Job => ({
  id,
  job_status,
  service_code: 'RIDE',
  vehicle_tier_code: 'COMFORT',
  pickup_address: 'Rose Street · Bo-Kaap, Cape Town',
  dropoff_address: 'O. R. Tambo International Airport · Kempton Park',
  final_total_cents: 41250,
  stops: [],
  ...more,
});
const trips = [
  trip('3', 'IN_PROGRESS', {
    service_code: 'SEND',
    courier_status: { return_required: true },
    dropoff_address: 'University of Pretoria · Hatfield',
    created_at: '2027-01-02T16:14:00Z',
  }),
  trip('1', 'COMPLETED', { created_at: '2027-01-01T08:10:00Z' }),
  trip('2', 'CANCELLED', { created_at: '2026-12-24T06:40:00Z' }),
];
const draft = {
  topic: 'OTHER',
  subtopic: 'BOOKING',
  text: 'My red bag is still in the boot. It has my keys in it.',
  trip: trips[1] ?? null,
};

const about = (more: Partial<SupportCase> = {}): SupportCase => ({
  id: 'c1',
  reference: '5B7F3487',
  owner_user_id: 'u1',
  status: 'AWAITING_RIDER',
  subject: 'Lost property',
  job_id: '5b7f3487-1b75-4b4b-9e64-cb9748e658d7',
  updated_at: '2027-01-01T08:10:00Z',
  ...more,
});
const said = (id: string, author_role: 'RIDER' | 'ADMIN', body: string, more = {}): SupportMessage => ({
  id,
  sequence: id,
  case_id: 'c1',
  author_role,
  kind: 'MESSAGE',
  body,
  created_at: '2027-01-01T08:10:00Z',
  ...more,
});
const messages = [
  said('1', 'RIDER', 'My red bag is still in the boot. It has my keys in it.'),
  said('2', 'ADMIN', 'The support team waits for your reply.', { kind: 'STATUS_UPDATE' }),
  said('3', 'ADMIN', 'Your driver has found it. Where shall we bring it?'),
];

const page = (title: string, content: ReactNode, footer?: ReactNode) => (
  <ToneProvider value={tones.journey}>
    <FootedPage top={<TopBar centred title={title} onBack={press} />} footer={footer}>
      {content}
    </FootedPage>
  </ToneProvider>
);
const conversation = (more: Partial<Parameters<typeof SupportConversationView>[0]> = {}) => (
  <ToneProvider value={tones.journey}>
    <SupportConversationView
      about={about()}
      messages={messages}
      hasEarlier={false}
      interrupted={false}
      error=""
      loadingEarlier={false}
      draft=""
      locked={false}
      sending={false}
      maySend
      onRetry={press}
      onEarlier={press}
      onDraft={press}
      onSend={press}
      {...more}
    />
  </ToneProvider>
);
const cases = (more: Partial<Parameters<typeof SupportCasesView>[0]> = {}) =>
  page(
    'Your cases',
    <SupportCasesView
      scope="OPEN"
      available
      cases={[about(), about({ id: 'c2', status: 'OPEN', subject: 'Fare review' })]}
      interrupted={false}
      error=""
      busy={false}
      hasMore
      onScope={press}
      onRetry={press}
      onOpen={press}
      onMore={press}
      {...more}
    />,
  );

export default {
  home: page(
    'Help centre',
    <HelpHome
      trips={trips}
      selected={trips[0] ?? null}
      onTrip={press}
      onSeeAll={press}
      onTopic={press}
      onPage={press}
    />,
    <ContactAgent onPress={press} />,
  ),
  trips: page('Recent trips', <HelpTrips trips={trips} selected={null} onTrip={press} />),
  form: page(
    'Other issue',
    <CaseForm
      {...draft}
      busy={false}
      onSubtopic={press}
      onText={press}
      onSafety={press}
      onAttach={press}
      onRemoveTrip={press}
    />,
  ),
  review: page('Review your case', <CaseReview {...draft} ready loading={false} onRefresh={press} />),
  channel: page(
    'Contact support',
    <HelpChannel available ready loading={false} onSubmit={press} onRefresh={press} onCases={press} />,
  ),
  safety: page('Emergency / SOS', <HelpSafety onSafety={press} onReport={press} />),
  articles: page('Help articles', <HelpArticles />),
  cases: cases(),
  'cases interrupted': cases({ cases: undefined, interrupted: true, hasMore: false }),
  conversation: conversation({ hasEarlier: true, draft: 'I am at home until six.' }),
  'conversation closed': conversation({ about: about({ status: 'CLOSED' }), interrupted: true }),
  'conversation opening': conversation({ about: undefined, messages: [] }),
} satisfies Looks;
