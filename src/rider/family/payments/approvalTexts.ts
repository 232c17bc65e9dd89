import type { ReadingTexts } from '../FamilyFrame';
import type { ApprovalState } from './approvals';
import type { ShortfallPolicy } from './intents';

export type ApprovalPage = 'summary' | 'review' | 'revoke' | 'terms';

type Texts = ReadingTexts & {
  changed: string;
  elsewhere: string;
  intro: string;
  blocked: string;
  member: string;
  title: string;
  states: Readonly<Record<ApprovalState, { label: string; text: string }>>;
  paused: string;
  inactive: string;
  /** What has to be agreed to first, and the way there. */
  missing: string;
  ground: string;
  closing: string;
  buttons: { review: string; stop: string; terms: string; refresh: string; back: string };
  review: {
    title: string;
    text: string;
    wallet: readonly string[];
    /** Stands after the line that says who pays when a ride costs more. */
    plan: string;
    gone: string;
    note: string;
    agree: string;
    spoken: string;
    button: string;
  };
  revoke: { title: string; text: string; note: string; keep: string };
  terms: { title: string; heading: string; paragraphs: readonly string[] };
};

export const payers: Readonly<Record<ShortfallPolicy, string>> = {
  OWNER_FULL: 'Family owner covers increases',
  TRAVELLER_OVERAGE: 'Traveller covers increases',
};

