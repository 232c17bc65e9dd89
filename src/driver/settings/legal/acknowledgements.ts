import { supportEmail } from '../../../core/support';
import type { LegalDocument } from '../../../ui/LegalText';

export const acknowledgements: LegalDocument = {
  intro:
    'No app is the work of one company alone. The Vuro driver app stands on software, maps and services that other people have made, many of them in their free time and for everybody to use. This page thanks them, and says in plain words which parts of the app rest on whose work and under which kind of terms.',
  sections: [
    [
      'Open-source software',
      'Most of the building blocks of this app are open source: their authors have published them so that anyone may read, use and improve them. Each of them stays under its own licence, and nothing in the terms of Vuro takes away a right that such a licence gives you.',
    ],
    [
      'App toolkit',
      'The pages are built with React and React Native, and put on your phone with the help of Expo. These projects let one code base serve Android phones and iPhones alike, and are kept going by large communities of developers, whom we thank for their patience and their care.',
    ],
    [
      'Maps and places',
      'Maps, addresses and directions in the app come from Mapbox and from the contributors of OpenStreetMap, who record streets and places all over South Africa and correct them when they change. Where a map is shown, the names of its sources stand on the map itself.',
    ],
    [
      'Payments',
      'Card payments are handled by Paystack, a licensed payment provider. Your card details are entered on the pages of that provider and never reach our own systems. The names and marks of payment providers and of card schemes belong to their owners.',
    ],
    [
      'Icons and illustrations',
      'The icons, vehicles and other pictures in this app were drawn for Vuro and belong to it. They are meant to explain what a page is about: the vehicles are examples of a category, and not pictures of the car that you drive or have to drive.',
    ],
    [
      'Drivers and testers',
      'Many drivers have tried early versions of this app on real roads, in real rain and with real riders. They told us what was too small to press, too slow to load or simply wrong. Much of what works well today goes back to their remarks, and we are grateful for each of them.',
    ],
    [
      'Trademarks',
      'Android is a trademark of Google LLC, and iPhone is a trademark of Apple Inc. All other names of products and companies that appear in the app are used only to say what is meant. They belong to their owners, who neither make nor endorse this app.',
    ],
    [
      'Questions and requests',
      `The full list of open-source packages, each with its own licence, stands under “Open-source licences” below. If you miss a name here or there, write to ${supportEmail}, and we add it with the next version of the app.`,
    ],
  ],
};
