/*
 * Turns a table of riders into one browser test per row. A row gives a title, a function that
 * brings a person into the wanted state through lives, and the roads this person should find. The
 * test runs that function, signs the person in, opens the rider app and hands the roads to walk
 * together with the set of lacking features. State is built before the page opens, so the app
 * finds it at its first load.
 */
import { mergeTests } from '@playwright/test';
import { signIn } from './fixtures.ts';
import { type Lives, test as lived } from './lives.ts';
import {
  busyAtMenu,
  busyAtTabs,
  home,
  lacking,
  newAtMenu,
  newAtTabs,
  planning,
  settings,
  trip,
} from './riderRoads.ts';
import type { Person } from './rides.ts';
import { type Roads, test as walking } from './walk.ts';

/**
 * The tests below need lives from one fixture set and walk from the other in the same test
 * function; mergeTests gives them both.
 */
const test = mergeTests(lived, walking);

// Else the rider's home first asks for the position.
test.use({ permissions: ['geolocation'], geolocation: { latitude: -25.74, longitude: 28.21 } });

/**
 * The three people don't depend on each other and are made at once, but settle has finished before
 * the family is formed. The rider who is returned is the one passed first to family, so the walk
 * sees the owner's side, with texts such as 'Remove member'.
 */
async function settled(lives: Lives) {
  const [rider, driver, member] = await Promise.all([lives.rider(), lives.driver(), lives.rider()]);
  await lives.settle(rider, driver);
  await lives.family(rider, [member]);
  return rider;
}
/** A rider and a driver who get so far together. */
const driven =
  (go: (lives: Lives, ...both: Parameters<Lives['settle']>) => Promise<unknown>) => async (lives: Lives) => {
    const [rider, driver] = await Promise.all([lives.rider(), lives.driver()]);
    // For the row 'a rider on the way', go takes ride out of lives and this becomes ride(rider,
    // driver, 'running'). Its result is dropped; only the rider is handed on, since the driver
    // never signs in here.
    await go(lives, rider, driver);
    return rider;
  };

/** Who is looked after, and their roads. Each page is opened once, by somebody who has most to see there. */
const people: [who: string, live: (lives: Lives) => Promise<Person>, roads: Roads][] = [
  ['a rider who plans the first ride', (lives) => lives.rider(), planning],
  ['a new rider at the tabs', (lives) => lives.rider(), newAtTabs],
  ['a new rider at the menu', (lives) => lives.rider(), newAtMenu],
  ['a new rider in the settings', (lives) => lives.rider(), settings],
  ['a busy rider at the tabs', settled, busyAtTabs],
  ['a busy rider at the menu', settled, busyAtMenu],
  [
    'a rider on the way',
    driven(({ ride }, ...both) => ride(...both, 'running')),
    {
      Home: [
        'Your rides',
        {
          'Emergency / SOS': 'Call emergency services · 112',
          [`${trip} · Ride in progress`]: [
            'On your way',
            {
              Message: 'Trip chat',
              'Share trip': 'Share trip status',
              'Trip tools': [
                'End ride early',
                {
                  Details: 'Ride reference',
                  'Change destination': 'Current destination',
                  'Add stop': '0 of 3 stops used.',
                },
              ],
              'Trip tools > End ride early': 'End your ride early?',
            },
          ],
        },
      ],
    },
  ],
  [
    'a rider at the pickup',
    driven(({ ride }, ...both) => ride(...both, 'arrived')),
    {
      Home: [
        'Your rides',
        {
          [`${trip} · At the pickup point`]: [
            'Your driver has arrived',
            {
              Message: 'Message your driver',
              'View details': 'Ride details',
              'View details > Cancel ride': 'Cancel this request?',
            },
            true,
          ],
        },
      ],
    },
  ],
  [
    'a rider who looks for a driver',
    driven(({ ride }, ...both) => ride(...both, 'asked')),
    {
      Home: [
        'Your rides',
        {
          [`${trip} · Finding your driver`]: [
            'Searching for available drivers…',
            {
              'Cancel request': 'Cancel this request?',
              // Activity leads right to the details of a scheduled ride.
              'View request details > Cancel request': 'Cancel this request?',
            },
          ],
        },
      ],
    },
  ],
  [
    'a member of a family',
    async (lives) => {
      const [owner, member] = await Promise.all([lives.rider(), lives.rider()]);
      await lives.family(owner, [member]);
      // The member is returned, not the owner as in settled, because this row expects what others
      // in a family see: 'Leave family', and a payment choice that only the owner can manage.
      return member;
    },
    {
      'Open menu': [
        'Log out',
        {
          'Family profile': [
            'Mokoena family',
            {
              'View family member…': 'Leave family',
              'Family Payment Method': 'Only the family owner can manage this choice.',
              'Monitor Ride': 'No current Family rides',
              'Monitor Spending': 'Your recorded fares',
            },
          ],
        },
      ],
    },
  ],
  [
    'a rider with a parcel on its way',
    driven(({ parcel }, ...both) => parcel(...both, 'carried')),
    {
      Home: [
        home,
        {
          'Open your parcel': 'Delivery route',
          'Home panel. Tap to open Explore': [
            'Ways to use Vuro',
            { 'Try Send': ['Send or receive a parcel', {}, true] },
          ],
        },
      ],
    },
  ],
  [
    'a rider whose parcel comes back, since the car broke down',
    driven(({ parcel }, ...both) => parcel(...both, 'broken down')),
    { Home: [home, { 'Open your parcel': 'Breakdown return PIN' }] },
  ],
  [
    'a rider who owes for a parcel',
    driven(({ parcel }, ...both) => parcel(...both, 'unpaid')),
    {
      Home: ['Unpaid Courier balance', { 'View unpaid delivery…': 'Delivered · payment outstanding' }],
    },
  ],
  [
    'a rider whose identity is unknown',
    (lives) => lives.stranger(),
    { Home: [home, { 'Verify Identity': 'Upload ID or Passport' }] },
  ],
];

// The loop runs while tests are collected, so it only registers them. Playwright refuses two equal
// titles in a file, so the first entry of a row has to be unique.
for (const [who, live, roads] of people) {
  test(`every road of ${who} leads on, and back`, async ({ page, lives, walk }) => {
    // People are made inside the test, not in the table, so rows that share a function, such as
    // the four that call lives.rider(), still get a rider each.
    const rider = await live(lives);
    await signIn(page, 'rider', rider.session);
    await page.goto('/rider/');
    await walk(who, roads, lacking);
  });
}
