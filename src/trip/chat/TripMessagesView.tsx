import { use } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { Field } from '../../ui/base/Field';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Button } from '../../ui/kits/riderKit';
import { InSight } from '../../ui/page/InSight';
import { KeyboardRoom } from '../../ui/page/keyboard';
import { HelpContext } from '../../ui/page/PageBoundary';
import { TopBar } from '../../ui/page/TopBar';
import { Talk } from '../../ui/Talk';
import { TextLink } from '../../ui/TextLink';
import { timeOfDay } from '../timing';
import type { Sides, TripMessage } from './chatMessages';
import { chatTexts } from './chatTexts';
import type { ConversationView } from './useConversation';

type Props = ConversationView & { role: Sides['role']; onClose: () => void };

export function TripMessagesView({ role, onClose, ...chat }: Props) {
  const { busy, pending, error, draft } = chat;
  const { title, replies } = chatTexts[role];
  const locked = busy || pending !== null;
  const again = pending !== null && !busy;
  return (
    <KeyboardRoom>
      <View style={styles.page}>
        <TopBar
          line
          title={title}
          detail="Your assigned ride"
          backLabel="Back to pickup"
          right={use(HelpContext)}
          onBack={onClose}
        />
        <Messages {...chat} />
        <View style={styles.foot}>
          <ScrollView
            horizontal
            showsHorizontalScrollIndicator={false}
            // While no reply can be pressed, the row takes the focus itself, so that a keyboard can scroll it.
            tabIndex={locked ? 0 : undefined}
            keyboardShouldPersistTaps="handled"
            style={styles.replies}
            contentContainerStyle={styles.chips}
          >
            {replies.map((reply) => (
              <Press
                key={reply}
                label={`Quick reply: ${reply}`}
                disabled={locked}
                onPress={() => chat.onDraft(reply)}
                style={styles.chip}
              >
                <Txt color={shared.deepAccent}>{reply}</Txt>
              </Press>
            ))}
          </ScrollView>
          {pending ? (
            <Txt as="small" alert={error !== ''} live={error === ''}>
              {error ? 'Not delivered. Retry keeps the same message reference.' : 'Sending…'}
            </Txt>
          ) : null}
          <View style={styles.composer}>
            <View style={styles.field}>
              <Field
                label="Pickup message"
                placeholder="Write a message…"
                multiline
                maxLength={1000}
                editable={!locked}
                value={draft}
                onChangeText={chat.onDraft}
                style={styles.input}
              />
            </View>
            <Button
              title={again ? 'Retry' : 'Send'}
              label={again ? 'Retry message' : 'Send message'}
              busy={busy}
              disabled={!busy && (!chat.live || !draft.trim())}
              onPress={chat.onSend}
            />
          </View>
        </View>
      </View>
    </KeyboardRoom>
  );
}

/** What both have written; `closed`, once nothing can be added. */
export function Messages({ closed = false, ...chat }: ConversationView & { closed?: boolean }) {
  const { history, hasRead, hasEarlier, busy, reading, onEarlier } = chat;
  return (
    <Talk entries={history.map(({ id, sender }) => ({ id, own: sender === 'self' }))}>
      {closed ? null : (
        <Txt as="small" muted center>
          Use messages for pickup details. Read and reply only while safely stopped.
        </Txt>
      )}
      {hasEarlier ? <TextLink title="Load earlier messages" disabled={busy} onPress={onEarlier} /> : null}
      {!hasRead && reading ? (
        <ActivityIndicator aria-label="Loading messages" color={tones.trip.accent} />
      ) : null}
      {hasRead && history.length === 0 && !closed ? (
        <Txt center>Send a message to coordinate your pickup.</Txt>
      ) : null}
      <View role="log" aria-label="Messages" style={styles.log}>
        {history.map((message) => (
          <Message key={message.id} message={message} />
        ))}
      </View>
      {/* Not at the foot: with large text or a keyboard, nothing could be read or written beside it. */}
      {chat.troubled && !(closed && hasRead) ? (
        <InSight key={chat.error}>
          <Trouble {...chat} />
        </InSight>
      ) : null}
    </Talk>
  );
}

function Message({ message: { sender, body, created_at } }: { message: TripMessage }) {
  const own = sender === 'self';
  const time = timeOfDay(created_at);
  return (
    <View style={[styles.message, own ? styles.own : styles.other]}>
      <Txt selectable color={own ? shared.white : undefined}>
        {body}
      </Txt>
      <Txt as="caption" color={own ? shared.white : shared.deepAccent}>
        {own ? `${time} · Sent` : time}
      </Txt>
    </View>
  );
}

function Trouble({ error, failed, hasRead, pending, busy, reading, onRefresh }: ConversationView) {
  const text =
    error ||
    (failed && 'Messages could not be loaded. Try again.') ||
    (hasRead ? 'Connection interrupted. Refresh before sending.' : 'Connecting to your conversation…');
  return (
    <Notice mood={hasRead ? 'warn' : 'info'} text={text}>
      {pending ? (
        <Txt as="small">
          Delivery is not confirmed. Retry uses the same message reference to prevent duplicates.
        </Txt>
      ) : null}
      <TextLink
        title="Refresh messages"
        as="small"
        color={shared.deepAccent}
        disabled={busy || reading}
        onPress={onRefresh}
      />
    </Notice>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.white },
  log: { gap: space.s },
  message: {
    maxWidth: '85%',
    gap: 2,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: radius.l,
  },
  own: { alignSelf: 'flex-end', backgroundColor: tones.trip.accent, borderBottomRightRadius: 4 },
  other: { alignSelf: 'flex-start', backgroundColor: shared.info.fill, borderBottomLeftRadius: 4 },
  foot: {
    flexShrink: 1,
    gap: space.s,
    paddingHorizontal: space.l,
    paddingVertical: space.m,
    borderTopWidth: 1,
    borderTopColor: tones.trip.line,
  },
  replies: { flexGrow: 0, flexShrink: 0, marginHorizontal: -space.l },
  chips: { gap: space.s, paddingHorizontal: space.l },
  chip: { paddingHorizontal: 14, borderRadius: radius.pill, backgroundColor: shared.info.fill },
  composer: { flexShrink: 0, flexDirection: 'row', alignItems: 'flex-end', gap: space.s },
  field: { flex: 1 },
  input: { maxHeight: 120, paddingVertical: 13 },
});
