import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { journeyDate } from '../../trip/journey';
import { Field } from '../../ui/base/Field';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space, tones } from '../../ui/base/tokens';
import { PickupButton } from '../../ui/kits/pickupKit';
import { useKeyboardUp } from '../../ui/page/keyboard';
import { Bubble, Talk } from '../../ui/Talk';
import { TextLink } from '../../ui/TextLink';
import { type SupportCase, type SupportMessage, supportStatus } from './supportModel';
import { mostText } from './supportOutbox';

type Props = {
  /** Absent until it has been read. */
  about: SupportCase | undefined;
  messages: readonly SupportMessage[];
  hasEarlier: boolean;
  interrupted: boolean;
  /** Why no earlier messages came. */
  error: string;
  loadingEarlier: boolean;
  draft: string;
  /** A request is under way or saved: no other can be written. */
  locked: boolean;
  sending: boolean;
  /** What shows is current enough to be answered. */
  maySend: boolean;
  onRetry: () => void;
  onEarlier: () => void;
  onDraft: (text: string) => void;
  onSend: () => void;
};

export function SupportConversationView({ about, messages, interrupted, error, ...page }: Props) {
  return (
    <>
      <Talk entries={messages.map(({ id, author_role }) => ({ id, own: author_role === 'RIDER' }))}>
        {interrupted ? (
          <Notice
            mood="bad"
            text={
              about
                ? 'Updates are interrupted. Your loaded conversation is kept.'
                : 'Conversation unavailable.'
            }
          >
            <PickupButton title="Retry conversation" onPress={page.onRetry} />
          </Notice>
        ) : about ? null : (
          <ActivityIndicator aria-label="Loading the conversation" color={tones.journey.accent} />
        )}
        {about ? <Head about={about} /> : null}
        {page.hasEarlier ? (
          <TextLink title="Load earlier messages" disabled={page.loadingEarlier} onPress={page.onEarlier} />
        ) : null}
        {error ? <Notice mood="bad" text={error} /> : null}
        <View role="log" aria-label="Messages" style={styles.log}>
          {messages.map((message) => (
            <Message key={message.id} message={message} />
          ))}
        </View>
        {about?.status === 'CLOSED' ? (
          <Notice text="This case is closed. Its conversation remains available in your case history." />
        ) : null}
      </Talk>
      {about && about.status !== 'CLOSED' ? <Reply {...page} /> : null}
    </>
  );
}

const Head = ({ about }: { about: SupportCase }) => (
  <View>
    <Txt as="heading" header>{`#${about.reference} · ${about.subject ?? ''}`}</Txt>
    <Txt muted>{supportStatus(about.status)}</Txt>
    <Txt as="small" muted>{`Updated ${journeyDate(about.updated_at)}`}</Txt>
    {about.job_id ? (
      <Txt as="small" muted selectable>
        {`Trip reference: ${about.job_id}`}
      </Txt>
    ) : null}
  </View>
);

function Message({ message: { kind, author_role, body, created_at } }: { message: SupportMessage }) {
  const time = journeyDate(created_at);
  if (kind === 'STATUS_UPDATE')
    return (
      <Txt as="small" muted center>
        {`${body} · ${time}`}
      </Txt>
    );
  const own = author_role === 'RIDER';
  return <Bubble own={own} author={own ? 'You' : 'VURO support'} body={body} time={time} />;
}

type ReplyProps = Pick<Props, 'draft' | 'locked' | 'sending' | 'maySend' | 'onDraft' | 'onSend'>;
function Reply({ draft, locked, sending, maySend, onDraft, onSend }: ReplyProps) {
  const typing = useKeyboardUp();
  return (
    <View style={styles.reply}>
      <Field
        label="Reply to this case"
        aria-label="Case reply"
        placeholder="Write your reply…"
        multiline
        maxLength={mostText}
        editable={!locked}
        value={draft}
        onChangeText={onDraft}
        helper={`${draft.length}/${mostText}`}
        style={styles.input}
      />
      <PickupButton
        primary
        title={sending ? 'Checking…' : 'Send reply'}
        disabled={!maySend || locked || !draft.trim()}
        onPress={onSend}
      />
      {/* A small screen has no room for it beside the keyboard. */}
      {typing ? null : (
        <Txt as="small" muted center>
          Replies join this case’s queue. No live agent is connected.
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  log: { gap: space.s },
  reply: {
    gap: space.s,
    paddingHorizontal: space.l,
    paddingVertical: space.m,
    borderTopWidth: 1,
    borderTopColor: tones.journey.line,
  },
  input: { maxHeight: 96, paddingVertical: 13 },
});
