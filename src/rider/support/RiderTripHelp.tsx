import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { ToneProvider } from '../../ui/base/Txt';
import { shared, tones } from '../../ui/base/tokens';
import { IconButton } from '../../ui/IconButton';
import { PickupButton } from '../../ui/kits/pickupKit';
import { Layer } from '../../ui/layers/Layer';
import { useBack } from '../../ui/layers/useBack';
import { hideKeyboard, KeyboardRoom } from '../../ui/page/keyboard';
import { TopBar } from '../../ui/page/TopBar';
import { useOwnTrips } from '../activity/useOwnTrips';
import { ContactAgent } from './HelpHome';
import { HelpPageView } from './HelpPageView';
import { type HelpCentre, type HelpPage, helpCentreOf } from './helpCentre';
import { SavedSupportRequest } from './SavedSupportRequest';
import { topicLabel } from './supportModel';
import { type RiderSupport, useRiderSupport } from './useRiderSupport';

type Props = {
  api: ApiClient;
  visible: boolean;
  /** The trip from which help was asked for. */
  job?: Job;
  /** Others that a case may be about. */
  jobs?: readonly Job[];
  onClose: () => void;
  /** Leads to the safety tools of the place that opened it. */
  onSafety?: () => void;
  /** Leads to all of the rider's trips. */
  onSeeAll?: () => void;
};

/** Where riders find an answer, tell what happened and read what the support team says. */
export const RiderTripHelp = (props: Props) => <Help key={props.api.session?.user.id} {...props} />;

function Help({ api, visible, job, onClose, ...host }: Props) {
  const support = useRiderSupport(api, visible);
  const [centre] = useState(() => helpCentreOf(support.owner));
  const enter = useEffectEvent(() => (visible ? centre.enter(job) : centre.leave(job)));
  const jobId = job?.id;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another trip is another beginning.
  useEffect(() => enter(), [visible, jobId]);
  const { pending } = support;
  useEffect(() => {
    if (pending) centre.recall(pending);
  }, [centre, pending]);
  return (
    <Layer open={visible} label="Help centre" onClose={onClose}>
      <OpenHelp api={api} job={job} {...host} centre={centre} support={support} onClose={onClose} />
    </Layer>
  );
}

const titles: Record<Exclude<HelpPage, 'form'>, string> = {
  home: 'Help centre',
  review: 'Review your case',
  cases: 'Your cases',
  conversation: 'Case conversation',
  channel: 'Contact support',
  safety: 'Emergency / SOS',
  articles: 'Help articles',
  trips: 'Recent trips',
};

type OpenProps = Omit<Props, 'visible'> & { centre: HelpCentre; support: RiderSupport };

function OpenHelp({ api, job, jobs = [], centre, support, onClose, ...host }: OpenProps) {
  const state = useSyncExternalStore(centre.subscribe, centre.get);
  const { page, topic } = state;
  const { action, pending } = support;
  const trips = useOwnTrips(job ? [job, ...jobs] : jobs, support.owner);
  const go = (next: HelpPage) => {
    hideKeyboard();
    action.setError('');
    centre.go(next);
  };

  /** Leads to the case that came of a request, unless the rider has gone elsewhere since. */
  const settle = (act: () => Promise<{ id: string }>) =>
    void action.run(async () => {
      const stays = centre.stays();
      const { id } = await act();
      if (stays()) centre.go('conversation', { caseId: id });
    });
  const submit = () => {
    const body = state.drafts[topic] ?? '';
    settle(() => support.create(topic, state.subtopic, state.trip?.id ?? null, body));
  };

  useBack(() => {
    if (action.busy) return true;
    if (page === 'home') return false;
    action.setError('');
    centre.back();
    return true;
  });

  const written = Boolean(state.drafts[topic]?.trim()) && (topic !== 'OTHER' || state.subtopic !== null);
  const mayCheck = support.ready && !action.busy;
  const stuck =
    support.restoreError || pending || action.error ? (
      <SavedSupportRequest
        support={support}
        onCheck={() => settle(support.recover)}
        onRetry={() => settle(support.retry)}
      />
    ) : null;
  const next =
    page === 'home' ? (
      <ContactAgent onPress={() => go('channel')} />
    ) : page === 'form' ? (
      <PickupButton
        primary
        title="Continue"
        disabled={!written || action.busy}
        onPress={() => go('review')}
      />
    ) : page === 'review' ? (
      <PickupButton
        primary
        title={action.busy ? 'Submitting…' : 'Submit case'}
        disabled={!written || !mayCheck || pending !== null}
        final
        onPress={submit}
      />
    ) : null;
  return (
    <ToneProvider value={tones.journey}>
      <KeyboardRoom>
        <View style={styles.page}>
          <TopBar
            centred
            title={page !== 'form' ? titles[page] : topic === 'OTHER' ? 'Other issue' : topicLabel(topic)}
            disabled={action.busy}
            onBack={onClose}
            right={
              page === 'safety' ? null : (
                <IconButton
                  icon="shield"
                  label="Emergency and safety options"
                  color={tones.journey.ink}
                  onPress={() => go('safety')}
                />
              )
            }
          />
          <HelpPageView
            {...host}
            {...{ api, state, trips, support, centre, go }}
            footer={
              stuck || next ? (
                <>
                  {stuck}
                  {next}
                </>
              ) : null
            }
          />
        </View>
      </KeyboardRoom>
    </ToneProvider>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.white },
});
