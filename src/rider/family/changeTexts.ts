/** What a saved change says in one of its states, and the button that leads on. `spoken` names the button alone. */
type Recovery = { title: string; text: string; button: string; spoken?: string };

export type ChangeTexts = {
  /** It can't be sent as it is. Where none is given, the page never lets it come to that. */
  invalid?: string;
  unsaved: string;
  /** Too many within a short time. */
  limited?: string;
  unconfirmed: string;
  unchecked: string;
  missing: string;
  uncleared: string;
  /** A change that was looked up, or put away later. */
  confirmed: string;
  /** It is done, but what it changed couldn't be read. */
  unread?: string;
  recovery: {
    /** What is saved on the phone can't be told. */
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
} satisfies Record<string, ChangeTexts>;