export const approvalTexts = {
  reservations: {
    loading: 'Checking wallet reservation approval…',
    error: {
      title: 'Couldn’t refresh your approval',
      text: 'Your information hasn’t been confirmed. Try again when connected.',
    },
    unavailable: {
      title: 'Wallet reservation approval is unavailable',
      text: 'Return to Family payments or try refreshing later.',
      button: 'Refresh approval',
    },
    changed: 'Your Family, rules or approval changed. Review the current information again.',
    elsewhere: 'A saved approval for another Family must be checked first.',
    intro: 'Choose whether your wallet may reserve the reviewed booking amount for your selected travellers.',
    blocked: 'Finish the pending Family change before making a new approval.',
    member:
      'The Family owner manages reservation approval. Their wallet, balance and selected travellers are private. Your ride is not funded by this screen.',
    title: 'Reservation approval',
    states: {
      NOT_APPROVED: {
        label: 'Not approved',
        text: 'Saving a wallet choice or spending rules alone grants no reservation permission.',
      },
      APPROVED: {
        label: 'Approval saved',
        text: 'Your separate reservation permission is saved. It does not enable funded bookings or settle fares.',
      },
      REVOKED: {
        label: 'New reservations stopped',
        text: 'No new reservation can use this approval. Any existing reservation keeps its original responsibility.',
      },
      REVIEW_REQUIRED: {
        label: 'Review required',
        text: 'Your Family, rules or wallet changed. A fresh review is required before any new reservation.',
      },
      OWNER_MANAGED: {
        label: 'Managed by the owner',
        text: 'Saving a wallet choice or spending rules alone grants no reservation permission.',
      },
    },
    paused:
      'New approvals are paused. Reading the current status and stopping a saved approval remain available.',
    inactive: 'This Family is no longer active. You can still stop your saved approval.',
    missing: 'Save current spending rules and an eligible wallet choice before reviewing this approval.',
    ground: 'Family spending rules',
    closing:
      'Family-funded bookings and final-fare settlement are not connected yet. Saving an approval moves no money.',
    buttons: {
      review: 'Review reservation approval',
      stop: 'Stop new reservations',
      terms: 'Read reservation terms',
      refresh: 'Refresh approval',
      back: 'Back to approval',
    },
    review: {
      title: 'Approve wallet reservations',
      text: 'A separate permission for the travellers in your current saved rules.',
      wallet: [
        'Only the amount reviewed for a new booking may be reserved. Reserving reduces the balance available for other spending.',
      ],
      plan: 'This plan has not been activated for billing.',
      gone: 'Your saved rules changed. Return to refresh them before approving.',
      note: 'Saving this approval does not charge a fare, add funds or authorise debt. A traveller must separately review and confirm each future funded booking. Family billing remains unavailable.',
      agree:
        'I approve reserving the reviewed booking amount from my wallet for these travellers. This does not authorise a final fare, top-up or debt.',
      spoken: 'Approve wallet reservations for these travellers',
      button: 'Approve reservations',
    },
    revoke: {
      title: 'Stop new reservations?',
      text: 'Your saved approval will no longer permit new reservations. Existing reservations and rides keep their original record and are not silently cancelled.',
      note: 'This does not refund a fare or return an unresolved reservation. Funds return only after a supported, confirmed outcome.',
      keep: 'Keep approval',
    },
    terms: {
      title: 'What you are approving',
      heading: 'A reservation, before settlement',
      paragraphs: [
        'This separate approval covers reserving the reviewed amount from your existing rider wallet for selected travellers. It does not authorise final-fare charges, top-ups, card payments or debt.',
        'The traveller must confirm each booking. New or rejoining members are never added automatically. Changing the Family, saved wallet or rules requires a fresh approval.',
        'You can stop new reservations. Existing reservations retain their original payer and traveller record until a supported outcome is confirmed. A lost connection must be checked before retrying.',
        'Family-funded booking and settlement are not available in this version. Saving approval itself moves no money. No payment-provider approval is implied.',
      ],
    },
  },

  fare: {
    loading: 'Loading Family fare permission…',
    error: { text: 'Fare permission couldn’t be confirmed. Try again when connected.' },
    unavailable: {
      title: 'Fare permission is unavailable',
      text: 'Return to Family payments or try refreshing later.',
      button: 'Refresh permission',
    },
    changed: 'Your Family, rules or permission changed. Review the current information again.',
    elsewhere: 'A saved permission request for another Family must be checked first.',
    intro: 'Choose whether reserved Family funds may pay a confirmed ride charge.',
    blocked: 'Finish the pending Family change before approving a new permission.',
    member:
      'The Family owner manages this permission. Their wallet, balance and selected travellers are private. This screen grants no payment or account access.',
    title: 'Final fare permission',
    states: {
      NOT_APPROVED: {
        label: 'Not approved',
        text: 'Reservation approval alone cannot authorise a final fare.',
      },
      APPROVED: {
        label: 'Approved for reserved funds',
        text: 'Your separate fare permission is saved. It covers no more than the amount reserved for each separately confirmed booking.',
      },
      REVOKED: {
        label: 'Stopped for new bookings',
        text: 'No new booking can use this permission. Existing trip authority is kept.',
      },
      REVIEW_REQUIRED: {
        label: 'Fresh review required',
        text: 'Your Family, wallet, rules or reservation approval changed. Review the current information again.',
      },
      OWNER_MANAGED: {
        label: 'Managed by the Family owner',
        text: 'Reservation approval alone cannot authorise a final fare.',
      },
    },
    paused:
      'New fare permissions are paused. You can still read the current status and stop a saved permission.',
    inactive: 'This Family is no longer active. You can still stop your saved permission.',
    missing: 'Approve current wallet reservations first, then return to review fare permission.',
    ground: 'Wallet reservation approval',
    closing:
      'Family wallet booking and settlement remain unavailable. Saving permission moves no money and requests no driver.',
    buttons: {
      review: 'Review fare permission',
      stop: 'Stop new fare permission',
      terms: 'Read fare permission terms',
      refresh: 'Refresh permission',
      back: 'Back to permission',
    },
    review: {
      title: 'Approve use of reserved funds',
      text: 'A separate fare permission for the travellers in your current reservation approval.',
      wallet: [
        'For each separately confirmed Family booking, the reserved estimate is the maximum covered by this permission.',
        'It may cover the final ride fare or an applicable confirmed cancellation or early-ending charge, within that same reserved amount.',
      ],
      plan: 'Extra amounts are not authorised here.',
      gone: 'Your reservation approval changed. Return and refresh before approving.',
      note: 'Any unused amount can return only after a supported outcome is confirmed. This step does not settle a trip, refund a payment or enable billing.',
      agree:
        'I permit the reserved amount to cover a confirmed trip charge for these travellers, up to each booking’s reserved estimate. I do not authorise extra collections, automatic top-ups or debt.',
      spoken: 'Approve use of reserved Family funds',
      button: 'Approve fare permission',
    },
    revoke: {
      title: 'Stop permission for new bookings?',
      text: 'This stops new bookings from using your saved fare permission. It does not cancel an existing ride or change its recorded payer and authority.',
      note: 'Stopping permission moves no money. Existing reservations are kept until a supported outcome is confirmed.',
      keep: 'Keep permission',
    },
    terms: {
      title: 'Separate permission, clear limit',
      heading: 'Reserve first, settle separately',
      paragraphs: [
        'Reservation permission only sets funds aside. This separate fare permission allows those funds to cover a confirmed final fare or an applicable confirmed cancellation or early-ending charge, within the amount reserved for that booking.',
        'The traveller must separately confirm the route, current estimate, payer and terms. Each trip keeps its original owner permission, traveller consent and maximum amount.',
        'No excess amount, card charge, automatic top-up, debt or cash fallback is authorised. A saved fare-increase plan does not change this limit.',
        'Changes to membership, saved wallet, spending rules or reservation approval require a fresh review. New or rejoining members are never included automatically. Stopping permission affects new bookings; it does not erase existing trip authority.',
        'Family wallet booking and settlement are not available yet. Saving permission moves no money. No payment-provider approval is implied.',
      ],
    },
  },
} satisfies Record<string, Texts>;
export type ApprovalTexts = Texts;
