import { supportEmail } from '../../../core/support';
import type { LegalDocument } from '../../../ui/LegalText';

export const privacy: LegalDocument = {
  intro:
    'To bring riders and drivers together we have to know things about you: who you are, what you drive and, while you are on duty, where you are. This notice explains which personal information the driver app collects, what it is used for, who else sees it and how long it is kept, and which choices and rights you have.',
  sections: [
    [
      '1. Who is responsible',
      'Vuro decides why and how the personal information in your driver account is used, and is responsible for it under the Protection of Personal Information Act. This notice covers the driver app. The rider app and the web site have notices of their own.',
    ],
    [
      '2. Information that you give us',
      'You give us your name, contact details, date of birth, a photo of yourself, your licence, permit and other documents, the details of your vehicle, and the bank account for your payouts. What you write to riders or to support, and the contacts that you save for your safety, are kept as well.',
    ],
    [
      '3. Information from your trips',
      'For every trip we keep the places, the times, the route, the fare and how it was paid, and the ratings and compliments of your riders. We also count how long you have been driving, because the app has to remind you to rest.',
    ],
    [
      '4. Your location',
      'While you are online or on a trip, the app sends your position every few seconds, also when the screen is locked or another app is open, if you have allowed that. Offline it uses your position only on the pages that show it to you. You can change this at any time in the settings of your phone.',
    ],
    [
      '5. Your phone',
      'We record the type of your phone, its operating system and the version of the app, and give each installation a random key, so that your account can be linked to your phone. Fingerprints, faces and screen locks stay in your phone; the app only learns whether there is a lock.',
    ],
    [
      '6. What we use it for',
      'We use your information to check who may drive, to offer you trips, to guide you and your rider to each other, to pay you, to answer your questions, to keep people safe and to meet our duties by law. We do not sell it.',
    ],
    [
      '7. Safety features',
      'If you switch on DezoRuvov, the progress of a running trip is compared with what was expected, and you may be asked whether you are safe. Safety PINs are stored only in a form from which they cannot be read. An alert that you send carries your position and your trip to the safety team.',
    ],
    [
      '8. What riders see',
      'A rider whose trip you have accepted sees your first name, your photo, your rating, your vehicle with its number plate, and where you are until the trip is over. You and the rider can call and write to each other for the trip only.',
    ],
    [
      '9. Who else receives information',
      'Companies that work for us, such as those for payments, maps, messages and hosting, receive what they need for that and nothing more. We give information to the police, to courts or to other authorities where the law obliges us to, or where a life may be in danger.',
    ],
    [
      '10. Information outside South Africa',
      'Some of the companies that work for us keep data in other countries. We choose those that protect personal information at least as well as South African law demands, and bind them to that by contract.',
    ],
    [
      '11. How long we keep it',
      'We keep your information for as long as you have an account, and afterwards only what tax, transport or other laws oblige us to keep, or what is needed to settle an open dispute. After that it is deleted or made anonymous.',
    ],
    [
      '12. Your choices',
      'Under Settings you decide which optional messages reach you, and whether the app may measure how it is used. On the page Permissions you see what your phone allows the app to do. Messages about your trips, your money and your safety cannot be switched off.',
    ],
    [
      '13. Your rights',
      'You may ask which information we hold about you, have it corrected, object to its use or have it deleted as far as the law allows. You can ask for the deletion of your account on the page About Vuro. You may also complain to the Information Regulator of South Africa.',
    ],
    [
      '14. Questions and requests',
      `Write to ${supportEmail} with any question about your personal information, or to make use of your rights. We may ask you to show that the account is yours before we answer. When this notice changes in a way that matters to you, we tell you in the app.`,
    ],
  ],
};
