import { Progress } from '../../ui/base/Progress';
import { useSavePress } from '../files/useFiles';
import { PrimaryButton } from './kit';
import type { StepForm } from './useStep';

type Props = {
  step: Pick<StepForm, 'preparing' | 'due' | 'wait' | 'waits' | 'busy' | 'saving' | 'sent'>;
  title: string;
  saving?: string;
  onPress: () => void;
};

/** The button at the foot of a step. It tells what the save waits for, and how far it has come. */
export function SaveButton({ step, title, saving = 'Saving…', onPress }: Props) {
  const press = useSavePress(step, onPress);
  return (
    <>
      {step.sent === null ? null : <Progress part={step.sent} label="Sent" />}
      <PrimaryButton
        title={step.waits ? 'Preparing…' : step.busy ? saving : title}
        busy={step.saving}
        onPress={press}
      />
    </>
  );
}
