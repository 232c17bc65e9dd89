import { Txt } from '../../ui/base/Txt';
import { Info, TitledCard } from '../../ui/kits/driverCards';
import { DriverAction } from '../../ui/kits/driverKit';
import { ContactForm } from './ContactForm';
import { ContactList } from './ContactList';
import { ContactSheets } from './ContactSheets';
import { HubPage } from './hubKit';
import { type ContactsProps, type SafetyContactsState, useSafetyContacts } from './useSafetyContacts';

type Props = ContactsProps & { notice: string; onBack: () => void };

export function SafetyContacts({ notice, onBack, ...props }: Props) {
  const state = useSafetyContacts(props);
  return <SafetyContactsView {...state} notice={notice} onBack={onBack} />;
}

type ViewProps = SafetyContactsState & Pick<Props, 'notice' | 'onBack'>;
export function SafetyContactsView({ notice, onBack, ...state }: ViewProps) {
  const { kind, mode, turnTo } = state;
  const Kind = kind === 'trusted' ? 'Trusted' : 'Emergency';
  const titles = {
    list: `${Kind} Contacts`,
    add: `Add ${Kind} Contact`,
    edit: `Edit ${Kind} Contact`,
    view: `View ${Kind} Contact`,
  };
  return (
    <HubPage
      title={titles[mode]}
      notice={state.settled || notice}
      backTo={mode === 'list' ? undefined : titles.list}
      onBack={mode === 'list' ? onBack : () => turnTo('list')}
    >
      {mode === 'list' ? <ContactList {...state} /> : null}
      {mode === 'view' ? <Details {...state} name={`${Kind} Contact`} place={`${Kind} Contacts`} /> : null}
      {mode === 'add' || mode === 'edit' ? <ContactForm {...state} /> : null}
      <ContactSheets {...state} />
    </HubPage>
  );
}

type DetailsProps = SafetyContactsState & { name: string; place: string };
function Details({ kind, contact, draft, name, place, turnTo, openSheet }: DetailsProps) {
  return (
    <>
      <TitledCard title={contact?.name || name} icon="user">
        <Txt>{`Relationship: ${draft.relationship}`}</Txt>
        <Txt selectable>{`Phone: ${draft.phone}`}</Txt>
        {draft.alt_phone ? <Txt selectable>{`Alternative: ${draft.alt_phone}`}</Txt> : null}
        {draft.email ? <Txt selectable>{`Email: ${draft.email}`}</Txt> : null}
        {kind === 'emergency' ? <Txt>{`Priority: ${draft.priority.toLowerCase()}`}</Txt> : null}
        <DriverAction title="Edit Contact" onPress={() => turnTo('edit', contact)} />
        <DriverAction title="Remove Contact" secondary onPress={() => openSheet('removal')} />
      </TitledCard>
      <Info text={`This contact is saved in ${place} only.`} />
    </>
  );
}
