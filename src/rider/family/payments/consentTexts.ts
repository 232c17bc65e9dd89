import type { ChangeTexts } from '../changeTexts';

/** The words of each consent that is on its way, from its first failure to its end. */
export const consentTexts = {
  fare: {
    unsaved:
      'Couldn’t save this fare permission safely. No change was sent. Check the saved request before continuing.',
    limited: 'Too many permission changes. Wait before trying again; your saved request is kept.',
    unconfirmed:
      'Your fare permission change is not confirmed. Check its status before making another change.',
    unchecked: 'Couldn’t check this fare permission. It is kept. Try Check status again when connected.',
    missing: 'This approval is not confirmed. An explicit retry keeps the same saved reference.',
    uncleared: 'Your fare-permission request is confirmed, but could not be cleared locally. Tap Finish.',
    confirmed: 'Saved request confirmed. Current fare permission is shown.',
    recovery: {
      blocked: {
        title: 'Check your saved permission',
        text: 'The saved request could not be read safely. Check it before making a new change.',
        button: 'Check saved permission',
      },
      done: {
        title: 'Permission request confirmed',
        text: 'Finish to clear the local request and refresh the current permission.',
        button: 'Finish',
      },
      open: {
        title: 'Permission request not confirmed',
        text: 'The saved request is kept. Check its status before making another change.',
        button: 'Check status',
      },
      retry: { button: 'Retry saved request' },
    },
  },
  reservations: {
    unsaved:
      'Couldn’t save this approval safely. No change was sent. Check the saved request before continuing.',
    limited: 'Too many approval changes. Wait before trying again; your saved request is kept.',
    unconfirmed: 'Your approval change is not confirmed. Check its status before making another change.',
    unchecked: 'Couldn’t check this approval. It is kept. Try Check status again when connected.',
    missing: 'This approval is not confirmed. An explicit retry keeps the same saved reference.',
    uncleared: 'Your approval request is confirmed, but could not be cleared locally. Tap Finish.',
    confirmed: 'Saved request confirmed. Current reservation approval is shown.',
    recovery: {
      blocked: {
        title: 'Check your saved approval',
        text: 'Your saved request is kept. Check its status before making another change.',
        button: 'Check saved request',
      },
      done: {
        title: 'Change confirmed',
        text: 'Finish to clear the saved request and refresh the current approval.',
        button: 'Finish',
      },
      open: {
        title: 'Change not confirmed yet',
        text: 'Your saved request is kept. Check its status before making another change.',
        button: 'Check status',
      },
      retry: { button: 'Retry saved approval' },
    },
  },
  rules: {
    unsaved:
      'Couldn’t save this request safely. No rules change was sent. Check the saved request before continuing.',
    limited: 'Too many rules changes. Wait before trying again; your saved request is kept.',
    unconfirmed: 'Your rules change is not confirmed. Check its status before making another change.',
    unchecked: 'Couldn’t check this rules request. It is kept. Try Check status again when connected.',
    missing: 'This change is not confirmed. Explicitly retry the saved request to keep the same reference.',
    uncleared: 'Your rules request is confirmed, but could not be cleared locally. Tap Finish.',
    confirmed: 'Saved request confirmed. Current rules for this Family are shown.',
    recovery: {
      blocked: {
        title: 'Check your saved request',
        text: 'Check the saved request before making another change.',
        button: 'Check saved rules request',
      },
      done: {
        title: 'Rules request confirmed',
        text: 'Finish to clear the saved request and refresh current rules.',
        button: 'Finish rules request',
      },
      open: {
        title: 'Rules change not confirmed',
        text: 'Your request is kept. Check its status before trying another change.',
        button: 'Check rules request status',
      },
      retry: { button: 'Retry saved rules request' },
    },
  },
  choice: {
    unsaved:
      'Couldn’t save this request safely. No payment-choice change was sent. Check the saved request before continuing.',
    limited: 'Too many changes. Wait before trying again; your saved request is kept.',
    unconfirmed:
      'Your payment-choice change is not confirmed. Check its status before making another change.',
    unchecked:
      'Couldn’t check your payment-choice request. It is kept safely. Try Check status again when connected.',
    missing: 'This change is not confirmed. Explicitly retry the saved request to keep the same reference.',
    uncleared: 'Your change is confirmed, but the saved request could not be cleared. Tap Finish.',
    confirmed: 'Your saved request is confirmed. Current payment-choice information is shown.',
    unread: 'Your change is confirmed. Refresh for current payment-choice information.',
    recovery: {
      blocked: {
        title: 'Check your saved change',
        text: 'Check the saved request before making another change.',
        button: 'Check saved request',
        spoken: 'Check saved payment-choice request',
      },
      done: {
        title: 'Change confirmed',
        text: 'Finish to clear the saved request and refresh current settings.',
        button: 'Finish',
        spoken: 'Finish payment-choice request',
      },
      open: {
        title: 'Change not confirmed yet',
        text: 'Your request is kept. Check its status before making another change.',
        button: 'Check status',
        spoken: 'Check payment-choice request status',
      },
      retry: { button: 'Retry saved request', spoken: 'Retry saved payment-choice request' },
    },
  },
} satisfies Record<string, ChangeTexts>;
