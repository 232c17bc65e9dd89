import { StyleSheet, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconTile } from '../../ui/IconTile';
import { stepOfItem } from './checklist';
import { useStepAction } from './friendlyError';
import { InfoBox, PrimaryButton, SecondaryButton, StatusPill } from './kit';
import type { OnboardingState } from './onboardingState';
import { reviewOutcome } from './reviewOutcome';
import { ScreenShell } from './ScreenShell';
import type { DocumentStep } from './steps';

type Props = {
  state: OnboardingState;
  onRefresh: () => Promise<void>;
  /** Leads to the checklist. */
  onCorrections: () => void;
  /** Leads straight to the place of one document. */
  onOpen: (step: DocumentStep) => void;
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
  const { approved, title, subtitle, word, icon, changes } = reviewOutcome(state);
  const items = Object.entries(state.checklist ?? {});
  const ahead = approved ? 'Continue' : 'Refresh review status';
  const refresh = { title: busy ? 'Refreshing…' : ahead, busy, onPress: onRefresh };
  return (
    <ScreenShell
      title={title}
      subtitle={subtitle}
      error={error}
      footer={
        <>
          {/* What has to be done comes first; one look more changes nothing about it. */}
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
      {changes.length > 0 ? (
        <Notice mood="warn" icon="alert">
          <Txt as="value" color={shared.warn.ink}>
            {`${changes.length} update${changes.length > 1 ? 's' : ''} requested`}
          </Txt>
          {changes.map(({ id, label, note }) => {
            const step = stepOfItem(id);
            return (
              <Press
                key={id}
                label={`${label}: ${note}`}
                onPress={step && (() => onOpen(step))}
                style={styles.change}
              >
                <Txt as="small" color={shared.warn.ink} style={styles.note}>
                  {`${label}: ${note}`}
                </Txt>
                {step ? <Icon name="chevron" size={18} color={shared.warn.ink} /> : null}
              </Press>
            );
          })}
        </Notice>
      ) : null}
      {items.length > 0 ? (
        <View>
          <Txt as="heading" header>
            Application items
          </Txt>
          {items.map(([id, item]) => (
            <View key={id} style={styles.item}>
              <Txt style={styles.label}>{id.replaceAll('_', ' ')}</Txt>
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
  change: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  note: { flex: 1 },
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
