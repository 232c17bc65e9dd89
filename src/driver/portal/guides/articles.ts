import type { GuideEntry } from './guideEntry';

export const articles: readonly GuideEntry[] = [
  {
    id: 'article-earnings',
    title: 'Plan a day that pays',
    kind: 'Article',
    category: 'Trips & Earnings',
    summary: 'Good hours, short empty ways and enough rest',
    icon: 'chartBars',
    content: [
      'Start from what you need, not from the hours. Write down what fuel, tyres, services and the instalment cost you in a month, divide it by your driving days, and you know what a day has to bring before it earns you anything. The Earnings tab shows what your last weeks really brought.',
      'Drive when people travel: early in the morning, in the late afternoon, on Friday and Saturday evenings, and around events. Between trips, wait near where the next rider is likely to be instead of driving about, for every empty kilometre costs fuel. On the way home, set a destination in the app and take a paying trip in your direction.',
      'Tired drivers earn less and crash more. The app counts your time online and asks for a long rest once you reach the limit, so plan your best hours before it. Stop every two hours, drink water, and stretch your legs. A clean car and a friendly greeting cost nothing, and good ratings stay with you.',
    ],
    words:
      'more money earn more busy times peak hours petrol fuel tips best time rush hour target goal rest tired fatigue hours limit',
  },
  {
    id: 'article-compliant',
    title: 'Never off the road because of a paper',
    kind: 'Article',
    category: 'Documents & Compliance',
    summary: 'A few habits that keep every document valid',
    icon: 'document',
    content: [
      'Once a month, open Compliance & Onboarding in the Driver Portal. It takes a minute and shows what is missing, and whether your professional driving permit ends soon. Nobody reminds you of the other dates: put those of your licence, the licence disc and the roadworthy certificate into your phone’s calendar, three months early.',
      'Apply early. Appointments at the licensing office can take weeks, and so does the police check for a permit. Take your old document, your identity document, photos and the fee with you, and keep the receipt. Photograph the new document on the day you get it, and send it in My Documents.',
      'An upload isn’t an approval. Look again after a day or two: if the document was sent back, the reason stands beside it, and you still have time. Keep the paper itself in the car as well, for at a roadblock the officer wants to see the original and not the app.',
    ],
    words:
      'remind reminder calendar renew renewal licence license pdp prdp disc roadworthy traffic department roadblock fine expired expiry valid',
  },
  {
    id: 'article-safe',
    title: 'Get home safely, every night',
    kind: 'Article',
    category: 'Safety',
    summary: 'Small habits that make a long shift safer',
    icon: 'shield',
    content: [
      'Before you go online, walk once around the car. Look at the tyres, the lights and the windscreen, and fill up before dark, not in the middle of the night. Tell somebody at home when you mean to be back. Keep the doors locked while you wait, and leave enough room to the car in front to drive away.',
      'Trust your feeling. If a pickup is in a dark or empty place, stop under the nearest light and call the rider from the app. Don’t leave the app’s route for a stop that wasn’t booked: the rider can add it in the app, and then it is paid for and known. Keep cash out of sight, and never argue over a fare. Let it go, drive away, and report it afterwards.',
      'Leave the phone alone while the car moves. Whatever it is, it can wait until you have stopped. If your eyes burn, you yawn or you miss a turn, you are too tired: go offline, park somewhere safe and sleep. No trip is worth more than getting home.',
    ],
    words:
      'night dark tired sleepy sleep fatigue robbery crime cash tyres car check rain drive carefully speeding phone while driving',
  },
  {
    id: 'article-member',
    title: 'Is the monthly membership worth it for you?',
    kind: 'Article',
    category: 'Membership & Payments',
    summary: 'A short sum with your own numbers',
    icon: 'idCard',
    content: [
      'The membership costs R500 a month, and while it is active no trip commission is taken. So compare one number with R500: the service fees that you paid in the last month. You find them in the Earnings tab, when you choose the dates and open the breakdown. Were they clearly more than R500, the membership would have saved you the difference.',
      'Think of the month ahead, not only of the last one. If you mean to take leave, or your car has to go to the workshop, wait with the start: you choose the day yourself. Somebody who drives only at weekends is often better off with the Commission Plan, where a quiet month costs nothing.',
      'With automatic billing the next month is paid for by itself, and you can switch that off at any time. Without it the membership simply ends on its last day. Either way, look at Membership & Payments now and then: only what stands there as active or paid has been confirmed.',
    ],
    words:
      'subscription worth it save money compare commission plan cheaper better r500 should i join benefits',
  },
];
