import { Linking, StyleSheet, View } from 'react-native';
import { supportEmail } from '../../core/support';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space, tones } from '../../ui/base/tokens';
import { IconTile } from '../../ui/IconTile';
import { TextLink } from '../../ui/TextLink';
import { itemName } from './checklist';
import { useStepAction } from './friendlyError';
import { InfoBox, PrimaryButton, SecondaryButton, StatusPill } from './kit';
import type { OnboardingState } from './onboardingState';
import { RequestedChanges } from './RequestedChanges';
import { reviewOutcome } from './reviewOutcome';
import { ScreenShell } from './ScreenShell';
import type { OnboardingStep } from './steps';

type Props = {
  state: OnboardingState;
  onRefresh: () => Promise<void>;
  /** Leads to the checklist. */
  onCorrections: () => void;
  /** Leads straight to the place of one document. */
  onOpen: (step: OnboardingStep) => void;
  onSignOut?: () => void;
};

/** Where the submitted application stands, and what reviewers want changed. */
export function ReviewStatusScreen({ onRefresh, ...props }: Props) {
  const { busy, error, run } = useStepAction();
  return <ReviewStatusView {...props} busy={busy} error={error} onRefresh={() => void run(onRefresh)} />;
}

type ViewProps = Omit<Props, 'onRefresh'> & { busy: boolean; error: string; onRefresh: () => void };

export function ReviewStatusView({ state, busy, error, ...press }: ViewProps) {
  const { onRefresh, onCorrections, onOpen, onSignOut } = press;
  const { approved, refused, title, subtitle, word, icon, changes } = reviewOutcome(state);
  const reason = state.driver?.onboarding_review_note;
  const items = Object.entries(state.checklist ?? {});
  const ahead = approved ? 'Continue' : 'Refresh review status';
  const refresh = { title: busy ? 'Refreshing…' : ahead, busy, onPress: onRefresh };
  return (
    <ScreenShell
      title={title}
      subtitle={subtitle}
      logsOut={Boolean(onSignOut)}
      error={error}
      footer={
        <>
          {/* What the driver has to do comes first: refreshing changes nothing about it. */}
          {changes.length > 0 && !approved ? (
            <>
              <PrimaryButton title="Review requested changes" onPress={onCorrections} />
              <SecondaryButton {...refresh} />
            </>
          ) : (
            <PrimaryButton {...refresh} />
          )}
          {changes.length > 0 && approved ? (
            <SecondaryButton title="Review requested changes" onPress={onCorrections} />
          ) : null}
        </>
      }
    >
      <View style={styles.status}>
        <IconTile icon={icon} size={96} />
        <Txt as="heading">{word}</Txt>
      </View>
      {refused ? (
        <>
          <Notice mood="bad" icon="info" text={reason ?? ''} />
          <TextLink
            title={`Write to ${supportEmail}`}
            icon="email"
            onPress={() => void Linking.openURL(`mailto:${supportEmail}`).catch(() => undefined)}
          />
        </>
      ) : null}
      <RequestedChanges changes={changes} onOpen={onOpen} />
      {items.length > 0 ? (
        <View>
          <Txt as="heading" header>
            Application items
          </Txt>
          {items.map(([id, item]) => (
            <View key={id} style={styles.item}>
              <Txt style={styles.label}>{itemName(id)}</Txt>
              <StatusPill status={item?.status} optional={item?.required === false} />
            </View>
          ))}
        </View>
      ) : null}
      <InfoBox>
        {changes.length > 0
          ? 'Save the requested updates in Vuro Driver. They will return to review automatically; you do not need to repeat completed safety steps.'
          : 'Document uploads and onboarding completion do not grant permission to drive. Activation remains subject to Vuro’s review and Driver status controls.'}
      </InfoBox>
      {onSignOut ? <SecondaryButton title="Log out" onPress={onSignOut} /> : null}
    </ScreenShell>
  );
}

const styles = StyleSheet.create({
  status: { alignItems: 'center', gap: space.m },
  item: {
    minHeight: 52,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: space.m,
    rowGap: space.xs,
    paddingVertical: space.s,
    borderBottomWidth: 1,
    borderBottomColor: tones.rider.line,
  },
  label: { flexGrow: 1, flexShrink: 1, flexBasis: 150, textTransform: 'capitalize' },
});
