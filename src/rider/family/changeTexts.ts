/** What a saved change says in one of its states, and the button that leads on. `spoken` names the button alone. */
type Recovery = { title: string; text: string; button: string; spoken?: string };

export type ChangeTexts = {
  /** What was typed can't be sent. Left out where the page never lets it come to that. */
  invalid?: string;
  unsaved: string;
  /** Too many within a short time. */
  limited?: string;
  unconfirmed: string;
  unchecked: string;
  missing: string;
  uncleared: string;
  /** The outcome came later: it was looked up, or the phone could delete the saved change only then. */
  confirmed: string;
  /** It is done, but what it changed couldn't be read. */
  unread?: string;
  recovery: {
    /** The phone can't read whether a change is saved. */
    blocked: Recovery;
    done: Recovery;
    open: Recovery;
    retry: { button: string; spoken?: string };
  };
};

/** The words of each kind of change, from its first failure to its end. */
export const changeTexts = {
  membership: {
    invalid: 'Check the name and email before continuing.',
    unsaved:
      'Couldn’t save this request safely. No family change was sent. Check the saved request before trying again.',
    limited: 'Too many family changes. Wait before trying again; your saved request is kept.',
    unconfirmed: 'Your family change is not confirmed. Check its status before making another change.',
    unchecked:
      'Couldn’t check this family request. It is kept safely. Try Check status again when connected.',
    missing:
      'This request has not been confirmed. You can explicitly retry the saved request with the same reference.',
    uncleared: 'Your change is confirmed, but the saved request could not be cleared. Tap Finish.',
    confirmed: 'Your saved request is confirmed. Current family information is shown.',
    unread: 'Your change is confirmed. Refresh family information for the current status.',
    recovery: {
      blocked: {
        title: 'Check your saved request',
        text: 'Your saved request needs checking before another change.',
        button: 'Check saved request',
        spoken: 'Check saved Family request',
      },
      done: {
        title: 'Change confirmed',
        text: 'Finish to clear the saved request and refresh your family information.',
        button: 'Finish',
        spoken: 'Finish Family request',
      },
      open: {
        title: 'Change not confirmed yet',
        text: 'Your request is kept. Check its status before making another family change.',
        button: 'Check status',
        spoken: 'Check Family request status',
      },
      retry: { button: 'Retry saved request', spoken: 'Retry saved Family request' },
    },
  },
  sharing: {
    unsaved:
      'The request could not be saved safely. No sharing change was sent. Check the saved request before continuing.',
    unconfirmed: 'The sharing change is not confirmed. Check its status before making another change.',
    unchecked: 'The sharing request could not be checked. It is kept. Try Check status again when connected.',
    missing:
      'This request is not confirmed. You can explicitly retry the saved request with the same reference.',
    uncleared: 'The change is confirmed, but its saved request could not be cleared. Tap Finish.',
    confirmed: 'Your saved sharing request is confirmed. Current access has been checked.',
    recovery: {
      blocked: {
        title: 'Check your saved sharing request',
        text: 'The request is kept. Check its status before making another sharing change.',
        button: 'Check saved sharing request',
        spoken: 'Check saved Family sharing request',
      },
      done: {
        title: 'Sharing change confirmed',
        text: 'Finish to clear the saved request and check the current sharing status.',
        button: 'Finish',
        spoken: 'Finish Family sharing request',
      },
      open: {
        title: 'Sharing change not confirmed yet',
        text: 'The request is kept. Check its status before making another sharing change.',
        button: 'Check status',
        spoken: 'Check Family sharing request status',
      },
      retry: { button: 'Retry saved request', spoken: 'Retry saved Family sharing request' },
    },
  },
} satisfies Record<string, ChangeTexts>;
