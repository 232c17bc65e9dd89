import { supportEmail } from '../../../core/support';
import type { LegalDocument } from '../../../ui/LegalText';

export const accessibility: LegalDocument = {
  intro:
    'Driving with Vuro should be open to everybody who can drive safely, whatever helps them to see, hear, read or move. This page says what the driver app does today to be usable by as many people as possible, where it still falls short, and how you can tell us about something that stands in your way.',
  sections: [
    [
      'Our commitment',
      'We plan, build and test every page of the driver app with people in mind who use a screen reader, large text, a switch or a single hand. When a new feature would leave somebody out, we change the feature before we release it, and we treat a barrier that is reported to us as a fault, not as a wish.',
    ],
    [
      'Screen readers and spoken content',
      'Buttons, fields and switches carry names that TalkBack and VoiceOver can read, and pages are built from headings that you can jump between. Changes that matter, such as a new trip request or a failed payment, are announced when they happen, so that you need not search the page for them.',
    ],
    [
      'Text, colour and contrast',
      'The app follows the text size that you have set on your phone, up to twice the usual size, and lets lines wrap instead of cutting them off. Text stands out clearly from its background, and nothing is told by colour alone: a symbol or a word always says the same.',
    ],
    [
      'Touch and movement',
      'Controls that you need on the road are large enough to be pressed without aiming. Every gesture has a button that does the same, such as the slider that takes you online. If you have asked your phone for less motion, pages change without sliding or fading.',
    ],
    [
      'While you drive',
      'A phone should never ask for your eyes in traffic. Trip requests are few words in large letters and come with a sound and a vibration, directions are handed to the navigation app that you know, and nothing that can wait for a stop is asked of you while the car is moving.',
    ],
    [
      'Known limits',
      'Maps are drawn as pictures, and a screen reader can read only the addresses and times beside them. Documents that you photograph have to be lined up by eye. Some pages of our partners, such as the page on which a card is entered, follow the rules of those partners and not ours.',
    ],
    [
      'Feedback and support',
      `If something in the app is hard or impossible for you to use, write to ${supportEmail} and tell us which page it was, which phone you have and what helps you. We answer in writing or by phone, as you prefer, and you can also reach the support team through the Help tab of the app.`,
    ],
  ],
};
