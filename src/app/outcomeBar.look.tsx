import type { Looks } from '../ui/look/Stage';
import { OutcomeBarView } from './OutcomeBar';

const close = () => undefined;

export default {
  saved: <OutcomeBarView page="Trusted contacts" text="Contact saved." failed={false} onClose={close} />,
  failed: (
    <OutcomeBarView
      page="Membership & Payments"
      text="We could not confirm that change. Your existing membership and payment arrangements have not been marked as changed."
      failed
      onClose={close}
    />
  ),
} satisfies Looks;
