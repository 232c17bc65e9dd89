/*
 * Holds, as plain data, what riders should find when they follow the app's buttons and tabs. A map
 * goes from the name of a control to the text expected behind it, or to a list of that text and
 * the further roads from there; ' > ' in a name joins several steps. The maps are split by the
 * state of the account, because the same control shows different texts to a new rider and a busy
 * one. The page tests pair a map with a fitting person and pass it to the walk, along with the
 * sentences in lacking.
 */
import type { Roads } from './walk.ts';

/** What riders are told they can't do yet. Whoever builds one of these takes its sentence away, here too. */
export const lacking = new Set([
  'Business profile selection is not available yet. Personal remains selected.',
  'Business signup is coming later',
  'Shared access is not available yet. No request can be sent.',
  'Access requests are not available yet.',
  'QR scanning for shared access is not available yet.',
  'This section is not connected yet.',
  'Document not available yet',
  'Billing, invoice details and secure document management are still being prepared.',
  'Live card payments and driver payouts are still being prepared.',
  'Monthly wallet activity is not available yet.',
  'Your balance, recent wallet activity and saved cards are connected. Top-ups, monthly summaries and automatic refills are not enabled yet.',
  'Wallet top-ups are not enabled yet. Your verified wallet credits still appear in your balance and history.',
  'Automatic wallet refills are not enabled yet. No automatic card charge will be created.',
  'Fare discounts are not available yet. Saved codes do not change your quote.',
  'Adding a code does not change a fare or request a ride. Fare discounts are not available yet.',
  'Reward qualification and crediting are not connected yet. Copying or sharing does not earn a reward.',
  'Family billing is not available yet. Saving a choice does not authorise charges.',
  'Family-funded bookings and final-fare settlement are not connected yet. Saving an approval moves no money.',
  'Live trip links and remote sharing controls are not connected yet.',
  // A chat ends where the ride begins.
  'Trip chat is not available yet. No message has been sent.',
]);

/** Stands on the home alone. */
export const home = 'Add home';
/**
 * Part of the accessible names of ride entries, here and in the page tests, so it has to match the
 * address of the rides made for them, down to the dot and its spaces. With it, a scheduled ride in
 * Activity is sought as 'View details, 12 Jorissen Street · Sunnyside, Scheduled', and a running
 * one on the home as '12 Jorissen Street · Sunnyside · Ride in progress'. A different address in
 * the ride data would leave these roads without a control to press.
 */
export const trip = '12 Jorissen Street · Sunnyside';

/** From the home until a ride could be ordered, and whatever else begins there. */
export const planning: Roads = {
  Home: [
    home,
    {
      'Set pickup using my location, or choose manually': 'Let’s find your pickup',
      'Set pickup using my location, or choose manually > Choose pickup manually':
        'Move the map until the blue pin marks the right place.',
      'Later: choose a pickup date and time': 'Choose pickup time',
      'Activity > Schedule a ride': 'Choose pickup time',
      'Home panel. Tap to open Explore': [
        'Ways to use Vuro',
        { 'Women only': 'Women rides', 'Try Send': ['Send or receive a parcel', {}, true] },
      ],
      'Where to? Choose or change a destination': [
        'Add stop',
        {
          'Choose Union Buildings': [
            'Choose a ride',
            {
              '2 passengers': 'Only cars with a seat for everybody are shown.',
              'Special rides': 'Bakkie Passenger',
              Preferences: 'Ride preferences',
              Cash: 'What is my wallet balance?',
              Confirm: 'Review your route',
            },
          ],
        },
      ],
      'Add home address': 'No saved places yet',
      'Open my profile': 'Personal profile',
      'Open my profile > ID verification and review status': 'Security Check',
      'Open menu > Messages': 'No messages yet.',
    },
  ],
};

/**
 * Needs a rider without rides or money: Activity must say 'No upcoming rides' and the wallet must
 * show R0.00, where busyAtTabs expects '1 upcoming ride' and R505.00 behind the same tabs. Some
 * expected texts are also in lacking, whole or as the beginning of a longer sentence: 'Business
 * signup is coming later' stands in both places, and 'Wallet top-ups are not enabled yet.' opens a
 * longer entry there. When such a feature arrives, both the road and the set have to change.
 */
export const newAtTabs: Roads = {
  Activity: ['No upcoming rides', { 'Filter activity': 'Order category', Past: 'No past trips yet' }],
  Wallet: [
    'R0.00',
    {
      'Add funds': 'Wallet top-ups are not enabled yet.',
      'Auto-refill': 'Automatic wallet refills are not enabled yet.',
      'Choose wallet month…': 'Choose month',
      'Manage saved cards': 'Select saved cards to remove.',
      Cash: 'Cash is a ride-payment option.',
      'Add debit/credit card': 'Save a card for rides',
      Personal: 'Your original rider profile',
      Business: 'Select an existing business profile',
      'Add business profile': 'Business signup is coming later',
      'Shared with you': [
        'Manage Business Rides for Others',
        {
          'Request access': [
            'Ask to manage business rides',
            { 'Scan QR code': 'Scan the business profile’s QR code' },
          ],
        },
      ],
    },
  ],
  Profile: [
    'Open portal →',
    {
      'Personal profile': 'Refresh profile',
      'Rider Portal': 'Account verification: APPROVED',
      'Saved places > Add saved place': 'Save a place',
      'Card payment tests': 'Sandbox checkout is not enabled for this account.',
      'Safety & trusted contacts > Add trusted contact': 'New trusted contact',
      'Notifications & permissions': 'Manage how VURO alerts you about rides on this phone.',
      'Help & support': [
        'For a trip problem, open the ride in Activity and keep its ride ID.',
        { 'Open Help centre': 'What can we help with?' },
      ],
      'About VURO': 'About Vuro Rider',
    },
  ],
};

