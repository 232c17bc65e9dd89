import { Linking, Platform } from 'react-native';

/** Whether a number is whole, in its international form. */
export const callable = (number: string | null | undefined) => /^\+[1-9]\d{7,14}$/.test(number ?? '');

/** Many write the zero that is dialled within the country behind its code, too: "+27 (0)82 …" would reach nobody. */
const digitsOf = (number: string) => number.replaceAll(/[^+\d]/g, '').replace(/^\+270/, '+27');

/**
 * Opens the dialler with the number in it. Some phones report a failure when the person merely cancelled, so its
 * text doesn't claim one.
 */
export async function call(number: string): Promise<void> {
  const digits = digitsOf(number);
  try {
    await Linking.openURL(`tel:${digits}`);
  } catch {
    throw new Error(`If your dialler did not open, call ${digits} from your phone.`);
  }
}

/** Dials at once, whatever else is going on; `tell` hears of a dialler that may not have opened. */
export const dial = (number: string, tell: (text: string) => void) =>
  void call(number).catch(({ message }) => tell(message));

export const callHelp = (tell: (text: string) => void) => dial('112', tell);

/** Prepares a text message in the phone's own app, which sends it without the internet too. */
export const writeMessage = (number: string, text: string): Promise<unknown> =>
  // iPhones leave the text out after a question mark.
  Linking.openURL(
    `sms:${digitsOf(number)}${Platform.OS === 'ios' ? '&' : '?'}body=${encodeURIComponent(text)}`,
  );

export const writeEmail = (address: string, subject: string, text: string): Promise<unknown> =>
  Linking.openURL(
    `mailto:${encodeURIComponent(address)}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(text)}`,
  );

type Place = { lat: number; lng: number };

/** Hands the way to a place over to the phone's maps app. */
export const openDirections = ({ lat, lng }: Place) =>
  openMaps(`dir/?api=1&destination=${lat},${lng}&travelmode=driving`, 'directions');

/** Shows a place in the phone's maps app. */
export const openPlace = ({ lat, lng }: Place) => openMaps(`search/?api=1&query=${lat},${lng}`, 'this place');

async function openMaps(page: string, what: string): Promise<void> {
  try {
    await Linking.openURL(`https://www.google.com/maps/${page}`);
  } catch {
    throw new Error(`Your phone could not open ${what} in Maps.`);
  }
}

/** Opens somebody else's page, over https only. */
export async function openWebsite(address: string | null | undefined): Promise<void> {
  if (!/^https:\/\/[^/\s]/i.test(address ?? '')) throw new Error('Invalid website');
  await Linking.openURL(address ?? '');
}
