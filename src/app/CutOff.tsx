import { use } from 'react';
import type { Role } from '../core/buildConfig';
import { KnownCar } from '../rider/pickup/CarCard';
import { Notice } from '../ui/base/Notice';
import { HelpContext } from '../ui/PageBoundary';

/** Stands above the sign-in of somebody whose session ended in the middle of a ride: help, and what is known of the car. */
export const CutOff = ({ role, ride }: { role: Role; ride: string }) => (
  <>
    <Notice mood="warn" text="You were signed out during a ride. Sign in to see it again.">
      {use(HelpContext)}
    </Notice>
    {role === 'rider' ? <KnownCar ride={ride} /> : null}
  </>
);
