import { ActivityIndicator, StyleSheet } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { DriverAction, DriverPanel, VURO_BLUE } from '../../ui/kits/driverKit';
import { Scroll } from '../../ui/page/Scroll';
import { ActionRow } from './EmergencyPage';
import type { HelpContact } from './helpContacts';

type Props = {
  /** Null while nobody knows them: neither the backend answers, nor has the phone any of an earlier answer. */
  contacts: readonly HelpContact[] | null;
  loading: boolean;
  /** A message is being prepared. */
  writing: boolean;
  load: () => void;
  onWrite: (contact: HelpContact, by: 'sms' | 'email') => void;
  onAdd: () => void;
};

export const EmergencyContacts = ({ contacts, loading, writing, load, onWrite, onAdd }: Props) => (
  <Scroll contentContainerStyle={styles.content}>
    <Txt as="title" header>
      Choose a saved contact to contact using your phone.
    </Txt>
    {loading ? <ActivityIndicator aria-label="Loading" color={VURO_BLUE} /> : null}
    {contacts || loading ? null : <ActionRow icon="refresh" label="Try again" onPress={load} />}
    {contacts?.length === 0 && !loading ? (
      <>
        <Txt muted>No trusted contacts added</Txt>
        <ActionRow icon="users" label="Add Trusted Contact" onPress={onAdd} />
      </>
    ) : null}
    {contacts?.map((contact) => (
      <DriverPanel key={contact.id}>
        <Txt as="value">{contact.contact_name}</Txt>
        {contact.phone ? (
          <DriverAction title="Send SMS" disabled={writing} onPress={() => onWrite(contact, 'sms')} />
        ) : null}
        {contact.email ? (
          <DriverAction
            title="Send email"
            secondary={Boolean(contact.phone)}
            disabled={writing}
            onPress={() => onWrite(contact, 'email')}
          />
        ) : null}
      </DriverPanel>
    ))}
    <Txt as="small" muted>
      Sending is completed in your phone’s messaging app, not automatically by Vuro.
    </Txt>
  </Scroll>
);

const styles = StyleSheet.create({ content: { flexGrow: 1, padding: space.l, gap: space.m } });
