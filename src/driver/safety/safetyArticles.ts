import type { IconName } from '../../ui/Icon';

type Category =
  'before' | 'during' | 'passenger' | 'personal' | 'vehicle' | 'night' | 'emergency' | 'account';

export const categories: readonly { id: Category; label: string; icon: IconName }[] = [
  { id: 'before', label: 'Before Your Trip', icon: 'calendar' },
  { id: 'during', label: 'During Your Trip', icon: 'car' },
  { id: 'passenger', label: 'Passenger Safety', icon: 'users' },
  { id: 'personal', label: 'Personal Safety', icon: 'shield' },
  { id: 'vehicle', label: 'Vehicle Safety', icon: 'car' },
  { id: 'night', label: 'Night Driving', icon: 'clock' },
  { id: 'emergency', label: 'Emergency Preparedness', icon: 'alert' },
  { id: 'account', label: 'Account & App Security', icon: 'lock' },
];

export type SafetyArticle = {
  id: string;
  title: string;
  category: Category;
  /** Where it is found too. */
  extraCategories?: readonly Category[];
  icon: IconName;
  summary: string;
  introduction: string;
  tips: readonly { title: string; description: string }[];
};

export const articles: readonly SafetyArticle[] = [
  {
    id: 'accept',
    title: 'Before You Accept a Trip',
    category: 'before',
    icon: 'calendar',
    summary: 'A minute of preparation before you go online.',
    introduction: 'The safest trips begin before the first request comes in.',
    tips: [
      {
        title: 'Start rested',
        description: 'Go online only when you have slept enough and feel well.',
      },
      {
        title: 'Charge your phone',
        description: 'Keep it above half and have a charging cable in the car.',
      },
      {
        title: 'Read the whole request',
        description: 'Look at the pickup, the destination and the stops before you accept.',
      },
      {
        title: 'Let a trip pass if in doubt',
        description: 'You may decline a request that does not feel right to you.',
      },
      {
        title: 'Set up your safety features',
        description: 'Check your contacts and your Safety PINs while the car is parked.',
      },
    ],
  },
  {
    id: 'roadworthy',
    title: 'Keep Your Vehicle Roadworthy',
    category: 'vehicle',
    icon: 'car',
    summary: 'Quick checks that keep you and your riders out of trouble.',
    introduction: 'Most breakdowns announce themselves to a driver who looks.',
    tips: [
      {
        title: 'Check your tyres',
        description: 'Look at pressure and tread every week, and at the spare wheel too.',
      },
      {
        title: 'Test lights and indicators',
        description: 'Walk around the car once a day, or use the reflection in a window.',
      },
      {
        title: 'Listen to your brakes',
        description: 'Have grinding, pulling or a soft pedal looked at before the next trip.',
      },
      {
        title: 'Make every seat belt work',
        description: 'A belt that sticks or does not lock has to be repaired first.',
      },
      {
        title: 'Keep to the service dates',
        description: 'Note the next service and the expiry of your licence disc.',
      },
    ],
  },
  {
    id: 'alert',
    title: 'Stay Alert on the Road',
    category: 'during',
    icon: 'shield',
    summary: 'Keep your eyes on the road and your mind on the drive.',
    introduction: 'Tiredness and a ringing phone are the two distractions that drivers meet most.',
    tips: [
      {
        title: 'Keep your phone in its holder',
        description: 'Set the route before you pull away, and let the voice guide you.',
      },
      {
        title: 'Leave room in front',
        description: 'Keep at least two seconds to the next car, and four in the rain.',
      },
      {
        title: 'Take real breaks',
        description: 'Stop, get out and walk a little every two hours.',
      },
      {
        title: 'Notice when you get tired',
        description: 'Yawning, heavy eyes or a missed turn mean that it is time to go offline.',
      },
      {
        title: 'Watch the junctions',
        description: 'Look around at red lights, and keep space to drive off.',
      },
    ],
  },
  {
    id: 'night',
    title: 'Driving at Night',
    category: 'night',
    icon: 'clock',
    summary: 'See, be seen and choose where you stop.',
    introduction: 'After dark you see less, and so does everybody else.',
    tips: [
      {
        title: 'Clean your windows and lights',
        description: 'Dirt on glass turns every headlight into a glare.',
      },
      {
        title: 'Slow down',
        description: 'Drive so that you can stop within the stretch that your lights reach.',
      },
      {
        title: 'Wait where there is light',
        description: 'Choose busy, well-lit places between trips and at pickups.',
      },
      {
        title: 'Lock your doors',
        description: 'Keep doors locked and windows up while you wait.',
      },
      {
        title: 'Expect people on the road',
        description: 'Pedestrians in dark clothes and animals are seen late, most of all on rural roads.',
      },
    ],
  },
  {
    id: 'personal',
    title: 'Protect Your Personal Information',
    category: 'account',
    extraCategories: ['personal'],
    icon: 'lock',
    summary: 'Keep your account, your codes and your home address to yourself.',
    introduction: 'Whoever has your codes or your details can act in your name.',
    tips: [
      {
        title: 'Never share a code',
        description: 'Nobody at Vuro asks for your password, an e-mailed code or a Safety PIN.',
      },
      {
        title: 'Lock your phone',
        description: 'Use a screen lock that others cannot guess, and let it lock quickly.',
      },
      {
        title: 'Use a password of its own',
        description: 'A password that you use elsewhere can be lost elsewhere.',
      },
      {
        title: 'Keep private things private',
        description: 'Do not tell riders where you live or when you are at home.',
      },
      {
        title: 'Doubt unexpected messages',
        description: 'Open the app yourself instead of following a link that someone sent you.',
      },
    ],
  },
  {
    id: 'features',
    title: 'Know Your Safety Features',
    category: 'account',
    icon: 'shield',
    summary: 'What contacts, PINs and DezoRuvov do, and what they do not do.',
    introduction: 'Get to know these features before you need them.',
    tips: [
      {
        title: 'Keep two lists of contacts',
        description:
          'Trusted Contacts and Emergency Contacts are separate: adding someone to one list does not add them to the other.',
      },
      {
        title: 'Confirm with your normal PIN',
        description: 'Your normal Safety PIN resolves a safety check-in.',
      },
      {
        title: 'Remember your Duress PIN',
        description: 'Your separate Duress PIN discreetly requests the configured safety-support flow.',
      },
      {
        title: 'Understand DezoRuvov',
        description:
          'When it is on, it may raise a check-in during a trip; a possible signal is not a confirmed emergency.',
      },
      {
        title: 'Set everything up in peace',
        description: 'Saving contacts or PINs sends no alert to anyone.',
      },
    ],
  },
  {
    id: 'uncomfortable',
    title: 'What to Do During an Uncomfortable Trip',
    category: 'passenger',
    extraCategories: ['personal', 'during'],
    icon: 'users',
    summary: 'Stay calm, keep your distance and end the trip if you must.',
    introduction: 'You never have to put up with threats or harassment to finish a trip.',
    tips: [
      {
        title: 'Stay calm and polite',
        description: 'Speak quietly and do not let yourself be drawn into an argument.',
      },
      {
        title: 'Head for people and light',
        description: 'Drive towards a petrol station, a mall or a police station.',
      },
      {
        title: 'Stop where it is safe',
        description: 'Pull over in a busy place if you want to end the trip.',
      },
      {
        title: 'Let go of things',
        description: 'No phone, cash or car is worth a fight.',
      },
      {
        title: 'Ask for help early',
        description: 'Use the emergency actions in the app or call 112, and report the trip afterwards.',
      },
    ],
  },
  {
    id: 'breakdown',
    title: 'What to Do if Your Vehicle Breaks Down',
    category: 'emergency',
    icon: 'alert',
    summary: 'Get out of the traffic, make yourself seen and call for help.',
    introduction: 'A car that stands still in traffic is in more danger than one that drives.',
    tips: [
      {
        title: 'Leave the road',
        description: 'Roll onto the shoulder or into a side street if the car still moves.',
      },
      {
        title: 'Make yourself seen',
        description:
          'Switch on the hazard lights, and set up your triangle at least 45 metres behind the car.',
      },
      {
        title: 'Bring everyone to safety',
        description: 'Wait away from the traffic, behind a barrier where there is one.',
      },
      {
        title: 'Be careful with strangers',
        description: 'Stay in the locked car if the place feels unsafe, and call someone you know.',
      },
      {
        title: 'Tell your rider and Vuro',
        description: 'End the trip in the app so that the rider can find another car.',
      },
    ],
  },
];

