import React, { type ReactNode, use } from 'react';
import { View } from 'react-native';
import { Loading } from './Loading';
import { PlaceContext } from './layers/stack';
import { PageBoundary } from './PageBoundary';

/** What is hidden keeps running, but neither answers the back button nor can be reached. */
export function Shown({ when, shows, children }: { when: boolean; shows?: string; children: ReactNode }) {
  const place = use(PlaceContext);
  return (
    <View style={when ? { flex: 1 } : { display: 'none' }}>
      <PlaceContext value={when ? place : { ...place, id: 'hidden' }}>
        <PageBoundary shows={shows}>
          <React.Suspense fallback={<Loading />}>{children}</React.Suspense>
        </PageBoundary>
      </PlaceContext>
    </View>
  );
}
