import type { GuideEntry } from './guideEntry';

export const guides: readonly GuideEntry[] = [
  {
    id: 'guide-start',
    title: 'Your first days as a driver',
    kind: 'Guide',
    category: 'Getting Started',
    summary: 'From the approval of your application to your first trip',
    icon: 'star',
    content: [
      'Once your application is approved, open the menu and look through the Driver Portal. Check that your name, phone number and bank account are right, and that Compliance & Onboarding shows nothing that still needs doing. Fix the phone where you can see it without taking your hands off the wheel, and plug it in.',
      'Go to the Home tab and slide to go online. A request shows where the rider waits, where the trip goes and what it pays, and stays open for a few seconds: accept it or let it pass. Then press On my way, drive to the pickup, and press I’ve arrived. Compare the name with the rider and type the PIN that the rider tells you before you set off.',
      'At the end of the trip, complete it in the app. If the rider pays in cash, take the amount that the app shows, and confirm it. The trip then stands under Trips, and what you earned under Earnings. Take it easy in the first days: two or three quiet trips in an area that you know teach you more than a busy night.',
    ],
    words:
      'begin beginner new start how does it work first trip how to drive accept a trip pin pickup onboarding training',
  },
  {
    id: 'guide-account',
    title: 'Keep your account in order',
    kind: 'Guide',
    category: 'Driver Account',
    summary: 'Your details, your photo and your bank account, all in one place',
    icon: 'user',
    content: [
      'The menu leads to Driver Portal, and from there to Account. Each card holds one part of your account: your profile, your driver’s licence, your vehicles, the company for your invoices, your bank account and your photo. Choose Edit on a card to change it, and save. If the connection drops, let the app check what was saved before you send it again.',
      'Some changes have to be looked at first. A new photo, new licence details and a new bank account are reviewed, and until then what was approved before stays in use. Your legal name stands on your identity document, so ask the support team to change it. A new e-mail address or phone number needs them too.',
      'Keep the account yours. Nobody else may drive with it, and no one from VURO ever asks for your password or for a code that was sent to you. If you think that somebody knows your password, change it at once: open the menu, then Settings and Change Password.',
    ],
    words:
      'profile name surname email e-mail phone number cellphone photo picture selfie password details update change sign in log in hacked stolen company invoice vat tax',
  },
  {
    id: 'guide-membership',
    title: 'How you pay for using VURO',
    kind: 'Guide',
    category: 'Membership & Payments',
    summary: 'Commission on each trip, or one fixed amount a month',
    icon: 'wallet',
    content: [
      'There are two ways. On the Commission Plan you pay nothing in advance, and a part of each completed trip goes to VURO. With the Vuro Monthly Membership you pay R500 a month and no trip commission while it is active. Other service fees, such as the booking fee, stay the same in both.',
      'The page Membership & Payments, in the menu, shows which of the two you are on, what comes next and everything that you have paid. For the membership you add a bank card. Adding it costs R5, which shows that the card is yours and works. Your card number is typed on the card provider’s own page, and VURO never sees it.',
      'Choosing a plan or a start date changes nothing yet. The membership begins when its payment has been confirmed, and the page then says that it is active. If a payment fails, nothing is lost: you stay on the Commission Plan, or go back to it once the paid month is over.',
    ],
    words:
      'fees cost price subscription r500 r5 commission plan bank card debit credit add a card verify verification payment failed declined receipt invoice',
  },
  {
    id: 'guide-trips',
    title: 'Read your trips and earnings',
    kind: 'Guide',
    category: 'Trips & Earnings',
    summary: 'Find a past trip, check what it paid, and see what became of a cancelled one',
    icon: 'trips',
    content: [
      'The Trips tab lists your trips, the latest first. Choose one to see its route, its times and how the rider paid, and open its earnings breakdown to see what came in and what was taken off. The Earnings tab adds up a day, a week or any dates that you choose, and its Payouts show what went to your bank.',
      'A cancelled trip stays in the list with the word Cancelled. If the rider cancelled late, or after you had arrived, a cancellation fee may be part of your earnings. If you have to cancel yourself, do it in the app and give the true reason, so that the rider quickly gets another driver.',
      'Right after a trip, an amount can still be on its way: card payments and reviewed fares take longer than cash. Wait until the trip shows its final fare before you compare. If something is still missing then, open the Help tab and choose that trip, so that the support team sees at once what you mean.',
    ],
    words:
      'history past ride rides list cancel cancelled canceled cancellation no-show rider did not come didn’t show up statement weekly report tax total breakdown',
  },
  {
    id: 'guide-vehicles',
    title: 'Add, change or remove a vehicle',
    kind: 'Guide',
    category: 'Vehicles',
    summary: 'Register another car, and keep its papers together',
    icon: 'car',
    content: [
      'Open the menu and choose Vehicle/s. You see every vehicle that is linked to you, and whether it is approved. To register another one, choose Add Vehicle and fill in its details as they stand on the registration certificate. You can save a draft and go on later.',
      'Then photograph the car and its papers, and submit it for approval. You can go on driving your approved vehicle meanwhile. The new one can be used for trips only once it is shown as approved, and so can one whose details you have changed. Choose which vehicle you drive under Driver preferences, on the Home tab, while you are offline.',
      'Before each shift, compare the number plate in the app with the one on the car: riders look for it, and may refuse to get into another car. If you have sold a vehicle or no longer drive it, remove it from the list. Adding it again later means a new approval.',
    ],
    words:
      'car cars bakkie taxi second another new sell sold switch swap number plate registration colour color seats approve approval papers licence disc license roadworthy insurance',
  },
  {
    id: 'guide-compliance',
    title: 'What we check, and when',
    kind: 'Guide',
    category: 'Documents & Compliance',
    summary: 'The checklist, its colours, and what to do about each of them',
    icon: 'shield',
    content: [
      'Compliance & Onboarding, in the Driver Portal, lists everything that is asked of you and your vehicle, and how much of it is done. Open a group to see what is in it. Approved needs nothing more from you. Pending Review means that we have it and are looking at it. Action Required means that it is your turn: read the line beside it and choose the entry to get to the right page.',
      'A full checklist doesn’t by itself allow you to drive. We look at everything together, and the top of the page tells you when you are approved for duty. Most documents also have a date on which they end. The page warns you weeks ahead about your professional driving permit; the other dates are yours to watch. A new document can be sent at any time.',
      'If a document comes back, it is nearly always for one of three reasons: the photo is blurred or cut off, the document has expired, or the name on it isn’t the one on your account. Mend that, and send it once more. If you don’t understand the reason, ask the support team in the Help tab before you send the same document again.',
    ],
    words:
      'checklist requirements status approved pending rejected review verification verify how long does it take documents needed required legal law expired expiry',
  },
  {
    id: 'guide-safety',
    title: 'Safety on every trip',
    kind: 'Guide',
    category: 'Safety',
    summary: 'What to check before, during and after a trip, and where help is',
    icon: 'shield',
    content: [
      'In danger, call 112 first. The red shield at the top of the screen opens the emergency page, which calls 112 for you and shows the other ways to get help. Some of them need people whom you trust, so add your contacts today: open the menu, then Safety.',
      'Before you start, ask the rider for the name of the booking instead of saying it yourself, and for the PIN. Nobody has to be driven who is aggressive, carries a weapon or wants to bring more people than the car has seats. Cancel the trip in the app, drive to a well-lit place with other people, and report it there.',
      'While you drive, the app can notice when a trip stops for long or leaves its route, and ask whether you are safe. Answer with your safety PIN when you have stopped. After an accident, help the injured, call 112, take photos of both cars and the place, and then tell the support team through the Help tab.',
    ],
    words:
      'emergency panic button sos police ambulance crash accident hijack hijacking robbery attack scared danger dangerous threatened drunk passenger check-in trusted contacts',
  },
  {
    id: 'guide-features',
    title: 'Find your way around the app',
    kind: 'Guide',
    category: 'App Features',
    summary: 'The five tabs, the menu, and what to try when something doesn’t work',
    icon: 'phoneDevice',
    content: [
      'Five tabs stand at the foot of the screen. Home has the map, the button to go online and your day at a glance. Trips lists what you have driven, Earnings what you have made, and Inbox holds messages from VURO. Help is where you ask a question or report a problem. The menu at the top left leads to everything else, such as your account, your vehicles and the settings.',
      'Two buttons on the map save you time. Trips towards destination lets through only requests that bring you closer to a place, such as your home at the end of the day. Under Driver preferences you choose your vehicle and the kinds of trips that you want, and can have the app accept trips for you.',
      'If the app doesn’t do what it should, check the connection first: open any web page. Then close the app and open it again. A trip that is running is kept, and comes back. Look for an update in your phone’s app store, and check under Permissions, in the menu, that location and notifications are allowed. If it still fails, write to us in the Help tab and say what you saw.',
    ],
    words:
      'how to use buttons tabs navigation map gps location notifications sound not working doesn’t work frozen freezes crash crashed slow bug error problem troubleshooting update settings permissions battery auto accept',
  },
];
