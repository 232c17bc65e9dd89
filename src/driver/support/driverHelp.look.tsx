/*
 * Fills the driver's help screens with sample data, so that each can be looked at without a
 * service behind it. `view` makes the complete props for a screen: it lays a look's own state over
 * that of a newly made help desk, and its other props over harmless defaults. The default export
 * names one finished element for each situation. Nothing changes after loading, since all handlers
 * do nothing.
 */
import type { Job } from '../../core/records/trip';
import type { Looks } from '../../ui/look/Stage';
import { createDriverHelp, type HelpState } from './driverHelp';
import { HelpCaseList, HelpCreated, HelpDetails } from './HelpCases';
import { HelpDashboard } from './HelpDashboard';
import { HelpContact, HelpSelect } from './HelpReport';
import type { HelpCase } from './helpCases';
import { helpCategories } from './helpCategories';
import type { HelpViewProps } from './helpView';

const press = () => undefined;
/**
 * Taken from the real desk, so the looks start from the state with which a driver does. A field
 * added to its first state arrives here by itself.
 */
const first = createDriverHelp({ request: async () => ({}) }, async () => undefined).get();
/**
 * Picked by position, first and fourth: reordering `helpCategories` changes what the looks show,
 * and no type error tells of it.
 */
const [fareReview, , , safetyConcern] = helpCategories;

const trip: Job = {
  id: '5b7f3487-1b75-4b4b-9e64-cb9748e658d7',
  job_status: 'COMPLETED',
  pickup_address: 'Church Square, Pretoria Central',
  dropoff_address: 'O. R. Tambo International Airport, Kempton Park',
  created_at: '2026-07-01T08:00:00Z',
  stops: [],
};
/**
 * The id given becomes the first character of a long one, so '1' and '2' make cases that differ
 * there alone. `more` comes last and wins over any default.
 */
const about = (id: string, more: Partial<HelpCase> = {}): HelpCase => ({
  id: `${id}b7f3487-1b75-4b4b-9e64-cb9748e658d7`,
  kind: 'HELP_CASE',
  topic: 'EARNINGS_PAYOUTS',
  status: 'OPEN',
  created_at: '2026-07-01T08:00:00Z',
  updated_at: '2026-07-02T09:30:00Z',
  ...more,
});
const waiting = about('1', { status: 'AWAITING_DRIVER_RESPONSE', job_id: trip.id });

/**
 * Both spreads are shallow. A look that passes `frame` or `cases` replaces the whole object, which
 * is why those below spell out all its fields even to change one.
 */
const view = (state: Partial<HelpState> = {}, more: Partial<HelpViewProps> = {}): HelpViewProps => ({
  state: { ...first, ...state },
  change: press,
  frame: { onBack: press, busy: false, error: '', notice: '' },
  trips: { jobs: [trip], loading: false, failed: false },
  cases: { open: [waiting, about('2')], closed: [], loading: false, error: '' },
  onSafety: press,
  onEarnings: press,
  onTrips: press,
  onOpenTrip: press,
  onGuides: press,
  onCases: press,
  onRefreshCases: press,
  onOpenCase: press,
  onPickImage: press,
  onSubmit: press,
  onReply: press,
  ...more,
});

const written = {
  category: fareReview ?? null,
  description: 'The fare is lower than agreed, though we drove the longer way.',
  tripId: trip.id,
};
/**
 * Built on `waiting`, so its case id is the key under which the 'details' look puts the reply
 * being written. The SYSTEM message has no `created_at`, which shows a message without a time.
 */
const open = {
  kind: 'HELP_CASE' as const,
  case: { ...waiting, description: 'Fare Review: The fare is lower than agreed.' },
  messages: [
    {
      id: '1',
      author_role: 'SAFETY_AGENT',
      body: 'Which way did you drive?',
      created_at: waiting.created_at,
    },
    { id: '2', author_role: 'SYSTEM', body: 'The support team waits for your reply.' },
    { id: '3', author_role: 'DRIVER', body: 'Along the N1.', created_at: waiting.created_at },
  ],
};

export default {
  dashboard: <HelpDashboard {...view()} />,
  searching: <HelpDashboard {...view({ search: 'unhappy' })} />,
  select: <HelpSelect {...view(written)} />,
  'select danger': <HelpSelect {...view({ category: safetyConcern ?? null })} />,
  contact: (
    <HelpContact {...view({ ...written, screenshot: { uri: '', base64: '', mimeType: 'image/jpeg' } })} />
  ),
  confirming: (
    <HelpContact
      {...view(
        { ...written, confirming: true },
        {
          frame: {
            onBack: press,
            busy: false,
            notice: '',
            error: 'Could not confirm the request. Check My Support Cases before attempting to send again.',
          },
        },
      )}
    />
  ),
  created: (
    <HelpCreated
      {...view(
        { created: { id: '1', kind: 'HELP_CASE', reference: '5B7F3487', status: 'OPEN' } },
        { frame: { onBack: press, busy: false, error: '', notice: 'Case submitted and saved.' } },
      )}
    />
  ),
  cases: <HelpCaseList {...view()} />,
  'no cases': <HelpCaseList {...view({}, { cases: { open: [], closed: [], loading: false, error: '' } })} />,
  details: <HelpDetails {...view({ open, replies: { [waiting.id]: 'We took the N1.' } })} />,
  'details closed': (
    <HelpDetails {...view({ open: { ...open, case: { ...open.case, status: 'CLOSED' } } })} />
  ),
} satisfies Looks;
