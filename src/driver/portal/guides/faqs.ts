import type { GuideEntry } from './guideEntry';

export const faqs: readonly GuideEntry[] = [
  {
    id: 'faq-requests',
    title: 'Why am I not getting trip requests?',
    kind: 'FAQ',
    category: 'Trips & Earnings',
    summary: 'What must be in place before a request reaches you',
    icon: 'car',
    content: [
      'Requests come only while you are online. Open the Home tab and slide the button at the foot of the map until it says that you are online. If it slides back, read the message above it: it tells you what is in the way, such as a vehicle that still waits for approval or rest time that isn’t over.',
      'Then look at what you have chosen. Under Driver preferences on the Home tab you decide which kinds of trips you take and with which vehicle, and a destination that you set there lets through only trips that bring you closer to it. The more you switch off, the fewer requests you get. Letting a request pass costs you nothing.',
      'Last, check the phone. Allow VURO to use your location all the time and to show notifications, keep the sound on, and make sure that you have data. Busy places help too: near shops, stations and airports, and in the early morning and late afternoon, more people ask for a ride.',
    ],
    words:
      'no rides no trips no jobs no work no customers offers quiet waiting online offline go online accept decline ping signal gps slow',
  },
  {
    id: 'faq-earnings',
    title: 'How are my earnings worked out?',
    kind: 'FAQ',
    category: 'Trips & Earnings',
    summary: 'From the fare that the rider pays to the amount that is yours',
    icon: 'wallet',
    content: [
      'Every trip starts from the fare that the rider agreed to. Waiting at the pickup or at a stop, added stops and tolls can raise it. From that total the booking fee goes to VURO and, on the Commission Plan, so does a service fee on the rest. What is left is yours. While a monthly membership is active, no trip commission is taken.',
      'To see the sums of one trip, open the Trips tab, choose the trip and look at its earnings breakdown. The Earnings tab adds up the day, the week or the dates that you choose. When a rider pays in cash you already hold the money, so it isn’t paid out to you a second time.',
      'If a fare looks wrong, first check whether the trip ended early or the route changed: then the final fare can still be under review. If it still looks wrong afterwards, open the Help tab, choose the trip and ask for a fare review. Only an amount that the Earnings tab shows as credited is final.',
    ],
    words:
      'money paid pay income salary profit price fare fees deduction percentage cut tip cash card wrong amount too little short review calculate calculated calculation',
  },
  {
    id: 'faq-documents',
    title: 'How do I replace a driver document?',
    kind: 'FAQ',
    category: 'Documents & Compliance',
    summary: 'Send a new permit, record check or photo without leaving the road',
    icon: 'document',
    content: [
      'Open the menu, then Driver Portal and My Documents. Every document stands there with its state and its expiry date. Choose the upload button under the one that you want to replace, pick a clear photo or a PDF, type the new expiry date if you are asked for it, and submit it for review. A new driver’s licence takes another way, which stands under it on the same page.',
      'Your approved document stays in force while we look at the new one, so you can go on driving. Nothing changes the moment you upload: the new document counts only once it is shown as approved. If it is sent back, you can read why beside it, and send another one.',
      'Photograph the whole page in good light, with all four corners in the picture and without glare. Check that your name, the numbers and the dates can be read. Papers of a car, such as its licence disc, are kept with the car itself: you find them under Vehicle/s in the menu.',
    ],
    words:
      'upload update renew renewal new licence license pdp prdp permit police clearance criminal record id photo picture scan rejected declined',
  },
  {
    id: 'faq-payout',
    title: 'How do I change the bank account I’m paid into?',
    kind: 'FAQ',
    category: 'Driver Account',
    summary: 'Update your payout details, and know when they take effect',
    icon: 'paymentCard',
    content: [
      'Open the menu, then Driver Portal and Account. On the card Payout Information, choose Edit. Enter the account holder, the bank, the account number and the six-digit branch code exactly as your bank writes them, and save. Leave the account number empty if only something else has changed.',
      'The new details are reviewed before money goes to them, and saving them never moves money by itself. Use an account in your own name, so that nobody stands between you and your money. If you have just changed banks, keep the old account open until a payout has arrived in the new one.',
      'To check which account is saved, choose Reveal account number on the same card. You are asked for your VURO password, and the number shows for half a minute only. Payouts that were made or are on their way stand in the Earnings tab, under Payouts.',
    ],
    words:
      'payout payouts paid pay money bank details banking account number branch code savings cheque deposit withdraw withdrawal cash out transfer eft when do i get paid not received missing late',
  },
  {
    id: 'faq-membership',
    title: 'How do I change or cancel my membership?',
    kind: 'FAQ',
    category: 'Membership & Payments',
    summary: 'Move between the Commission Plan and the monthly membership',
    icon: 'wallet',
    content: [
      'Open the menu and choose Membership & Payments. The page shows first how you pay now. Choose Explore Monthly Membership to compare both plans, pick the day on which the membership should start, and say whether it may renew by itself. Choosing a plan takes no money, and your plan changes only once a payment has been confirmed.',
      'To stop a membership, choose Manage Membership on the same page and then the button to cancel. It goes on until the last day that you have paid for, and the page names that day. After it you are back on the Commission Plan without doing anything. Until then you can change your mind and keep it.',
      'Cancelling doesn’t give back what was paid for the running month. If you only want to stop the automatic payments, switch off automatic billing instead: the membership then ends by itself when the month is over.',
    ],
    words:
      'subscription plan switch stop end quit unsubscribe downgrade upgrade commission monthly fee r500 refund auto renew renewal debit order',
  },
  {
    id: 'faq-expired',
    title: 'What happens when a document expires?',
    kind: 'FAQ',
    category: 'Documents & Compliance',
    summary: 'Why the date matters, and how to be back on the road quickly',
    icon: 'clock',
    content: [
      'From the day after its expiry date a document no longer counts. Depending on the document, you may not be able to go online until a valid one has been approved. A trip that is already running is never cut off: you can finish it.',
      'To put it right, open Driver Portal and My Documents, or Vehicle/s for the papers of a car, and send the new document. Reviews take a while, and an upload alone doesn’t let you drive again: wait until the document is shown as approved. The page Compliance & Onboarding shows everything that is still missing.',
      'It is easier not to let it come to that. Licences and permits take weeks to renew, so apply for a new one two or three months ahead, and keep the receipt. As soon as you have the new one, send it: the old one stays in force until the new one is approved or the old one’s date has passed.',
    ],
    words:
      'expired expiry out of date old licence license disc pdp prdp permit roadworthy blocked suspended cannot can’t go online locked renew',
  },
];
