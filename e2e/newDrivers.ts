import { expect, type Page } from '@playwright/test';
import { questions } from '../service/onboarding/training.ts';
import { portrait } from '../service/portrait.ts';

// Somebody who becomes a driver, from the first page of the app.

export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
export const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });
export const enterCode = (page: Page, code: string) => page.getByTestId('email-code-0').fill(code);

let made = 0;
export const newDriver = () => {
  made += 1;
  const number = String(Date.now() * 10 + made).slice(-8);
  return { email: `sipho.${number}@example.com`, password: 'sunshine', mobile: `08${number}` };
};
export type Driver = ReturnType<typeof newDriver>;

export async function takeSelfie(page: Page, link = 'Take Selfie') {
  await button(page, link).click();
  await button(page, 'Take profile photo').click();
  await button(page, 'Use Photo').click();
}

export async function fillIn(page: Page, { email, password, mobile }: Driver) {
  await takeSelfie(page);
  await field(page, 'First & Middle Names').fill('Sipho  Themba');
  await field(page, 'Last Name / Surname').fill('Dlamini');
  await field(page, 'Date of Birth').pressSequentially('12031990');
  await field(page, 'Display Name').fill('themba');
  await field(page, 'Mobile Number').fill(mobile);
  await field(page, 'Email Address').fill(email);
  await field(page, 'Create Password').fill(password);
  await field(page, 'Confirm Password').fill(password);
  await button(page, 'Choose Primary Operating City').click();
  await field(page, 'Search supported cities').fill('tshwane');
  await button(page, 'Pretoria (City of Tshwane)').click();
}

export async function register(page: Page, driver: Driver) {
  await page.goto('/driver/');
  await button(page, 'Get started').click();
  await fillIn(page, driver);
  await button(page, 'Send Verification Code').click();
}

/** Chooses a picture from the phone's files. */
export async function upload(page: Page) {
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Upload').click();
  await (await choosing).setFiles({ name: 'scan.png', mimeType: 'image/png', buffer: portrait() });
}

async function uploadDocument(page: Page) {
  await upload(page);
  await expect(page.getByText('scan.png')).toBeVisible();
}

const choose = async (page: Page, what: string, value: string) => {
  await button(page, what).click();
  await button(page, value).click();
  await expect(button(page, `${what}: ${value}`)).toBeVisible();
};

const typed = (day: number) => new Date(day).toISOString().slice(0, 10).split('-').reverse().join('');
const daysAhead = (days: number) => typed(Date.now() + days * 86_400_000);

export async function sendIdentity(page: Page) {
  await button(page, 'Identity Document / Passport').click();
  await uploadDocument(page);
  await button(page, 'Save document').click();
}

export async function sendLicence(page: Page) {
  await button(page, 'Driver’s Licence Card').click();
  await uploadDocument(page);
  await field(page, 'Driver’s Licence Number').fill('1234567890AB');
  await field(page, 'Licence Expiry Date').pressSequentially(daysAhead(900));
  await field(page, 'PrDP Number').fill('P 123 456');
  await field(page, 'PrDP Expiry Date').pressSequentially(daysAhead(400));
  await button(page, 'Save details').click();
}

export async function sendBackground(page: Page) {
  await button(page, 'Background Check / Criminal Record').click();
  await uploadDocument(page);
  await button(page, 'Save document').click();
}

export async function describeVehicle(page: Page) {
  await button(page, 'Vehicle Specifications').click();
  await choose(page, 'Make', 'Toyota');
  await choose(page, 'Model', 'Avanza');
  await choose(page, 'Year Model', String(new Date().getFullYear() - 2));
  await choose(page, 'Passenger seats (excluding driver)', '6');
  await field(page, 'Colour').fill('White');
  await field(page, 'Registration plate').fill('AB 12 CD GP');
  await choose(page, 'Vehicle style', 'Hatchback');
  for (const side of ['Front', 'Rear', 'Left side', 'Right side']) {
    await button(page, side).click();
    await upload(page);
  }
}

export async function sendInspection(page: Page) {
  await button(page, 'Vehicle Safety / Roadworthy').click();
  await uploadDocument(page);
  await field(page, 'Issue date').pressSequentially(daysAhead(-30));
  await button(page, 'Save document').click();
}

export async function sayWhereMoneyGoes(page: Page) {
  await button(page, 'Next: Payout & Invoicing').click();
  await button(page, 'Invoice Issuer Information, Required').click();
  await field(page, 'Legal Invoicing Name').fill('Sipho Themba Dlamini');
  await field(page, 'Registered Address').fill('12 Church Street, Pretoria');
  await uploadDocument(page);
  await button(page, 'Payout Account Details, Required').click();
  await field(page, 'Bank Name').fill('Ubuntu Bank');
  await field(page, 'Account Recipient Name').fill('S T Dlamini');
  await field(page, 'Bank Account Number').fill('9876543210');
  await field(page, 'Universal Branch Code').fill('123456');
  await button(page, 'Next: Safety Briefing').click();
}

export async function learn(page: Page) {
  for (const next of [2, 3, 4, 5]) {
    await button(page, 'Next Card').click();
    await expect(page.getByText(`Card ${next} of 5`)).toBeVisible();
  }
  await button(page, 'Start Safety Assessment').click();
  for (const { text, right, answers } of questions) {
    await expect(page.getByRole('heading', { name: text, exact: true })).toBeVisible();
    await page.getByRole('radio', { name: `${right}) ${answers[right]}` }).click();
    await button(page, 'Submit Answer').click();
  }
}
