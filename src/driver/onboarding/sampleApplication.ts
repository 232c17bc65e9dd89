import { type OnboardingState, onboardingState } from './onboardingState';

const item = (status: string, more: object = {}) => ({ status, required: true, ...more });

/** An application for pictures and tests: most of it has been sent, and one document came back. */
export const sampleApplication = (more: object = {}): OnboardingState =>
  onboardingState({
    driver: { driver_status: 'PENDING', onboarding_status: 'PENDING' },
    profile: {
      first_name: 'Sipho',
      middle_names: 'Themba',
      last_name: 'Dlamini',
      display_name: 'Themba',
      date_of_birth: '1990-03-12',
    },
    onboarding_profile: { primary_operating_city_label: 'Pretoria (City of Tshwane)' },
    computed: { next_step: 'COMPLIANCE' },
    checklist: {
      identity_document: item('APPROVED'),
      driver_licence_prdp: item('UPLOADED'),
      background_check: item('REJECTED', {
        document: { review_note: 'The report is older than three months. Ask for a new one.' },
      }),
      vehicle_specifications: item('UPLOADED'),
      vehicle_photos: item('NEEDS_CORRECTION', {
        views: { FRONT: 'UPLOADED', REAR: { status: 'REJECTED', review_note: 'The plate can’t be read.' } },
      }),
      operating_licence_or_receipt: item('MISSING', { required: false }),
      vehicle_safety_roadworthy: item('MISSING'),
      commercial_ehailing_insurance: item('MISSING', { required: false }),
    },
    payout_account: {
      bank_name: 'Ubuntu Bank',
      account_holder_name: 'S T Dlamini',
      account_number_last4: '4821',
    },
    ...more,
  });
