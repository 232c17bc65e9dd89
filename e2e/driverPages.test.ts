import { mergeTests } from '@playwright/test';
import { questions } from '../service/onboarding/training.ts';
import { signIn } from './fixtures.ts';
import { type Lives, test as lived } from './lives.ts';
import { expect, type Person, person } from './rides.ts';
import { type Roads, test as walking } from './walk.ts';

type Begun = {
  /** Somebody whose application has come so far. */
  applicant: (to: 'begun' | 'sent') => Promise<Person>;
  /** What people at the company decide. */
  decide: (who: Person, subject: string, decision: 'approve' | 'reject', reason?: string) => Promise<void>;
  local: (path: string, data: object) => Promise<void>;
};

const test = mergeTests(lived, walking).extend<Begun>({
  local: ({ request }, use) =>
    use(async (path, data) => {
      const answer = await request.post(`/local/${path}`, { data });
      expect(answer.ok(), `${path}: ${await answer.text()}`).toBe(true);
    }),
  decide: ({ local }, use) =>
    use((who, subject, decision, reason) =>
      local('reviews', { email: who.email, subject, decision, reason }),
    ),
  applicant: ({ request, session, local }, use) =>
    use(async (to) => {
      const { user, ...saved } = await session('driver', 'applying');
      const driver = person(request, { user, session: saved });
      if (to === 'begun') return driver;
      await local(`drivers/${driver.id}/fill-in`, {});
      const learn = (step: string, data: object = {}) =>
        driver.call(`/v1/driver/onboarding/safety/${step}`, data);
      for (const card of [1, 2, 3, 4, 5]) await learn('briefing/card', { card });
      const { attempt } = await learn('assessment/start');
      for (const [at, { right }] of questions.entries())
        await learn('assessment/answer', { attempt_id: attempt.id, question: at + 1, answer: right });
      await driver.call('/v1/driver/onboarding/submit', {});
      return driver;
    }),
});

test.use({ permissions: ['geolocation'], geolocation: { latitude: -25.7479, longitude: 28.1881 } });

/** Nothing that the driver's app shows is promised for later. */
const lacking = new Set<string>();

const trip = 'Church Square · Pretoria Central to 12 Jorissen Street · Sunnyside';

type Made = Begun & { lives: Lives };
const fresh = ({ lives }: Made) => lives.driver();

/** A driver after a ride, with what rides bring: money, stars and messages. */
async function busy({ lives, local }: Made) {
  const [rider, driver] = await Promise.all([lives.rider(), lives.driver()]);
  const { email } = driver;
  const id = await lives.ride(rider, driver, 'over');
  await rider.call(`/v1/jobs/${id}/rating`, { score: 5, tags: ['Friendly driver', 'Clean car'] });
  await local('tips', { email });
  await local('payouts', { email });
  await local('memberships', { email });
  await driver.call('/v1/driver/next/help/requests', {
    request_id: crypto.randomUUID(),
    topic: 'EARNINGS_PAYOUTS',
    description: 'A trip is missing.',
  });
  await local('support', { email, text: 'Which one?', status: 'AWAITING_DRIVER_RESPONSE' });
  return driver;
}

