import React, { use } from 'react';
import { View } from 'react-native';
import { Loading } from './Loading';
import { PlaceContext } from './layers/stack';
import { PageBoundary, type PageBoundaryProps } from './PageBoundary';

type Props = Pick<PageBoundaryProps, 'shows' | 'exit' | 'children'> & { when: boolean };

/** What is hidden keeps running, but neither answers the back button nor can be reached. */
export function Shown({ when, children, ...boundary }: Props) {
  const place = use(PlaceContext);
  return (
    <View style={when ? { flex: 1 } : { display: 'none' }}>
      <PlaceContext value={when ? place : { ...place, id: 'hidden' }}>
        <PageBoundary {...boundary}>
          <React.Suspense fallback={<Loading />}>{children}</React.Suspense>
        </PageBoundary>
      </PlaceContext>
    </View>
  );
}
