import type { PortalAccount } from './portalRecords';

/** For pictures and tests. */
export const sampleAccount: PortalAccount = {
  user_email: 'sipho@example.com',
  profile: {
    first_name: 'Sipho',
    middle_names: 'Themba',
    last_name: 'Dlamini',
    display_name: 'Sipho Dlamini',
    phone_e164: '+27825550134',
  },
  driver: {
    driver_status: 'ACTIVE',
    driver_licence_number: '1234567890AB',
    driver_licence_expiry: '2031-05-31',
    prdp_expiry: '2029-05-31',
  },
  compliance: { overall_review_status: 'APPROVED' },
  documents: [{ id: 'd1', document_type: 'DRIVER_LICENCE', document_status: 'APPROVED' }],
  vehicles: [
    {
      id: 'v1',
      make: 'Toyota',
      model: 'Corolla',
      model_year: 2023,
      registration_number: 'AB 12 CD GP',
      passenger_capacity: 4,
      vehicle_status: 'APPROVED',
    },
  ],
  invoice_profile: {
    issuer_type: 'INDIVIDUAL',
    issuer_legal_name: 'Sipho Dlamini',
    issuer_registered_address: '12 Church Street, Pretoria',
  },
  payout_account: {
    account_holder_name: 'Sipho Dlamini',
    bank_name: 'Ubuntu Bank',
    account_type: 'SAVINGS',
    branch_code: '123456',
    account_number_last4: '7890',
  },
};