/** Who is looked after, and where they go; each page once, as the person who has most to see on it. */
const people: [who: string, live: (made: Made) => Promise<Person>, roads: Roads, first?: string][] = [
  [
    'driver whose application has begun',
    ({ applicant }) => applicant('begun'),
    {
      'Identity Document / Passport': [
        'Choose your document type',
        { 'Document type: Identity Document': 'Passport', 'Add another page': 'Choose how you want' },
      ],
      'Driver’s Licence Card': 'Include your PrDP details.',
      'Background Check / Criminal Record': 'Upload your HURU or PostNet',
      'Vehicle Specifications': ['Tell us about your vehicle.', { 'Year Model': '2024' }],
      'Operating Licence or Receipt': 'Identify the document you are submitting.',
      'Vehicle Safety / Roadworthy': 'Choose your inspection document.',
      'Commercial E-Hailing Insurance': 'Upload your commercial e-hailing insurance document.',
    },
  ],
  [
    'driver on the way home',
    busy,
    {
      'Trips towards destination': [
        'Get trip requests heading your way.',
        {
          'Choose a pin on the map': 'Move the map until the blue pin marks the right place.',
          'Add Home': 'Save this place for quick destination selection.',
          'Automatic Home destination': 'Head towards Home automatically',
        },
      ],
      'Driver preferences': [
        'Choose how you receive trips.',
        {
          'Change vehicle': 'Select the vehicle you will drive.',
          'Auto Acceptance settings': 'Automatically accept trips',
        },
      ],
      'Open emergency actions': [
        'Choose how to get help',
        {
          'Alert Trusted Contacts': 'No trusted contacts added',
          'Contact Vuro Safety Support': 'Messages are delivered to Vuro’s support queue.',
        },
      ],
      'Open emergency actions > Alert Trusted Contacts > Add Trusted Contact': 'Your safety matters.',
      'Open Driver menu and settings': 'Driver account',
    },
  ],
  [
    'driver with figures',
    busy,
    {
      'View driver rating and passenger feedback': [
        'Based on 1 rated trip',
        {
          'About your rating': 'About Your Rating',
          'View vehicle feedback': 'Vehicle Feedback',
          'Get help with ratings': 'Messages',
        },
      ],
      'View scheduled rides': 'No upcoming scheduled rides',
      Offers: ['Discover partner offers', { 'View offer ›': 'Get voucher' }],
      Compliments: ['Compliments received', { 'Friendly driver': 'Friendly driver' }],
      'Referral Bonuses': 'Referral Bonuses',
      "Today's trip activity": 'Completed trips',
      'View online time since last qualifying rest': [
        'Driving allowance remaining',
        { 'View daily history': 'Time driven by day', 'How driving time works': 'How driving time works' },
      ],
    },
    'Expand or collapse dashboard',
  ],
  [
    'driver with money',
    busy,
    {
      Trips: [
        'Your past trips',
        {
          [`Open trip ${trip}`]: [
            'Your recorded trip earnings',
            { 'View earnings breakdown': 'Total trip earnings' },
          ],
        },
      ],
      Earnings: [
        'Today’s recorded earnings',
        {
          'View earnings breakdown': 'Totals are calculated from posted settlements',
          'Tip credited…': 'Verified posted credit',
        },
      ],
      'Earnings > Payouts > View payout history': 'Payout history',
      Inbox: [
        'Search inbox',
        {
          'Open message VURO Support has answered': 'Which one?',
          'Open message Your earnings were paid out': 'View payout details',
        },
      ],
    },
  ],
  [
    'driver with questions',
    busy,
    {
      Help: [
        'How Can We Help You?',
        {
          'Get Help': 'What Do You Need Help With?',
          'View My Cases': ['Track reported issues', { 'Reply to Support': 'Which one?' }],
        },
      ],
      'Help > Contact Support': 'Human agent availability is not currently confirmed.',
    },
  ],
  [
    'driver in the portal',
    fresh,
    {
      'Open driver profile': [
        'Review your account and requirements below.',
        {
          'Account. View Account': [
            'Manage Vehicles',
            {
              'Edit Personal Profile': 'changes to verified email',
              'Edit Payout Information': 'Bank changes are securely stored',
              "View driver's licence": "Driver's licence",
              'Manage Vehicles': 'Manage your vehicles and their approval status on Vuro.',
              'Change image': 'Your image will be submitted for review.',
            },
          ],
          'My Documents. View Documents': ['Refresh documents', { 'Upload New PrDP': 'No file selected' }],
          'Compliance & Onboarding. View Compliance': 'Possible account statuses',
          'Guides & FAQ. Browse Guides': [
            'Explore driver guides',
            { 'How are my earnings worked out?': 'Every trip starts from the fare' },
          ],
        },
      ],
    },
  ],
  [
    'member with a car',
    busy,
    {
      'Open Driver menu and settings > Membership & Payments': [
        'Membership information',
        {
          'Manage Membership': 'Your Membership Benefits',
          'Manage Payment Method': 'Your Payment Methods',
          'View Payment History': [
            'Payment History',
            { 'View Vuro Monthly Membership transaction': 'Reference' },
          ],
          'Choose how you pay': 'Choose how you pay Vuro',
        },
      ],
      'Open Driver menu and settings > Vehicle/s': [
        'Manage your vehicles',
        { '+ Add Vehicle': 'Step 1 · Vehicle details', 'Mercedes-Benz V-Class': 'Driver Assignment' },
      ],
      'Open Driver menu and settings > Personal Profile': 'Verification: APPROVED',
    },
  ],
  [
    'driver who plays it safe',
    fresh,
    {
      'Open Driver menu and settings > Safety': [
        'Your safety matters.',
        {
          'Manage Contacts': ['No Trusted Contacts Yet', { '+ Add Trusted Contact': 'Relationship to You' }],
          'Manage Safety PIN': 'Know the Difference',
          'Manage DezoRuvov': 'What Does DezoRuvov Look For?',
          'View Safety Tips': ['Browse Categories', { 'Read Driving at Night': 'Driving at Night' }],
          'Learn More': 'Your Safety Matters at Vuro',
        },
      ],
      'Open Driver menu and settings > Notifications': [
        'Refresh Notifications',
        {
          'Open notification Your account is approved': 'Opening this message marks it as read.',
          'Notification Settings': 'Enable background location',
        },
      ],
      'Open Driver menu and settings > Permissions': 'Permissions Allowed',
    },
  ],
  [
    'driver who changes settings',
    fresh,
    {
      'Open Driver menu and settings > Settings': [
        'Manage Your Vuro Experience',
        {
          'Communication Preferences': 'Choose which optional updates you receive',
          'Marketing Preferences': 'Choose how to receive special offers',
          'Tracking Preferences': 'Optional choices can be changed at any time.',
          'Change Password': 'Password Requirements',
          'Device Security': 'Your Account on This Phone',
          'Accessibility Commitment': 'Prepared 12 November 2026',
          'Terms and Conditions': 'These terms apply between you, as a driver, and Vuro',
          Acknowledgements: ['Open-source software', { 'Open-source licences': 'react' }],
          'Privacy Notice': 'Who is responsible',
        },
      ],
      'Open Driver menu and settings > About Vuro': [
        'Service Information',
        {
          'View Service Information': 'Driver services',
          'View Operator Information': 'Official operator records',
          'Delete Account': 'Please Review Before Continuing',
        },
      ],
      'Open Driver menu and settings > Log Out': 'You must finish an active ride before signing out.',
    },
  ],
  [
    'driver at the pickup',
    async ({ lives }) => {
      const [rider, driver] = await Promise.all([lives.rider(), lives.driver()]);
      await lives.ride(rider, driver, 'arrived');
      return driver;
    },
    {
      '': [
        'At your rider’s pickup',
        {
          'Message rider': 'Send a message to coordinate your pickup.',
          'Open ride details and options': 'Assigned vehicle registration',
          'Pickup checks': [
            'Ready to start?',
            { 'Message rider': 'Send a message to coordinate your pickup.' },
          ],
        },
      ],
    },
  ],
  [
    'driver on a ride',
    async ({ lives }) => {
      const [rider, driver] = await Promise.all([lives.rider(), lives.driver()]);
      await lives.ride(rider, driver, 'running');
      return driver;
    },
    {
      '': ['Trip in progress', { 'Trip options: end trip early': 'Manage this trip while safely stopped.' }],
    },
  ],
  [
    'driver who is asked for a ride',
    async ({ lives }) => {
      const [rider, driver] = await Promise.all([lives.rider(), lives.driver()]);
      await lives.ride(rider, driver, 'asked');
      return driver;
    },
    { '': 'New trip request' },
  ],
  [
    'driver with a parcel',
    async ({ lives }) => {
      const [rider, driver] = await Promise.all([lives.rider(), lives.driver()]);
      await lives.parcel(rider, driver, 'carried');
      return driver;
    },
    { '': 'A box of books' },
  ],
  [
    'driver whose car broke down under a parcel',
    async ({ lives }) => {
      const [rider, driver] = await Promise.all([lives.rider(), lives.driver()]);
      await lives.parcel(rider, driver, 'broken down');
      return driver;
    },
    { '': 'Verify parcel returned' },
  ],
  [
    'driver who has to rest',
    async ({ lives, local }) => {
      const driver = await lives.driver();
      await local('hurry', { email: driver.email, what: 'hours' });
      return driver;
    },
    { '': ['Rest time left', { 'Rest time left…': 'Vuro’s duty policy' }] },
  ],
  [
    'driver whose licence was sent back',
    async ({ lives, decide }) => {
      const driver = await lives.driver();
      await decide(driver, 'DRIVER_LICENCE', 'reject', 'Your licence has expired.');
      return driver;
    },
    {
      'Open driver profile': [
        'Action Required',
        {
          'My Documents. View Documents': 'Review feedback: Your licence has expired.',
          'Compliance & Onboarding. View Compliance': 'To do next',
        },
      ],
      'Open Driver menu and settings > Membership & Payments': [
        'Pay as you drive.',
        { 'Explore Monthly Membership': 'Choose how you pay Vuro' },
      ],
    },
  ],
];