/**
 * These pages hang below the menu, so the map starts with 'Open menu' and goes down through
 * Settings. Privacy Notice is listed twice, once below the tracking preferences and once directly
 * in Settings, since a page can be reached by two roads and each has its own way back. The four
 * roads that end in 'Document not available yet' rest on a sentence that is in lacking too; once a
 * document exists, its road needs a text from that document instead.
 */
export const settings: Roads = {
  'Open menu': [
    'Log out',
    {
      Settings: [
        'Communication & Marketing',
        {
          'Communication preferences': [
            'Promotions & Tips',
            { 'Manage marketing email': 'Email categories' },
          ],
          'Marketing preferences': 'Email categories',
          'Tracking preferences': ['Necessary tracking', { 'Privacy Notice': 'Document not available yet' }],
          'Change password': 'Use your current password',
          'Device security': 'Your account on this phone',
          'Accessibility Commitment': 'Document not available yet',
          'Terms and Conditions': 'Document not available yet',
          Acknowledgements: ['Built with open source', { 'Read expo licence': 'MIT' }],
          'Privacy Notice': 'Document not available yet',
        },
      ],
    },
  ],
};

/**
 * Fits a rider who has no codes, no ratings and no family. Once the rider belongs to a family,
 * 'Family profile' opens on the family's name, as busyAtMenu expects, and the roads to create one
 * or to see invitations no longer fit. Promotions occurs twice on one path: the outer name is the
 * entry in the menu, the inner one stands beside Offers on the page it opens. 'Help & support'
 * leads to 'What can we help with?' from here, but to a different first text from the Profile tab
 * in newAtTabs.
 */
export const newAtMenu: Roads = {
  'Open menu': [
    'Log out',
    {
      'Your rider rating…': 'No driver ratings yet',
      Promotions: [
        'No active codes yet',
        { Offers: 'R10 off a ride', Promotions: 'Share a ride, share the fare' },
      ],
      'Family profile': [
        'A space for your family',
        {
          'Create family profile': 'You’ll be the profile owner.',
          'Family invitations': 'No family invitations',
        },
      ],
      'Work profile': [
        'Your work profile',
        { 'View business profiles': 'Select an existing business profile' },
      ],
      'Earn with Vuro': 'Apply to earn with Vuro',
      'Referral Bonuses': 'Invite friends and track rewards',
      'Help & support': [
        'What can we help with?',
        {
          'Emergency and safety options': 'Get urgent help',
          Payment: 'Tell us what happened',
          Other: 'Booking question',
          'Contact a support agent': 'Contact our support team',
          'Browse help articles': 'Help with your journey',
        },
      ],
      'View profile': 'Open portal →',
    },
  ],
};

/** With rides, cards and contacts. */
export const busyAtTabs: Roads = {
  Home: home,
  Activity: [
    '1 upcoming ride',
    {
      [`View details, ${trip}, Scheduled`]: [
        'Scheduled pickup',
        { 'Change pickup time': 'Choose pickup time' },
        true,
      ],
      Past: [
        'Completed',
        {
          [`View details, ${trip}, Cancelled`]: 'Cancellation fee',
          [`View details, ${trip}, Completed`]: [
            'Total fare',
            {
              'View ride details': 'Ride reference',
              'View payment status': 'Refresh payment status',
              'Rate your ride': 'How was your ride?',
              'Get help with this trip': 'What can we help with?',
            },
          ],
        },
      ],
    },
  ],
  Wallet: ['R505.00', { 'Manage saved cards': 'Removing a card does not change past receipts.' }],
  Profile: ['Open portal →', { 'Safety & trusted contacts': 'Lerato Mokoena' }],
};

/** With codes, a family and a question to support. */
export const busyAtMenu: Roads = {
  'Open menu': [
    'Log out',
    {
      Promotions: ['VURO10', { 'View terms for VURO10…': 'Terms and eligibility' }],
      'Family profile': [
        'Mokoena family',
        {
          'View family member Thandi': 'Remove member',
          'Manage Payments': [
            'Saved family choice',
            {
              'Family spending rules': 'Rules saved for later review',
              'Wallet reservation approval': 'Your reserved funds',
              'Final fare permission': 'Only reserved funds',
            },
          ],
          'Family Payment Method': 'Other payment options',
          'Monitor Ride': 'No current rides shared with you',
          'Monitor Ride History': 'No Family trips this month',
          'Monitor Spending': 'Recorded final fares',
          'Review Family profile deletion': 'Keep family profile',
          'Invite a family member': 'Invite someone to Mokoena family',
        },
      ],
      'Referral Bonuses': ['Copy code', { 'Referral eligibility and reward terms': 'Reward terms' }],
      'Help & support': [
        'What can we help with?',
        {
          'Your cases': [
            'Open a case to see messages and updates.',
            { 'Open case …': 'My red bag is in the boot.' },
          ],
        },
      ],
    },
  ],
};
