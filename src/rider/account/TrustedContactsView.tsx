import { View } from 'react-native';
import type { TrustedContact } from '../../core/records/trustedContact';
import { Field } from '../../ui/base/Field';
import { Button, Card, Copy, colors, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { type ContactDraft, canSave } from './trustedContact';

type Props = {
  /** Absent until the first list has arrived. */
  contacts: readonly TrustedContact[] | undefined;
  error: string;
  saveError: string;
  removalError: string;
  note: string;
  busy: boolean;
  loading: boolean;
  uncertain: boolean;
  editor: ContactDraft | null;
  /** The contact whose removal waits to be confirmed. */
  removing: string | null;
  onRefresh: () => void;
  onAdd: () => void;
  onEdit: (contact: TrustedContact) => void;
  onDraft: (draft: ContactDraft) => void;
  onSave: (draft: ContactDraft) => void;
  onCloseEditor: () => void;
  onRemoving: (id: string | null) => void;
  onRemove: (id: string) => void;
};

export function TrustedContactsView(props: Props) {
  const { contacts, error, note, busy, loading, uncertain, editor, onRefresh, onAdd } = props;
  return (
    <View style={{ gap: 16 }}>
      <Card>
        <Heading>Safety & trusted contacts</Heading>
        <Copy muted>
          Contacts are saved to your VURO account. Saving a contact does not send an alert or start live
          sharing.
        </Copy>
        <Copy muted>
          For urgent help, use your phone’s emergency dialler. VURO emergency monitoring, audio recording and
          automated safety check-ins are not established.
        </Copy>
        <ErrorNotice message={error} />
        {note ? <Copy>{note}</Copy> : null}
        {contacts ? null : <Copy muted>Loading contacts…</Copy>}
        {contacts?.length === 0 ? <Copy muted>No trusted contacts yet.</Copy> : null}
        {contacts?.map((contact) => (
          <Contact key={contact.id} contact={contact} {...props} />
        ))}
        <Button title="Refresh contacts" secondary disabled={busy || loading} onPress={onRefresh} />
        <Button
          title="Add trusted contact"
          secondary={props.removing !== null}
          disabled={busy || Boolean(editor) || uncertain}
          onPress={onAdd}
        />
      </Card>
      {editor ? <Editor key={editor.id} {...props} editor={editor} /> : null}
    </View>
  );
}

const joined = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' · ');

function Contact({
  contact,
  busy,
  uncertain,
  removing,
  removalError,
  onEdit,
  onRemoving,
  onRemove,
}: Props & { contact: TrustedContact }) {
  const { id, contact_name: name, relationship, phone, email } = contact;
  const locked = busy || uncertain;
  return (
    <View style={{ gap: 8, paddingBottom: 12, borderBottomWidth: 1, borderBottomColor: colors.line }}>
      <View>
        <Copy>{joined(name, relationship)}</Copy>
        <Copy muted>{joined(phone, email)}</Copy>
      </View>
      <Button title={`Edit ${name}`} secondary disabled={locked} onPress={() => onEdit(contact)} />
      <Button title={`Remove ${name}`} secondary disabled={locked} onPress={() => onRemoving(id)} />
      {removing === id ? (
        <>
          <Copy>Remove this contact from your VURO account?</Copy>
          <ErrorNotice message={removalError} />
          <Button title="Confirm contact removal" danger disabled={busy} final onPress={() => onRemove(id)} />
          <Button title="Keep contact" secondary onPress={() => onRemoving(null)} />
        </>
      ) : null}
    </View>
  );
}

function Editor({
  editor,
  busy,
  uncertain,
  saveError,
  onDraft,
  onSave,
  onCloseEditor,
}: Props & { editor: ContactDraft }) {
  const locked = busy || uncertain;
  const field = (name: 'contact_name' | 'relationship' | 'phone' | 'email') => ({
    value: editor[name],
    editable: !locked,
    onChangeText: (text: string) => onDraft({ ...editor, [name]: text }),
    autoComplete: 'off' as const,
  });
  return (
    <Card>
      <Heading>{editor.id ? 'Edit contact' : 'New trusted contact'}</Heading>
      {/* Below a few contacts the form opens out of sight; the focus scrolls to it. */}
      <Field label="Contact name" autoFocus {...field('contact_name')} />
      <Field label="Relationship" {...field('relationship')} />
      <Field label="Contact phone" keyboardType="phone-pad" {...field('phone')} />
      <Field
        label="Contact email"
        keyboardType="email-address"
        autoCapitalize="none"
        autoCorrect={false}
        {...field('email')}
      />
      <Copy muted>
        Supply a phone number or email. Automatic trip and SOS alerts remain unavailable in this test build.
      </Copy>
      {uncertain ? (
        <Copy>
          The connection failed after sending. Check the refreshed contact list before adding anything again.
        </Copy>
      ) : null}
      <ErrorNotice message={saveError} />
      <Button title="Save contact" disabled={locked || !canSave(editor)} onPress={() => onSave(editor)} />
      <Button
        title={uncertain ? 'Close editor and check contacts' : 'Cancel contact edit'}
        secondary
        disabled={busy}
        onPress={onCloseEditor}
      />
    </Card>
  );
}
