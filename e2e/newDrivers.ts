import type { Page } from '@playwright/test';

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
