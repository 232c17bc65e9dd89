import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Field } from '../../ui/base/Field';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { DriverAction, VURO_BLUE } from '../../ui/kits/driverKit';
import { Bubble, Talk } from '../../ui/Talk';
import { TextLink } from '../../ui/TextLink';
import { type DriverCases, maySend } from '../support/driverCases';
import { useOpenCases } from '../support/useOpenCases';
import { ActionRow } from './EmergencyPage';

export const failures = {
  list: 'Safety Support is not available. For immediate danger, call emergency services.',
  open: 'Could not load the conversation.',
  send: 'Your message could not be confirmed as sent. Refresh this conversation before trying again.',
};

/** What a driver reads of a message that has not arrived, on each page of the emergency screen. */
export const unsentText = ({ failed, goesOn }: Pick<ReturnType<DriverCases['get']>, 'failed' | 'goesOn'>) =>
  failed === 'send'
    ? goesOn
      ? 'Your message could not be confirmed as sent. Meanwhile the app goes on trying by itself.'
      : failures.send
    : '';

export function EmergencySupport({ desk }: { desk: DriverCases }) {
  const state = useOpenCases(desk);
  return (
    <EmergencySupportView
      {...state}
      onOpen={(id) => void desk.show(id)}
      onNew={() => {
        desk.startNew();
        void desk.list();
      }}
      onDraft={desk.write}
      onSend={() => void desk.send()}
    />
  );
}

type Props = ReturnType<DriverCases['get']> & {
  onOpen: (id: string) => void;
  onNew: () => void;
  onDraft: (text: string) => void;
  onSend: () => void;
};

export function EmergencySupportView({
  cases,
  open,
  draft,
  reading,
  opening,
  sending,
  failed,
  goesOn,
  ...desk
}: Props) {
  const messages = open?.messages ?? [];
  return (
    <>
      <Talk entries={messages.map(({ id, author_role }) => ({ id, own: author_role === 'DRIVER' }))}>
        <Txt muted>Messages are delivered to Vuro’s support queue. An agent may reply here.</Txt>
        {reading || sending ? <ActivityIndicator aria-label="Loading" color={VURO_BLUE} /> : null}
        {open ? (
          <>
            <View role="log" aria-label="Messages" style={styles.log}>
              {messages.map(({ id, author_role, body }) => {
                const own = author_role === 'DRIVER';
                return <Bubble key={id} own={own} author={own ? 'You' : 'Vuro Safety Support'} body={body} />;
              })}
            </View>
            <TextLink title="Refresh conversation" icon="refresh" onPress={() => desk.onOpen(open.case.id)} />
            <TextLink title="Start a new conversation" onPress={desk.onNew} />
          </>
        ) : (
          cases.map(({ id, status }) => (
            <ActionRow
              key={id}
              icon="message"
              label={`Safety concern · ${status}`}
              detail="Open conversation"
              onPress={() => desk.onOpen(id)}
            />
          ))
        )}
      </Talk>
      <View style={styles.foot}>
        <Notice mood="bad" text={unsentText({ failed, goesOn }) || (failed && failures[failed])} />
        {open?.case.status === 'CLOSED' ? null : (
          <>
            <Field
              label="Your support message"
              placeholder="How can we help?"
              multiline
              maxLength={1000}
              value={draft}
              onChangeText={desk.onDraft}
              style={styles.input}
            />
            <DriverAction
              title="Send message"
              disabled={!maySend({ draft, opening, sending })}
              onPress={desk.onSend}
            />
          </>
        )}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  log: { gap: space.s },
  foot: { gap: space.s, paddingHorizontal: space.l, paddingVertical: space.s },
  input: { maxHeight: 96, paddingVertical: 13 },
});
