/*
 * Draws the driver's rating, the explanation of how it works and the feedback on the vehicle, all
 * in the same dashboard frame. The details, the reading state and the choice of page belong to the
 * caller; presses go back to it through `onPage` and the other callbacks. The one piece of state
 * here is the request to bring the feedback section into sight. Missing details, vehicles or
 * comments each have their own text, so the pages can be drawn before there is much to show.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ReadState } from '../../core/useReading';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { DriverAction, DriverPanel, DriverRow, VURO_BLUE, VURO_PALE } from '../../ui/kits/driverKit';
import { Loading } from '../../ui/Loading';
import { Spot } from '../../ui/page/InSight';
import type { Tab } from '../../ui/page/TabBar';
import { Shown } from '../../ui/Shown';
import { DashboardFrame } from './DashboardFrame';
import { type DriverRatingDetails, starBars, starsLabel } from './ratingDetails';

/**
 * 'rating' is the base page. The other two are opened from it through `onPage`, and going back
 * from them returns to it.
 */
export type RatingPage = 'rating' | 'about' | 'vehicle';
type Frame = { onBack: () => void; onTab: (tab: Tab) => void };
/**
 * Ways out of the details. `onPage` stays within the rating pages, while the other two lead to
 * other parts of the app.
 */
type Rows = { onPage: (page: RatingPage) => void; onCompliments: () => void; onSupport: () => void };

type RatingViewProps = Frame &
  Rows & {
    /** False while a page that was opened from here lies before it. This one stays scrolled as it was. */
    shown: boolean;
    /**
     * Null until something has been read, and also after a failed read, as the caller withholds
     * the data then.
     */
    details: DriverRatingDetails | null;
    /**
     * Loading shows its text only while there are no details. When the screen is opened again and
     * the figures are still held, they stay in view during the new read.
     */
    state: ReadState;
    onRetry: () => void;
  };

/**
 * The loading text, the error panel and the details are tested separately, not as one choice. The
 * error panel stands alone because the caller passes null details with an 'error' state; passing
 * both would draw both.
 */
export const RatingView = ({ shown, details, state, onRetry, onBack, onTab, ...rows }: RatingViewProps) => (
  <Shown when={shown}>
    <DashboardFrame
      title="Driver Rating"
      backLabel="Back to rating"
      right={<IconButton icon="info" label="About your rating" onPress={() => rows.onPage('about')} />}
      onBack={onBack}
      onTab={onTab}
    >
      {state === 'loading' && !details ? <Loading text="Loading your ratings…" /> : null}
      {state === 'error' ? (
        <DriverPanel>
          <Notice mood="bad" text="Couldn’t load your ratings. Try again." />
          <DriverAction secondary title="Try again" onPress={onRetry} />
        </DriverPanel>
      ) : null}
      {details ? <Details details={details} {...rows} /> : null}
    </DashboardFrame>
  </Shown>
);

type DetailsProps = Rows & { details: DriverRatingDetails };

