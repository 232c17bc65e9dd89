import { StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Empty } from '../../ui/Empty';
import { IconButton } from '../../ui/IconButton';
import { Info, TitledCard } from '../../ui/kits/driverCards';
import { DriverAction, DriverPanel } from '../../ui/kits/driverKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { Loading } from '../../ui/Loading';
import { Pill } from '../../ui/Pill';
import { Avatar } from '../../ui/page/layout';
import { TextLink } from '../../ui/TextLink';
import { priorityNames } from './ContactForm';
import { maskedPhone } from './contactRules';
import type { ContactKind, SafetyContact } from './safetyContacts';
import type { SafetyContactsState } from './useSafetyContacts';

const texts = {
  trusted: {
    title: 'Your Trusted Contacts',
    icon: 'users',
    about:
      'Add people you trust. You can manage your contacts and choose when to share information through available Vuro safety features.',
    add: '+ Add Trusted Contact',
    none: 'No Trusted Contacts Yet',
    invite: 'Add someone you trust to your Vuro safety contacts.',
    first: 'Add Your First Contact',
    note: 'Adding a trusted contact does not activate trip sharing or make them an emergency contact.',
  },
  emergency: {
    title: 'Your Emergency Contacts',
    icon: 'phone',
    about:
      'Keep your emergency contact details up to date so Vuro can use its configured safety-support process when needed.',
    add: '+ Add Emergency Contact',
    none: 'No Emergency Contacts Added',
    invite: 'Add someone who may be contacted through Vuro’s configured safety-support process.',
    first: 'Add Emergency Contact',
    note: 'Emergency Contacts are separate from Trusted Contacts. Adding someone does not dispatch emergency services.',
  },
} as const;

export function ContactList({ kind, list, error: failure, sheet, turnTo, openSheet }: SafetyContactsState) {
  const { contacts, error, loading, refresh } = list;
  const words = texts[kind];
  return (
    <>
      <TitledCard title={words.title} icon={words.icon}>
        <Txt>{words.about}</Txt>
        <DriverAction title={words.add} onPress={() => turnTo('add')} />
      </TitledCard>
      <ErrorNotice message={error || (sheet ? '' : failure)} />
      {loading && !contacts?.length ? <Loading text="Loading your contacts…" /> : null}
      {contacts?.length === 0 && !loading && !error ? (
        <Empty icon="users" title={words.none} text={words.invite}>
          <DriverAction title={words.first} secondary onPress={() => turnTo('add')} />
        </Empty>
      ) : null}
      {contacts?.map((contact) => (
        <ContactCard
          key={contact.id}
          kind={kind}
          contact={contact}
          onOptions={() => openSheet('options', contact.id)}
        />
      ))}
      <Info text={words.note} />
      <TextLink title="Refresh contacts" icon="refresh" disabled={loading} onPress={() => void refresh()} />
    </>
  );
}

type CardProps = { kind: ContactKind; contact: SafetyContact; onOptions: () => void };
function ContactCard({ kind, contact: { name, entry }, onOptions }: CardProps) {
  const rank = entry.priority === 'ADDITIONAL' ? 'Additional' : `${priorityNames[entry.priority]} Contact`;
  return (
    <DriverPanel>
      <View style={styles.head}>
        <Avatar name={name} blank="?" />
        <View style={styles.names}>
          <Txt as="value">{name}</Txt>
          {entry.relationship ? <Txt muted>{entry.relationship}</Txt> : null}
          <Pill
            mood={entry.priority === 'PRIMARY' ? 'good' : 'info'}
            text={kind === 'emergency' ? rank : 'Added'}
          />
        </View>
        <IconButton
          label={`Contact options for ${name}`}
          icon="more"
          onPress={onOptions}
          style={styles.more}
        />
      </View>
      <Txt>{`Phone: ${maskedPhone(entry.phone)}`}</Txt>
      {entry.alt_phone ? <Txt muted>{`Alternative: ${maskedPhone(entry.alt_phone)}`}</Txt> : null}
      {entry.email ? <Txt>{`Email: ${entry.email}`}</Txt> : null}
    </DriverPanel>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  names: { flex: 1, gap: space.xs },
  more: { width: 48, minHeight: 48 },
});
