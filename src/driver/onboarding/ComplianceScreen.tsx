import { useState } from 'react';
import { View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { type ChecklistEntry, checklistSections } from './checklist';
import { otherCorrections } from './corrections';
import { ChecklistRow, InfoBox, PrimaryButton, SecondaryButton } from './kit';
import type { OnboardingState } from './onboardingState';
import { RequestedChanges } from './RequestedChanges';
import { noteToAnswer } from './reviewNotes';
import { ScreenShell } from './ScreenShell';
import { combineStatus, isSubmitted, type OnboardingStep } from './steps';

type Props = {
  state: OnboardingState;
  onOpen: (step: OnboardingStep) => void;
  onNext: () => void;
  /** Leads to the review of a submitted application. */
  onBack: () => void;
};

/** The documents of the application: what has been sent, what is missing, and what a reviewer sent back. */
export function ComplianceScreen({ state, onOpen, onNext, onBack }: Props) {
  const [error, setError] = useState('');
  const submitted = isSubmitted(state);
  const itemsOf = (row: ChecklistEntry) => row.items.map((item) => state.checklist?.[item]);
  const next = () =>
    state.computed?.compliance_complete
      ? onNext()
      : setError(
          'Complete the required saved submissions before continuing. Optional items can be added later.',
        );
  return (
    <ScreenShell
      title="Compliance Documents"
      subtitle="Tap each category to capture your paperwork."
      onBack={submitted ? onBack : undefined}
      error={error}
      footer={
        submitted ? (
          <SecondaryButton title="Back to your review" onPress={onBack} />
        ) : (
          <PrimaryButton title="Next: Payout & Invoicing" onPress={next} />
        )
      }
    >
      <RequestedChanges changes={otherCorrections(state)} onOpen={onOpen} />
      {checklistSections.map(({ title, rows }) => (
        <View key={title}>
          <Txt as="heading" header>
            {title}
          </Txt>
          {rows.map((row, at) => (
            <ChecklistRow
              key={row.step}
              icon={row.icon}
              title={row.title}
              subtitle={row.needs}
              optional={row.optional}
              status={combineStatus(...itemsOf(row).map((item) => item?.status))}
              note={itemsOf(row).map(noteToAnswer).find(Boolean)}
              last={at === rows.length - 1}
              onPress={() => onOpen(row.step)}
            />
          ))}
        </View>
      ))}
      <InfoBox>Uploaded does not mean approved. Every document is reviewed manually.</InfoBox>
      {submitted ? null : (
        <InfoBox>
          Next you need a proof of address and your bank details. Then come five short safety cards and six
          questions about them.
        </InfoBox>
      )}
      <Txt as="small" muted center>
        Progress is saved as you go.
      </Txt>
    </ScreenShell>
  );
}
