import type { Looks } from '../../ui/look/Stage';
import { RiderContactView } from './RiderContactScreen';

const view = { number: '', onNumber: () => undefined, error: '', busy: false, onSave: () => undefined };

export default {
  empty: <RiderContactView {...view} />,
  wrong: <RiderContactView {...view} number="012 345" error="Enter a valid South African mobile number." />,
  saving: <RiderContactView {...view} number="082 123 4567" busy />,
} satisfies Looks;
