import { use, useLayoutEffect } from 'react';
import { Keyboard, View } from 'react-native';
import { RestingContext } from '../core/resting';
import { InAWhile } from './InAWhile';
import { Loading } from './Loading';
import { PlaceContext } from './layers/stack';
import { Awaited } from './onDemand';
import { PageBoundary, type PageBoundaryProps } from './page/PageBoundary';
import { useBegun } from './useBegun';

type Props = Pick<PageBoundaryProps, 'shows' | 'exit' | 'children'> & {
  when: boolean;
  /** For a page that has nothing to do while it is hidden: it is first drawn when it is first shown. */
  late?: boolean;
  /** While hidden it rests: what it opened above the screen hides too, and its polls wait. */
  rests?: boolean;
};

const hidden = 'hidden';
/** Whether any `Shown` around it hides it. */
export const useHidden = () => use(PlaceContext).id === hidden;

/** What is hidden keeps running, but neither answers the back button nor can be reached. */
export function Shown({ when, late = false, rests = false, children, ...boundary }: Props) {
  const place = use(PlaceContext);
  const begun = useBegun(when || !late);
  const around = use(RestingContext);
  const resting = around || (rests && !when);
  useLayoutEffect(() => {
    if (resting) Keyboard.dismiss();
  }, [resting]);
  if (!begun) return null;
  return (
    <View style={when ? { flex: 1 } : { display: 'none' }}>
      <PlaceContext value={when ? place : { ...place, id: hidden }}>
        <RestingContext value={resting}>
          <PageBoundary {...boundary}>
            <Awaited
              fallback={
                <InAWhile>
                  <Loading />
                </InAWhile>
              }
            >
              {children}
            </Awaited>
          </PageBoundary>
        </RestingContext>
      </PlaceContext>
    </View>
  );
}