function Details({ details, onPage, onCompliments, onSupport }: DetailsProps) {
  // A request, not a lasting position. The row sets it and `onShown` clears it, so a second press
  // is again a change from false to true and can bring the section back into sight.
  const [toFeedback, setToFeedback] = useState(false);
  // `feedback` and `vehicle` may be absent, hence the optional reads below. The bars take `part`
  // as a fraction of the whole track: 0.25 gives a width of 25%. The count picks its wording as
  // well: 1 reads 'Based on 1 rated trip', 2 reads 'trips', and 0 explains when a rating will
  // appear.
  const { count, average, feedback, vehicle } = details;
  // The separator belongs to the plate text, so it disappears with it. A vehicle without a number
  // shows its name and nothing after it.
  const plate = vehicle?.registration_number ? ` · ${vehicle.registration_number}` : '';
  return (
    <>
      <DriverPanel>
        <Txt muted>Rated by passengers</Txt>
        <Txt as="display">{starsLabel(average, 'Not rated yet')}</Txt>
        <Txt as="small" muted>
          {count > 0
            ? `Based on ${count} rated trip${count === 1 ? '' : 's'}`
            : 'Your rating will appear after passengers rate your completed trips.'}
        </Txt>
      </DriverPanel>
      <DriverPanel>
        <Txt as="heading" header>
          Rating breakdown
        </Txt>
        {starBars(details).map((bar) => (
          <View
            key={bar.value}
            accessible
            role="img"
            aria-label={`${bar.value} stars: ${bar.count}`}
            style={styles.line}
          >
            <Txt as="value" style={styles.stars}>{`${bar.value} ★`}</Txt>
            <View style={styles.track}>
              <View style={[styles.bar, { width: `${100 * bar.part}%` }]} />
            </View>
            <Txt style={styles.count}>{`${bar.count}`}</Txt>
          </View>
        ))}
      </DriverPanel>
      <Txt as="small" muted>
        Unrated trips do not affect your score.
      </Txt>
      <DriverPanel>
        <DriverRow
          label="Recent compliments"
          icon="heart"
          detail="See what passengers appreciated"
          onPress={onCompliments}
        />
        <DriverRow
          last
          label="Feedback & improvement"
          icon="bulb"
          detail="View passenger suggestions"
          onPress={() => setToFeedback(true)}
        />
      </DriverPanel>
      <Spot wanted={toFeedback} onShown={() => setToFeedback(false)}>
        <View style={styles.section}>
          <View>
            <Txt as="heading" header>
              Feedback & improvement
            </Txt>
            <Txt muted>Passenger feedback to help you improve.</Txt>
          </View>
          <Said icon="heart" title="What passengers appreciated" items={feedback?.appreciated} />
          <Said icon="pin" title="Suggestions to consider" items={feedback?.suggestions} />
          <Txt as="small" muted>
            Feedback is shown without rider names or trip identifiers.
          </Txt>
        </View>
      </Spot>
      <DriverPanel>
        <Txt as="heading">Vehicle quality</Txt>
        <Txt as="title">{starsLabel(vehicle?.average, '— ★')}</Txt>
        <Txt>{`${vehicle?.name || 'No vehicle selected'}${plate}`}</Txt>
        <Txt as="small" muted>
          Separate from your driver rating.
        </Txt>
        <DriverRow last icon="car" label="View vehicle feedback" onPress={() => onPage('vehicle')} />
      </DriverPanel>
      <DriverPanel>
        <DriverRow last icon="help" label="Get help with ratings" onPress={onSupport} />
      </DriverPanel>
    </>
  );
}

type SaidProps = {
  icon: IconName;
  title: string;
  /**
   * When left out, it is treated as an empty list. The labels serve as React keys, so they must
   * differ within one list.
   */
  items?: readonly { label: string; count?: number | null }[];
};
/**
 * A number is printed only when it says more than the label does: a count of 3 shows '3', while 1,
 * 0, null and a missing count show none.
 */
const Said = ({ icon, title, items = [] }: SaidProps) => (
  <DriverPanel>
    <View style={styles.line}>
      <Icon name={icon} color={VURO_BLUE} />
      <Txt as="value" style={styles.grows}>
        {title}
      </Txt>
    </View>
    {items.length === 0 ? <Txt muted>No passenger feedback yet.</Txt> : null}
    {items.map(({ label, count }) => (
      <View key={label} style={styles.line}>
        <Txt style={styles.grows}>{label}</Txt>
        {count && count > 1 ? <Txt as="value">{`${count}`}</Txt> : null}
      </View>
    ))}
  </DriverPanel>
);

/**
 * The order here is the order on the page, and each number is the index plus one. `as const` keeps
 * every entry a pair, so its title and text can be taken apart by position. The titles are also
 * the React keys and must stay distinct.
 */
