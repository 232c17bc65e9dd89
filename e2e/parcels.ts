import type { Page } from '@playwright/test';
import {
  test as base,
  button,
  drive,
  expect,
  hatfield,
  nearby,
  type Phone,
  slide,
  tick,
  university,
} from './phones.ts';

export type Parcel = {
  sender: Phone;
  driver: Phone;
  /** What the booker accepted, as people read it. */
  price: string;
};
type Tools = {
  /** A parcel that was booked, fetched and, if the sender pays, paid for: it is on its way to the recipient. */
  parcel: (payer: 'Sender pays at pickup' | 'Recipient pays at delivery') => Promise<Parcel>;
};

export const test = base.extend<Tools>({
  parcel: async ({ phone }, use) =>
    use(async (payer) => {
      const driver = await phone('driver', nearby);
      await drive(driver);
      const sender = await phone('rider', hatfield);
      const price = await book(sender.page, payer);

      const { page } = driver;
      await button(page, 'Accept courier').click();
      await button(page, 'On my way to pickup').click();
      await driver.stand(hatfield);
      await button(page, 'Arrived at sender').click();
      const pin = await showPin(sender.page, 'Get pickup PIN');
      await tick(page, /^The sealed parcel matches/);
      await typePin(page, 'Sender’s pickup PIN', pin, 'Verify pickup PIN');
      if (payer === 'Sender pays at pickup') await takeCash(page, price);
      await button(page, 'Start delivery').click();
      await expect(button(page, 'Verify delivery PIN')).toBeVisible();
      await driver.stand(university);
      return { sender, driver, price };
    }),
});

/** Fills the form, looks at the price, accepts it and asks for a courier. */
async function book(page: Page, payer: string): Promise<string> {
  await page.getByRole('slider', { name: /^Home panel/ }).press('ArrowUp');
  await button(page, 'Try Send').click();
  await button(page, 'Choose parcel pickup').click();
  await button(page, 'Use current pickup location').click();
  // The address takes its time. Then it stands in the form, in place of the field.
  await expect(page.getByRole('textbox', { name: 'Pickup', exact: true })).toBeHidden();
  await button(page, 'Choose parcel destination').click();
  await page.getByRole('textbox', { name: 'Destination' }).pressSequentially('university of pre');
  await button(page, /^Select University of Pretoria/)
    .first()
    .click();
  const fields = {
    'Sender name': 'Thandi Mokoena',
    'Sender phone (+27…)': '+27 82 555 0101',
    'Recipient name': 'Jo Nkosi',
    'Recipient phone (+27…)': '+27 82 555 0102',
    'Parcel description': 'A box of books',
  };
  for (const [name, text] of Object.entries(fields)) {
    await page.getByRole('textbox', { name, exact: true }).fill(text);
  }
  await page.getByRole('radio', { name: payer }).click();
  await button(page, 'View delivery price').click();
  const price = await page.getByText(/^R\d+\.\d\d$/).innerText();
  await tick(page, /^I accept the delivery price/);
  await button(page, 'Save this fixed quote').click();
  await button(page, 'Request courier').click();
  await expect(page.getByRole('heading', { name: 'Finding a courier' })).toBeVisible();
  return price;
}

/** The booker reads the PIN, to pass it on. */
export async function showPin(page: Page, name: string): Promise<string> {
  await button(page, name).click();
  return page.getByText(/^\d{4,6}$/).innerText();
}

/** The driver types the PIN that they were told. */
export async function typePin(page: Page, field: string, pin: string, name: string) {
  await page.getByLabel(field).fill(pin);
  await button(page, name).click();
}

/** The driver records the cash that both have agreed on. */
export async function takeCash(page: Page, price: string) {
  await tick(page, `I have actually received ${price} in cash.`);
  await button(page, 'Record cash received').click();
}

export { button, expect, slide, tick };
