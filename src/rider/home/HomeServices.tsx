import { StyleSheet, View } from 'react-native';
import type { Job } from '../../core/records/trip';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { TextLink } from '../../ui/TextLink';
import { type ServiceCard, serviceCards } from './homeServices';
import { ServicePicture } from './ServicePicture';

type Props = {
  /** The home's width. */
  width: number;
  disabled: boolean;
  loadingServices: boolean;
  recent: readonly Job[];
  recentLoading: boolean;
  recentError: string;
  error: string;
  onService: (service: ServiceCard) => void;
  onRecent: (job: Job) => void;
  onRefresh: () => void;
};

/** What the home shows once it is pulled up: the ways to ride, and where the rider went last. */
export const HomeServices = ({ width, disabled, recent, error, onRecent, ...props }: Props) => (
  <>
    <Txt as="heading" header>
      Ways to use Vuro
    </Txt>
    <View style={styles.grid}>
      {serviceCards.map((card) => (
        <Press
          key={card.id}
          label={card.label}
          disabled={disabled}
          onPress={() => props.onService(card)}
          style={[styles.card, { width: (width - 40) / 2 }]}
        >
          <ServicePicture kind={card.id} width={width < 375 ? 73 : 82} height={58} />
          <Txt as="value" center>
            {card.label}
          </Txt>
        </Press>
      ))}
    </View>
    {props.loadingServices ? (
      <Txt as="small" muted live>
        Checking service availability…
      </Txt>
    ) : null}

    {recent.length > 0 ? (
      <View>
        <Txt as="heading" header>
          Recent trips
        </Txt>
        {recent.slice(0, 3).map((job) => (
          <Press
            key={job.id}
            label={`Plan a new trip to ${job.dropoff_address || 'this destination'}`}
            disabled={disabled}
            onPress={() => onRecent(job)}
            style={styles.trip}
          >
            <Icon name="clock" size={20} color={tones.rider.muted} />
            <Txt style={styles.address}>{job.dropoff_address || 'Completed ride'}</Txt>
            <Icon name="chevron" size={18} color={tones.rider.muted} />
          </Press>
        ))}
      </View>
    ) : props.recentLoading ? (
      <Txt as="small" muted live>
        Loading your completed trips…
      </Txt>
    ) : null}
    {props.recentError ? (
      <Txt as="small" muted live>
        Recent trips couldn’t be loaded. You can still enter a destination.
      </Txt>
    ) : null}

    {error ? (
      <Notice mood="warn" text={error}>
        <TextLink
          title="Try again"
          label="Refresh Home data"
          color={tones.rider.ink}
          onPress={props.onRefresh}
        />
      </Notice>
    ) : null}
  </>
);

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  card: {
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 6,
    paddingVertical: space.m,
    paddingHorizontal: space.s,
    borderRadius: radius.l,
    borderWidth: 1,
    borderColor: tones.rider.line,
    backgroundColor: shared.white,
  },
  trip: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    borderBottomWidth: 1,
    borderBottomColor: tones.rider.line,
  },
  address: { flex: 1 },
});