export const faqs: readonly { id: string; question: string; answer: string }[] = [
  {
    id: 'what',
    question: 'What is DezoRuvov?',
    answer:
      'When it is on, DezoRuvov may send you a safety check-in if certain unusual patterns are detected during an active trip.',
  },
  {
    id: 'every',
    question: 'Does DezoRuvov monitor every trip?',
    answer: 'It covers your in-progress trips while it is on. It does not promise to detect every issue.',
  },
  {
    id: 'issue',
    question: 'What happens if Vuro detects a possible safety issue?',
    answer:
      'You may be asked to confirm that you are safe. Anything further follows the configured safety-support process.',
  },
  {
    id: 'pin',
    question: 'What is the difference between a normal Safety PIN and a Duress PIN?',
    answer:
      'The normal PIN resolves a check-in as safe. The separate Duress PIN discreetly requests the safety-support flow without confirming that you are safe.',
  },
  {
    id: 'trusted',
    question: 'Can I change my trusted contacts?',
    answer: 'Yes. Open Trusted Contacts to add, edit or remove people.',
  },
  {
    id: 'emergency',
    question: 'Can I manage emergency contacts separately?',
    answer: 'Yes. Emergency contacts and trusted contacts are independent lists.',
  },
  {
    id: 'incorrect',
    question: 'What happens if I enter an incorrect Safety PIN?',
    answer:
      'The check-in stays unresolved. An ordinary wrong PIN neither confirms your safety nor triggers the duress flow.',
  },
];

/** The articles of a category in which the words stand, as they were typed. */
export function filterSafetyArticles(
  list: readonly SafetyArticle[],
  query: string,
  category?: string | null,
): SafetyArticle[] {
  const wanted = query.trim().toLocaleLowerCase();
  return list.filter(({ title, summary, introduction, tips, ...article }) => {
    const under: readonly string[] = [article.category, ...(article.extraCategories ?? [])];
    const texts = [title, summary, introduction, ...tips.flatMap((tip) => [tip.title, tip.description])];
    return (!category || under.includes(category)) && texts.join(' ').toLocaleLowerCase().includes(wanted);
  });
}
