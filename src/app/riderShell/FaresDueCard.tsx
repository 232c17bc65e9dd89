import React from 'react';
import type { FareDue } from '../../rider/payments/faresDue';
import { money } from '../../ui/formats/money';
import { Button, Card, Copy, Heading } from '../../ui/kits/riderKit';

type Props = { fares: readonly FareDue[]; onOpen: (jobId: string) => void };

/** What rides cost more than their card was charged, and the way to where that is paid. */
export const FaresDueCard = ({ fares, onOpen }: Props) =>
  fares.length === 0 ? null : (
    <Card>
      <Heading>Additional final fare due</Heading>
      {fares.map(({ job, cents }) => (
        <React.Fragment key={job.id}>
          <Copy>
            {`Your ride to ${job.dropoff_address || 'your destination'} cost ${money(cents)} more than your card was charged.`}
          </Copy>
          <Button title={`View unpaid fare · ${money(cents)}`} secondary onPress={() => onOpen(job.id)} />
        </React.Fragment>
      ))}
    </Card>
  );