const points = [
  ['Passengers rate completed trips', 'Each submitted driver rating is from 1 to 5 stars.'],
  ['Your score is an average', 'Your rating is based on your latest 100 rated trips.'],
  ['Unrated trips are excluded', 'A trip without a rating does not lower your score.'],
  ['Vehicle feedback stays separate', 'Vehicle quality is not added to your driver score.'],
] as const;

/**
 * 'Got it' calls the same `onBack` as the frame, so both ways of leaving end on the rating page.
 */
export const AboutRating = (frame: Frame) => (
  <DashboardFrame title="About Your Rating" backLabel="Back to rating" {...frame}>
    <View style={styles.section}>
      <Icon name="star" filled size={36} color={VURO_BLUE} />
      <Txt as="heading" header>
        How your rating works
      </Txt>
    </View>
    {points.map(([title, text], index) => (
      <View key={title} style={styles.line}>
        <View style={styles.number}>
          <Txt as="value" color={VURO_BLUE} grow={1.2}>{`${index + 1}`}</Txt>
        </View>
        <View style={styles.grows}>
          <Txt as="value">{title}</Txt>
          <Txt muted>{text}</Txt>
        </View>
      </View>
    ))}
    <DriverPanel blue>
      <Txt as="value">New driver?</Txt>
      <Txt>Your rating appears after your first rated trip.</Txt>
    </DriverPanel>
    <DriverAction secondary title="Got it" onPress={frame.onBack} />
  </DashboardFrame>
);

/**
 * Takes its type from the rating details, so the two cannot drift apart. It may be undefined,
 * since the caller passes `data?.vehicle` and there may be no data yet.
 */
type VehicleProps = Frame & { vehicle: DriverRatingDetails['vehicle'] };
/**
 * No vehicle and a vehicle without tags both end in the same line, because `vehicle?.tags.length`
 * is undefined in the first case and 0 in the second. A missing count is shown as 0. The tags are
 * their own React keys, so a repeated tag would clash.
 */
export const VehicleFeedback = ({ vehicle, ...frame }: VehicleProps) => (
  <DashboardFrame title="Vehicle Feedback" backLabel="Back to rating" {...frame}>
    <View>
      <Txt as="heading" header>
        Vehicle quality feedback
      </Txt>
      <Txt muted>This is separate from your driver rating.</Txt>
    </View>
    {vehicle ? (
      <DriverPanel>
        <Txt as="heading">{vehicle.name}</Txt>
        <Txt muted>{vehicle.registration_number || 'Selected vehicle'}</Txt>
        <Txt as="display">{starsLabel(vehicle.average, 'Not rated yet')}</Txt>
        <Txt as="small" muted>{`Based on ${vehicle.count ?? 0} vehicle ratings`}</Txt>
      </DriverPanel>
    ) : null}
    {vehicle?.tags.map((tag) => (
      <DriverPanel key={tag}>
        <Txt>{tag}</Txt>
      </DriverPanel>
    ))}
    {vehicle?.tags.length ? null : <Txt muted>No vehicle feedback yet.</Txt>}
  </DashboardFrame>
);

/**
 * The least widths of `stars` and `count` give the breakdown rows equal side columns, so the
 * tracks between them line up. The track hides its overflow, which clips the bar to the rounded
 * ends. `number` is a circle because its radius is half of 36; as these are minimums and not fixed
 * sizes, it can grow with enlarged text.
 */
const styles = StyleSheet.create({
  section: { gap: space.m },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  grows: { flex: 1 },
  stars: { minWidth: 34 },
  count: { minWidth: 24, textAlign: 'right' },
  track: { flex: 1, height: 10, borderRadius: radius.pill, overflow: 'hidden', backgroundColor: VURO_PALE },
  bar: { height: 10, borderRadius: radius.pill, backgroundColor: VURO_BLUE },
  number: {
    minWidth: 36,
    minHeight: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
    borderWidth: 1,
    borderColor: tones.driver.line,
    backgroundColor: shared.white,
  },
});
