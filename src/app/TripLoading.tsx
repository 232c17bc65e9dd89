import { use } from 'react';
import { KnownCar } from '../rider/pickup/CarCard';
import type { TripScreenProps } from '../trip/tripRecords';
import { Button, Card, ErrorNotice, Heading } from '../ui/kits/riderKit';
import { useBack } from '../ui/layers/useBack';
import { Page } from '../ui/page/layout';
import { HelpContext } from '../ui/page/PageBoundary';

type Props = Pick<TripScreenProps, 'id' | 'role' | 'header' | 'active' | 'onBack'> & {
  error: string;
  onRefresh: () => void;
};

/** Stands in for a trip until its first answer is there. */
export function TripLoading({ id, role, header, active = true, error, onBack, onRefresh }: Props) {
  useBack(() => {
    if (role !== 'rider' || !active) return false;
    onBack();
  });
  const help = use(HelpContext);
  return (
    <Page header={header}>
      <Card>
        <Heading>Loading your trip</Heading>
        <ErrorNotice message={error} />
        <Button title="Refresh trip" secondary onPress={onRefresh} />
        <Button title="Back" secondary onPress={onBack} />
      </Card>
      {/* A driver's emergency button stands in the header. */}
      {role === 'rider' ? (
        <>
          <KnownCar ride={id} />
          {help}
        </>
      ) : null}
    </Page>
  );
}
