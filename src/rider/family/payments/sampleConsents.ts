// A family of three and its owner's wallet, as the service tells of it: for tests and pictures.

const at = '2027-03-01T10:00:00.000Z';
const id = (n: number) => `${n}0000000-0000-4000-8000-000000000000`;
export const owner = id(8);
export const familyId = id(3);
export const wallet = id(9);
export const [lebo, sipho] = [
  { id: id(1), label: 'Lebo' },
  { id: id(2), label: 'Sipho' },
];

const about = (contract: string) => ({
  ...{ ok: true, contract, user_id: owner, family_id: familyId, family_label: 'Mokoena family' },
  ...{
    server_time: at,
    role: 'OWNER',
    feature_enabled: true,
    email_verified: true,
    settings_available: true,
  },
});
const off = {
  funded_booking_integrated: false,
  settlement_integrated: false,
  live_collection_integrated: false,
};

export const choiceAnswer = {
  ...about('VURO_FAMILY_PAYMENT_CHOICE_1'),
  ...{ family_booking_billing_integrated: false, live_collection_integrated: false },
  ...{ wallet_debits_enabled: false, card_service_available: false, revision: 2, choice_saved: true },
  wallet_collection: { state: 'AVAILABLE', wallet_id: wallet } as {
    state: string;
    wallet_id: string | null;
  },
  selected_wallet_id: wallet as string | null,
  selected_wallet_available: true,
};

export const rulesAnswer = {
  ...about('VURO_FAMILY_RULES_1'),
  ...{ rules_only: true, spending_authority: 'NONE' },
  ...{ funded_booking_integrated: false, live_collection_integrated: false },
  owner_details: {
    ...{ revision: 4, family_revision: 3, choice_revision: 2, wallet_available: true, wallet_id: wallet },
    ...{ state: 'SAVED', members: [lebo, sipho] },
    saved_rules: {
      ...{ include_owner: true, member_ids: [lebo.id], unavailable_member_count: 0 },
      ...{ shortfall_policy: 'OWNER_FULL', terms_version: 'VURO_FAMILY_SPENDING_RULES_1' },
    },
  },
};

const review = {
  ...{ family_revision: 3, rule_revision: 4, choice_revision: 2, wallet_id: wallet, include_owner: true },
  ...{ members: [lebo, sipho], shortfall_policy: 'TRAVELLER_OVERAGE' },
};
const approved = { revision: 5, approved_at: at, revoked_at: null };

export const reservationsAnswer = {
  ...{ ...about('VURO_FAMILY_RESERVATIONS_1'), ...off, family_active: true, approval_status: 'APPROVED' },
  owner_details: {
    ...{ ...approved, reserved_cents: 12_050, reserved_count: 1, available_cents: 250_000 },
    review: { ...review, terms_version: 'VURO_FAMILY_RESERVATION_APPROVAL_1' },
  },
};

export const fareAnswer = {
  ...{ ...about('VURO_FAMILY_FARE_PERMISSION_1'), ...off, family_active: true, approval_status: 'APPROVED' },
  owner_details: {
    ...approved,
    review: {
      ...{ ...review, reservation_revision: 5, coverage: 'RESERVED_AMOUNT_ONLY' },
      terms_version: 'VURO_FAMILY_FARE_PERMISSION_1',
    },
  },
};

/** The same as a member is told. */
export const toMember = { role: 'MEMBER', settings_available: false, owner_details: null };
