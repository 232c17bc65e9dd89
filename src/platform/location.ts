import * as Location from 'expo-location';
import { Platform } from 'react-native';

/** A position as the phone reports it; whoever uses it decides whether it is good enough. */
export type PhonePosition = {
  lat: number;
  lng: number;
  accuracy: number | null;
  heading: number | null;
  speed: number | null;
  /** Milliseconds by the phone's clock. */
  takenAt: number;
};

export type PhoneAddress = {
  name: string | null;
  streetNumber: string | null;
  street: string | null;
  district: string | null;
  city: string | null;
  region: string | null;
};

type Point = { lat: number; lng: number };

/** `quietly` spares people Android's question whether it may look more closely. */
export async function readPosition({ quietly = false } = {}): Promise<PhonePosition> {
  return positionOf(
    await Location.getCurrentPositionAsync({
      accuracy: Location.Accuracy.High,
      mayShowUserSettingsDialog: !quietly,
    }),
  );
}

/** Where the phone was found last, at once and without a question; null if it was too long ago or too rough. */
export async function lastPosition(maxAge: number, requiredAccuracy: number): Promise<PhonePosition | null> {
  const found = await Location.getLastKnownPositionAsync({ maxAge, requiredAccuracy });
  return found && positionOf(found);
}

function positionOf({ coords, timestamp }: Location.LocationObject): PhonePosition {
  const { latitude: lat, longitude: lng, accuracy, heading, speed } = coords;
  return { lat, lng, accuracy, heading, speed, takenAt: timestamp };
}

/** Whether the phone finds positions at all; people can switch that off for every app. */
export const locationIsOn = (): Promise<boolean> => Location.hasServicesEnabledAsync();

/** The package's older geocoder gives Android phones one place only, and no answer at all when it fails. */
export async function geocode(text: string): Promise<Point[]> {
  const { Location: newer } = await import('expo-location/next');
  return (await newer.geocode(text)).map(({ coordinates: { latitude: lat, longitude: lng } }) => ({
    lat,
    lng,
  }));
}

export async function reverseGeocode({ lat, lng }: Point): Promise<PhoneAddress[]> {
  const place = { latitude: lat, longitude: lng };
  return Location.reverseGeocodeAsync(place).catch(async (failure) => {
    if (Platform.OS !== 'android') throw failure;
    // The older geocoder answers only if the app may see where the phone is. The newer one always does, but gives no
    // parts.
    const { Location: newer } = await import('expo-location/next');
    return (await newer.reverseGeocode(place)).map(({ formattedAddress, name }) => ({
      name: formattedAddress ?? name,
      streetNumber: null,
      street: null,
      district: null,
      city: null,
      region: null,
    }));
  });
}
