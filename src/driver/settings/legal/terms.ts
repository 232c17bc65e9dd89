import { supportEmail } from '../../../core/support';
import type { LegalDocument } from '../../../ui/LegalText';

export const terms: LegalDocument = {
  intro:
    'These terms apply between you, as a driver, and Vuro whenever you use the driver app. They explain in plain language what you may expect of us, what we and your riders expect of you, and what happens when something goes wrong. Please read them before you go online, and ask us about anything that is not clear to you.',
  sections: [
    [
      '1. About these terms',
      'By creating a driver account and going online you agree to these terms. They add to the law and never replace it: where the law of the Republic of South Africa gives you a right that cannot be given up, you keep that right whatever is written here.',
    ],
    [
      '2. Your driver account',
      'You need an account of your own, with your real name, a current phone number and an e-mail address that you can read. Keep your password and the codes that we send you to yourself. You may not lend your account to anyone, and you tell us at once if you think that somebody else has used it.',
    ],
    [
      '3. Who may drive',
      'You may accept trips once we have checked your driving licence, your professional driving permit and the other documents that the app asks for. Approvals end when a document expires. If you lose your licence, are banned from driving or become unfit to drive, you stop at once and let us know.',
    ],
    [
      '4. Your vehicle',
      'You drive only a vehicle that is registered in your account and approved for its category. It has to be roadworthy, licensed and insured for carrying passengers, and clean. A vehicle that was reported as broken down gets no new trips until it has been checked.',
    ],
    [
      '5. Trip requests',
      'You are free to accept a request or to let it pass. Once you have accepted, the rider relies on you: go to the pickup without a detour, check the name and the PIN, and cancel only for a good reason. The app counts your time at the wheel and takes you offline when you have to rest.',
    ],
    [
      '6. Conduct and safety',
      'You treat riders, other drivers and our staff with respect. Threats, harassment, discrimination, weapons, alcohol and drugs have no place on a trip. Follow the rules of the road, and use your phone only in a holder. In danger, call 112 first; the safety features of the app do not replace the emergency services.',
    ],
    [
      '7. Fares, fees and payouts',
      'The app shows what you earn with a trip before you accept it, and the final amount when the trip is over. Membership or commission is charged as the plan says that you have chosen. Payouts go to the bank account in your name, and we may hold back an amount for as long as it is disputed.',
    ],
    [
      '8. Cash trips',
      'On a cash trip you collect the amount that the app shows, give change where you can, and confirm in the app what you have received. If a rider does not pay, record it at once, so that we can follow it up. Cash that you have confirmed counts as paid to you.',
    ],
    [
      '9. Suspension and closure',
      'We may suspend your account when a document has expired, when riders are at risk or while we look into a serious complaint. We tell you the reason unless the law or the safety of others forbids it, and you can answer. You may ask for the deletion of your account at any time, on the page About Vuro.',
    ],
    [
      '10. Responsibility',
      'You are responsible for how you drive and for what you owe the tax office. We are responsible for running the platform with care, but cannot promise that it is always available or that there are always trips. Nothing in these terms limits a liability that the law does not allow to be limited.',
    ],
    [
      '11. Changes to these terms',
      'When we change something that matters to you, we tell you in the app before it applies, and give you time to read it. If you do not agree with a change, you can stop driving with Vuro. Trips that were accepted before a change are settled under the terms that applied then.',
    ],
    [
      '12. Support and disputes',
      `Most disagreements are solved by talking to each other. Open a case on the Help tab or write to ${supportEmail}, and say what happened and when. If we find no solution together, you may turn to the courts or to the public bodies that are responsible. The law of the Republic of South Africa applies.`,
    ],
  ],
};