for (const [who, live, roads, first] of people) {
  test(`every road of a ${who} leads on, and back`, async ({
    page,
    lives,
    walk,
    applicant,
    decide,
    local,
  }) => {
    const driver = await live({ lives, applicant, decide, local });
    await signIn(page, 'driver', driver.session);
    await page.goto('/driver/');
    if (first) await page.getByRole('button', { name: first }).click();
    await walk(`driver/${who}`, roads, lacking);
  });
}

test('whoever may not drive reads why, and what to do', async ({ page, applicant, decide, look }) => {
  const driver = await applicant('sent');
  await signIn(page, 'driver', driver.session);
  await page.goto('/driver/');
  const title = (name: string) => expect(page.getByRole('heading', { name, exact: true })).toBeVisible();
  const refresh = () => page.getByRole('button', { name: 'Refresh review status' }).click();
  await title('Application under review');
  await look(page, 'driver/application under review');
  await decide(driver, 'DRIVER_LICENCE', 'reject', 'The card is cut off.');
  await refresh();
  await title('Changes requested');
  await look(page, 'driver/changes requested');
  await decide(driver, 'application', 'approve');
  await decide(driver, 'account', 'reject');
  await refresh();
  await title('Account suspended');
  await expect(page.getByRole('button', { name: /^Write to / })).toBeVisible();
  await look(page, 'driver/account suspended');
  await decide(driver, 'account', 'approve');
  await refresh();
  await expect(page.getByRole('slider', { name: 'Driver availability' })).toBeVisible();
});
