import { type ComponentProps, createElement, useState, useSyncExternalStore } from 'react';
import { allCases, casesOf, openCase } from '../../service/support/cases.ts';
import type { User } from '../../service/world.ts';
import { createDriverCases } from '../../src/driver/support/driverCases.ts';
import { createDriverHelp } from '../../src/driver/support/driverHelp.ts';
import { helpCategories } from '../../src/driver/support/helpCategories.ts';
import type { HelpPageView } from '../../src/rider/support/HelpPageView.tsx';
import { RiderTripHelp } from '../../src/rider/support/RiderTripHelp.tsx';
import type { SavedSupportRequest } from '../../src/rider/support/SavedSupportRequest.tsx';
import { SupportConversation } from '../../src/rider/support/SupportConversation.tsx';
import type { SupportConversationView } from '../../src/rider/support/SupportConversationView.tsx';
import { type RiderSupport, useRiderSupport } from '../../src/rider/support/useRiderSupport.ts';
import { type Behind, kindOf, pageOf, type Said } from '../kind.ts';
import type { Running } from '../phone.ts';

type Api = Pick<Running, 'api'>;
const none = () => undefined;

/** What somebody has written to support, each text by its mark, such as "Question 3.". */
const writtenBy = (person: User, mark: RegExp) =>
  allCases()
    .filter((each) => each.user_id === person.id)
    .flatMap(({ description, messages }) => [
      description,
      ...messages.filter(({ from }) => from === 'OWNER').map(({ body }) => body),
    ])
    .flatMap((text) => text?.match(mark)?.[0] ?? []);

const saidBy = ({ support }: { support: RiderSupport }): Said => {
  const { action, pending, restored } = support;
  if (action.busy || !restored) return 'busy';
  return pending ? 'open' : action.error ? 'refused' : 'quiet';
};

type Help = ComponentProps<typeof HelpPageView> &
  Partial<ComponentProps<typeof SavedSupportRequest>> & { onPress: () => void };
const question = kindOf<Help>({
  role: 'RIDER',
  saved: 'support',
  page: ({ api }) => createElement(RiderTripHelp, { api, visible: true, onClose: none }),
  wish: ({ support }, next) =>
    support.ready && !support.pending && !support.action.busy ? `Question ${next}.` : undefined,
  steps: (mark) => [
    ({ centre, go }) => {
      centre.change({ topic: 'FEEDBACK', drafts: { FEEDBACK: mark } });
      go('form');
    },
    ({ go }) => go('review'),
    ({ onPress }) => onPress(),
  ],
  said: saidBy,
  // A rider whom the page doesn't tell looks through their cases.
  shows: (_, person) => writtenBy(person, /Question \d+\./),
  // Only while something is left to be settled does the page offer either.
  goOn: ({ support, onCheck, onRetry }) => (support.retryAllowed ? onRetry : onCheck)?.(),
  kept: (person) => writtenBy(person, /Question \d+\./),
});

function Conversation({ api, id }: Api & { id: string }) {
  const support = useRiderSupport(api);
  const [draft, onDraft] = useState('');
  return createElement(
    'Page',
    { support },
    createElement(SupportConversation, { api, id, support, draft, onDraft }),
  );
}
const reply = kindOf<ComponentProps<typeof SupportConversationView> & { support: RiderSupport }>({
  role: 'RIDER',
  saved: 'support',
  prepare(person) {
    openCase(person, 'SUPPORT_CASE', { topic: 'FEEDBACK' }, 'Thank you');
  },
  page: ({ api }, person) =>
    createElement(Conversation, { api, id: casesOf(person, 'SUPPORT_CASE').at(-1)?.id ?? '' }),
  wish: ({ about, locked, maySend }, next) => (about && !locked && maySend ? `Reply ${next}.` : undefined),
  steps: (mark) => [({ onDraft }) => onDraft(mark), ({ onSend }) => onSend()],
  said: saidBy,
  shows: (_, person) => writtenBy(person, /Reply \d+\./),
  goOn({ support, onRetry }) {
    if (!support.pending) return onRetry();
    return support.action.run(support.retryAllowed ? support.retry : support.recover);
  },
  kept: (person) => writtenBy(person, /Reply \d+\./),
});

const helpPage = pageOf(({ api }: Api) => {
  const [help] = useState(() => createDriverHelp(api, async () => undefined));
  return { ...help, ...useSyncExternalStore(help.subscribe, help.get) };
});
type DriversHelp = Behind<typeof helpPage>;
const request = (at: number, word: string) =>
  kindOf<DriversHelp>({
    role: 'DRIVER',
    page: ({ api }) => helpPage({ api }),
    wish: ({ busy, confirming }, next) => (busy || confirming ? undefined : `${word} ${next}.`),
    steps: (mark) => [
      ({ change }) =>
        change({
          ...{ description: mark, followUp: 'Nothing', confirming: true, page: 'contact' },
          category: helpCategories[at] ?? null,
        }),
      ({ submit }) => submit(),
    ],
    said: ({ busy, page, error }) => (busy ? 'busy' : page === 'created' ? 'done' : error ? 'open' : 'quiet'),
    goOn: ({ confirming, submit }) => confirming && submit(),
    kept: (person) => writtenBy(person, new RegExp(`${word} \\d+\\.`)),
  });

const answer = kindOf<DriversHelp>({
  role: 'DRIVER',
  prepare(person) {
    openCase(person, 'HELP_CASE', { topic: 'GENERAL' }, 'It does not work');
  },
  page: ({ api }) => helpPage({ api }),
  wish: ({ busy, error }, next) => (busy || error ? undefined : `Answer ${next}.`),
  steps: (mark, person) => [
    ({ openCase: open }) => open(casesOf(person, 'HELP_CASE').at(-1)?.id ?? ''),
    ({ open, change }) => change({ replies: { [open?.case.id ?? '']: mark } }),
    ({ sendReply }) => sendReply(),
  ],
  said({ busy, error, open, replies }) {
    if (busy) return 'busy';
    return error ? 'open' : replies[open?.case.id ?? ''] === '' ? 'done' : 'quiet';
  },
  goOn: ({ sendReply }) => sendReply(),
  kept: (person) => writtenBy(person, /Answer \d+\./),
});

const deskPage = pageOf(({ api }: Api) => {
  const [desk] = useState(() => createDriverCases(api, { topic: 'DRIVER_RATINGS' }));
  return { ...desk, ...useSyncExternalStore(desk.subscribe, desk.get) };
});
const concern = kindOf<Behind<typeof deskPage>>({
  role: 'DRIVER',
  page: ({ api }) => deskPage({ api }),
  wish: ({ reading, sending, failed }, next) =>
    reading || sending || failed === 'send' ? undefined : `Concern ${next}.`,
  steps: (mark) => [({ startNew }) => startNew(), ({ write }) => write(mark), ({ send }) => send()],
  said: ({ sending, reading, failed, open }) =>
    sending || reading ? 'busy' : failed === 'send' ? 'open' : open ? 'done' : 'quiet',
  goOn: ({ send }) => send(),
  kept: (person) => writtenBy(person, /Concern \d+\./),
});

export const support = {
  'question to support': question,
  'reply to support': reply,
  'driver’s request for help': request(0, 'Report'),
  'driver’s safety request': request(
    helpCategories.findIndex(({ name }) => name === 'Safety Concern'),
    'Danger',
  ),
  'driver’s answer': answer,
  'driver’s concern': concern,
};
