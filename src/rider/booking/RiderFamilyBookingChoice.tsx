import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { useForeground } from '../../core/useForeground';
import { usePolling } from '../../core/usePolling';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { CheckBox, Radio } from '../../ui/Check';
import { PlanCard, PlanLink, PlanSection } from '../../ui/kits/planKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { Loading } from '../../ui/Loading';
import { type FamilyRideOptions, readFamilyRideOptions } from '../family/familyOptions';
import type { FamilyChoice } from './plan';

type Props = {
  api: ApiClient;
  choice: Pick<FamilyChoice, 'id' | 'consent'>;
  disabled: boolean;
  onFamily: (id: string | null) => void;
  onConsent: (consent: boolean) => void;
  /** Whether the ride can be requested with this choice. */
  onReady: (ready: boolean) => void;
};

/** Whose history the trip goes into: the rider's own, or also that of a family, if the rider agrees. */
export function RiderFamilyBookingChoice({ api, choice, disabled, onFamily, onConsent, onReady }: Props) {
  const [owner] = useState(api.session?.user.id ?? '');
  const {
    data: options,
    error,
    loading,
    refresh,
  } = usePolling(() => readFamilyRideOptions(api, owner), owner, minute);
  // Whoever comes back to the app agrees anew to what the family will see of the trip.
  useForeground(() => onConsent(false));

  const chosen = options?.enabled && !error && options.families.some(({ id }) => id === choice.id);
  const ready = choice.id === null || Boolean(chosen && choice.consent);
  const tell = useEffectEvent(onReady);
  useEffect(() => tell(ready), [ready]);

  return (
    <FamilyChoiceView
      {...{ options, loading, disabled, onConsent }}
      {...choice}
      failed={error !== ''}
      onFamily={(id) => {
        onConsent(false);
        onFamily(id);
      }}
      onRefresh={() => {
        onConsent(false);
        void refresh();
      }}
    />
  );
}

const minute = 60_000;

type ViewProps = Pick<Props, 'disabled' | 'onFamily' | 'onConsent'> &
  Props['choice'] & {
    options: FamilyRideOptions | undefined;
    loading: boolean;
    failed: boolean;
    onRefresh: () => void;
  };

export function FamilyChoiceView({ options, loading, failed, disabled, id, consent, ...act }: ViewProps) {
  const known = options?.families.some((family) => family.id === id) ?? false;
  const open = options?.enabled ?? false;
  return (
    <View testID="family-booking-choice">
      <PlanSection title="Book through a profile">
        <PlanCard>
          <View role="radiogroup" aria-label="Book through a profile">
            <Radio
              label="Personal"
              spoken="Book with Personal"
              detail="Your private trip history"
              value={id === null}
              disabled={disabled}
              onChange={() => act.onFamily(null)}
            />
            {options?.families.map((family) => (
              <Radio
                key={family.id}
                label={family.label}
                spoken={`Book with ${family.label}`}
                detail="Family trip history · review payment below"
                value={family.id === id}
                disabled={disabled || !open}
                onChange={() => act.onFamily(family.id)}
                onAgain={() => act.onFamily(family.id)}
              />
            ))}
          </View>
          {loading && !options ? <Loading /> : null}
          <ErrorNotice
            message={
              failed ? 'Family choices are unavailable. Your selected profile has not been changed.' : ''
            }
          />
          {options && !open ? (
            <Txt as="small" muted>
              Family booking is not available yet. Personal booking remains separate.
            </Txt>
          ) : null}
          {id === null ? null : (
            <>
              <ErrorNotice message={known || !options ? '' : unavailable} />
              <Notice icon="info" text={shared} />
              <CheckBox
                label="I agree to share this trip’s history and recorded fare with the Family owner."
                spoken="Agree to share this trip history and recorded fare"
                value={consent}
                disabled={disabled || !known || !open}
                onChange={act.onConsent}
              />
            </>
          )}
          {options?.hasMore ? (
            <Txt as="small" muted>
              The first 100 profiles are shown. Contact support if a profile is missing.
            </Txt>
          ) : null}
          <PlanLink
            start
            title="Refresh Family choices"
            label="Refresh Family booking choices"
            disabled={disabled || loading}
            onPress={act.onRefresh}
          />
        </PlanCard>
      </PlanSection>
    </View>
  );
}

const unavailable =
  'Your selected Family profile is unavailable. Choose a profile explicitly before requesting.';
const shared =
  'After the trip ends, its route, status and recorded fare appear in Family reports. The owner can see trips shared by current members; members see only their own. Leaving or removal stops that report access. No live location is shared. Choose who pays below. Family wallet booking remains unavailable; no wallet is charged by selecting this profile.';
