import { ownFamily } from '../members/sampleFamily';
import type { WalletPayment } from './walletRecord';

// A ride of R85 that a family's wallet paid for, for tests and pictures.

export const [rider, jobId] = [
  'a0000000-0000-4000-8000-000000000000',
  'b0000000-0000-4000-8000-000000000000',
];

export const settled: WalletPayment = {
  role: 'TRAVELLER',
  family_id: ownFamily.id,
  family_label: ownFamily.label,
  job_status: 'COMPLETED',
  currency: 'ZAR',
  status: 'SETTLED',
  reserved_cents: 9000,
  final_cents: 8500,
  charged_cents: 8500,
  returned_cents: 500,
  driver_credit_cents: 6800,
  platform_cents: 1700,
  confirmed_at: '2027-03-01T10:00:00.000Z',
  payment_confirmed: true,
  wallet_settled: true,
  bank_payout_confirmed: false,
  read_only: true,
  creation_enabled: false,
  live_collection_integrated: false,
  server_time: '2027-03-01T10:05:00.000Z',
  no_driver_final: false,
  retry_until: null,
};

const open = {
  charged_cents: null,
  returned_cents: null,
  driver_credit_cents: null,
  platform_cents: null,
  confirmed_at: null,
  payment_confirmed: false,
  wallet_settled: false,
};
export const reserved: WalletPayment = {
  ...settled,
  ...open,
  job_status: 'IN_PROGRESS',
  status: 'RESERVED',
  final_cents: null,
};
export const nobodyCame: WalletPayment = {
  ...reserved,
  job_status: 'NO_DRIVER_FOUND',
  status: 'NO_DRIVER_RETURN_PENDING',
  final_cents: 0,
  no_driver_final: true,
};
