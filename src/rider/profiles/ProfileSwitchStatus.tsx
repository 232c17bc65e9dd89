import { View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { FundingButton } from '../../ui/kits/FundingButton';
import { Outcome, OutcomeText, WalletPage } from '../../ui/kits/WalletPage';
import { RideProfileSummary } from './RideProfileSummary';
import { currentRideProfile } from './rideProfile';
import type { RideProfilesProps } from './rideProfilesProps';

/** A change of the profile that pays, until the rider has seen what became of it. */
export function ProfileSwitchStatus({ result, busy, error, ...props }: RideProfilesProps) {
  const isFinal = result === 'APPLIED' || result === 'REJECTED';
  const { mark, title, text, done } = isFinal ? outcomes[result] : waiting(busy);
  return (
    <WalletPage
      title="Ride profiles"
      backLabel={props.backLabel}
      onBack={props.onBack}
      news={`${title} ${error}`}
      footer={
        isFinal ? (
          <FundingButton title={done} onPress={props.onDone} />
        ) : (
          <>
            <FundingButton
              title={done}
              busy={busy}
              disabled={!busy && !props.canCheck}
              onPress={props.onStatus}
            />
            <FundingButton title={props.returnLabel} secondary onPress={props.onBack} />
          </>
        )
      }
    >
      <Outcome mark={mark} busy={busy} title={title}>
        <OutcomeText text={text} />
      </Outcome>
      <Notice mood="bad" text={error} />
      {isFinal ? (
        <View>
          <RideProfileSummary profile={currentRideProfile(props.snapshot)} selected />
        </View>
      ) : null}
    </WalletPage>
  );
}

const outcomes = {
  APPLIED: {
    mark: 'check',
    title: 'Ride profile selected',
    text: 'Your choice is confirmed for new ride requests. Existing bookings are unchanged.',
    done: 'Done',
  },
  REJECTED: {
    mark: 'alert',
    title: 'Profile not changed',
    text: 'This choice was not applied. Check the available profiles before trying again.',
    done: 'Back to profiles',
  },
} as const;

const waiting = (busy: boolean) =>
  ({
    mark: 'clock',
    title: busy ? 'Checking ride profile…' : 'Profile change not confirmed',
    text: 'Your last confirmed profile stays in effect. Check this request before choosing again.',
    done: busy ? 'Checking profile…' : 'Check profile status',
  }) as const;
