import { StyleSheet } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import type { Correction } from './corrections';
import type { OnboardingStep } from './steps';

type Props = { changes: readonly Correction[]; onOpen: (step: OnboardingStep) => void };

/** What reviewers want changed; each leads to its place. */
export const RequestedChanges = ({ changes, onOpen }: Props) =>
  changes.length > 0 ? (
    <Notice mood="warn" icon="alert">
      <Txt as="value" color={shared.warn.ink}>
        {`${changes.length} update${changes.length > 1 ? 's' : ''} requested`}
      </Txt>
      {changes.map(({ id, label, note, step }) => (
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
      ))}
    </Notice>
  ) : null;

const styles = StyleSheet.create({
  change: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  note: { flex: 1 },
});
