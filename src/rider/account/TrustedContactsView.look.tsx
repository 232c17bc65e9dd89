import type { Looks } from '../../ui/look/Stage';
import { GenderView } from './RiderGenderDeclaration';
import { TrustedContactsView } from './TrustedContactsView';
import { draftOf, newContact } from './trustedContact';

const press = () => undefined;
const thabo = {
  id: '1',
  contact_name: 'Thabo Mokoena',
  relationship: 'Brother',
  phone: '082 555 0134',
  email: 'thabo.mokoena@example.com',
};
const page = {
  contacts: [thabo],
  error: '',
  saveError: '',
  removalError: '',
  note: '',
  busy: false,
  loading: false,
  uncertain: false,
  editor: null,
  removing: null,
  onRefresh: press,
  onAdd: press,
  onEdit: press,
  onDraft: press,
  onSave: press,
  onCloseEditor: press,
  onRemoving: press,
  onRemove: press,
};
const gender = { saved: undefined, loading: false, error: '', busy: false, onChoice: press, onSave: press };

export default {
  empty: <TrustedContactsView {...page} contacts={[]} />,
  removing: <TrustedContactsView {...page} removing="1" />,
  new: <TrustedContactsView {...page} editor={newContact} note="Contact removed." />,
  uncertain: (
    <TrustedContactsView
      {...page}
      editor={draftOf(thabo)}
      uncertain
      saveError="Connection interrupted. Refresh to check what was saved before trying again."
    />
  ),
  'gender open': <GenderView {...gender} choice="FEMALE" />,
  'gender declared': (
    <GenderView {...gender} choice="" saved={{ declared_gender: 'FEMALE', identity_approved: false }} />
  ),
} satisfies Looks;
