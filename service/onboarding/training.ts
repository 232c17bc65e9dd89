// What every driver reads before the first ride, and is asked about afterwards.

export const cards = [
  {
    card: 1,
    title: 'You come first',
    body: 'No ride is worth your safety. You may decline, stop or end a trip whenever something feels wrong, and nobody will hold it against you.',
    highlight: 'When in doubt, stay out.”',
    supporting:
      'The shield in the app calls for help and sends your position along. Use it early: a false alarm costs nothing.',
    reporting: ['Danger to life: call 112', 'Everything else: Help in the app, at any hour'],
    closing: 'Driving tired is as dangerous as driving drunk. After twelve hours the app asks you to rest.',
  },
  {
    card: 2,
    title: 'The right rider at the right place',
    body: 'Stop where it is lit and where you can drive on. Keep the doors locked until you know who stands beside the car.',
    highlight: 'Ask for the name, then for the PIN.”',
    supporting:
      'A trip starts only with the PIN that the rider reads to you. Whoever can’t give it doesn’t get in, whatever the story.',
    reporting: ['Wrong person, or more people than seats: cancel and report it'],
  },
  {
    card: 3,
    title: 'A car that you would put your family in',
    body: 'Look at tyres, lights and brakes before each day on the road. Everybody wears a seat belt, in the back as well, before the car moves.',
    supporting: 'Hands off the phone while you drive. Set the way before you start, and stop to change it.',
    reporting: ['After any accident: stop, help, and report it in the app before you drive on'],
  },
  {
    card: 4,
    title: 'What riders leave behind',
    body: 'Look at the back seat before the rider walks away. What you find later belongs to the rider: report it the same day.',
    highlight: 'A rider’s address and number are for this trip only.”',
    closing: 'Never write to riders after a trip, and never take a photo of them.',
  },
  {
    card: 5,
    title: 'Cash without a quarrel',
    body: 'The app shows what the rider pays. Ask for that amount, no more, and count it before the rider leaves.',
    supporting:
      'Keep only a little change with you, out of sight, and bank the rest. If somebody wants your money by force, give it to them.',
    reporting: ['A rider who doesn’t pay: don’t follow them, report it in the app'],
  },
];

/**
 * The only answers that a driver can give: `answer` checks the input against this list and refuses
 * anything else before it compares it with the right one. A letter added here must get a text in
 * every question, because Question demands one for each.
 */
export const letters = ['A', 'B', 'C'] as const;
export type Letter = (typeof letters)[number];
/**
 * `card` is the number of the card that explains the answer, counted from 1 as in `cards`. After a
 * wrong answer it is sent to the driver as the card to read again, so it must name an existing
 * one. `right` stays on the server: `asked` picks out only the text and the choices.
 */
type Question = { card: number; text: string; answers: Record<Letter, string>; right: Letter };

/**
 * Asked in this order, and an attempt remembers only its position, so moving a question changes
 * what a running attempt asks next. Positions count from 0 and the numbers sent to the app from 1:
 * at position 5 the app must answer question 6, and as 5 + 1 is not below the length of 6, a right
 * answer there passes the assessment. A wrong one there, before the driver has passed, ends the
 * attempt and sends the driver to card 1 for 45 seconds; the next attempt begins at question 1.
 * The message on passing spells out the six, so it has to change with the number of questions.
 */
export const questions: Question[] = [
  {
    card: 1,
    text: 'On the way, a passenger threatens you. What do you do?',
    answers: {
      A: 'Drive on, so that the trip still counts',
      B: 'Stop where people are, get to safety and use the shield',
      C: 'Argue until the passenger calms down',
    },
    right: 'B',
  },
  {
    card: 2,
    text: 'Somebody gets in and says that the phone with the PIN is flat. What now?',
    answers: {
      A: 'You don’t start the trip without the PIN',
      B: 'You start, and ask for the PIN at the end',
      C: 'You try a few numbers yourself',
    },
    right: 'A',
  },
  {
    card: 3,
    text: 'Four friends want to share the three seats in the back. What do you say?',
    answers: {
      A: 'It is fine for a short way',
      B: 'It is fine if they pay more',
      C: 'Nobody rides without a seat and a belt of their own',
    },
    right: 'C',
  },
  {
    card: 4,
    text: 'In the evening you find a wallet on the back seat. What do you do with it?',
    answers: {
      A: 'Report it in the app on the same day',
      B: 'Keep it until somebody asks',
      C: 'Look up where the rider lives and go there',
    },
    right: 'A',
  },
  {
    card: 5,
    text: 'A rider gets out without paying the cash fare. What do you do?',
    answers: {
      A: 'Follow the rider to the door',
      B: 'Let the rider go and report it in the app',
      C: 'Keep a bag of the rider’s until the fare is paid',
    },
    right: 'B',
  },
  {
    card: 1,
    text: 'You have driven since the early morning and your eyes keep closing. What helps?',
    answers: {
      A: 'Loud music and an open window',
      B: 'One more trip, and then a coffee',
      C: 'Going offline and sleeping',
    },
    right: 'C',
  },
];
