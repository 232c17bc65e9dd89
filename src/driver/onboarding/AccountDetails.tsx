import { displayDate } from '../../core/typedDate';
import { SummaryCard, SummaryLine } from './kit';
import type { OnboardingState } from './onboardingState';

type Props = { profile: OnboardingState['profile']; city: string | null | undefined };

export function AccountDetails({ profile, city }: Props) {
  const { first_name, middle_names, last_name, display_name, date_of_birth } = profile ?? {};
  const names = [first_name, middle_names, last_name].filter(Boolean).join(' ');
  return (
    <SummaryCard title="Account details">
      <SummaryLine label="Driver" value={names.replace(/\s+/g, ' ').trim()} />
      <SummaryLine label="Display name" value={display_name} />
      <SummaryLine label="Date of birth" value={displayDate(date_of_birth)} />
      <SummaryLine label="Operating city" value={city} />
    </SummaryCard>
  );
}
