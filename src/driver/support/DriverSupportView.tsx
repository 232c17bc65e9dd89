import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Field } from '../../ui/base/Field';
import { Notice } from '../../ui/base/Notice';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { DriverAction, DriverRow, VURO_BLUE } from '../../ui/kits/driverKit';
import { InSight } from '../../ui/page/InSight';
import { KeyboardRoom } from '../../ui/page/keyboard';
import { TopBar } from '../../ui/page/TopBar';
import { Bubble, Talk } from '../../ui/Talk';
import { TextLink } from '../../ui/TextLink';
import type { DriverConversation, DriverSupportCase } from './driverCase';
import { maySend } from './driverCases';

const subjects: Record<string, { title: string; about: string }> = {
  DRIVER_RATINGS: { title: 'Get help with ratings', about: 'your driver ratings' },
  DRIVER_EARNINGS: { title: 'Get help with earnings', about: 'your recorded trip earnings' },
  DRIVER_TRIP: { title: 'Get help with this trip', about: 'this ride' },
};
const safety = { title: 'Vuro Safety Support', about: 'a safety concern' };
const subjectOf = (topic: string) => subjects[topic] ?? safety;
export const titleOf = (topic: string) => subjectOf(topic).title;

export const failures = {
  list: 'Couldn’t load your support conversations. Try again.',
  open: 'Couldn’t open this conversation. Try again.',
  send: 'Could not confirm your message. Refresh the conversation before sending again.',
};

type Props = {
  topic: string;
  cases: readonly DriverSupportCase[];
  open: DriverConversation | null;
  draft: string;
  reading: boolean;
  opening: boolean;
  sending: string;
  failed: keyof typeof failures | null;
  onBack: () => void;
  onOpen: (id: string) => void;
  onNew: () => void;
  onDraft: (text: string) => void;
  onSend: () => void;
  onRefresh: () => void;
};

export function DriverSupportView({ topic, cases, open, failed, onBack, ...desk }: Props) {
  const messages = open?.messages ?? [];
  return (
    <ToneProvider value={tones.driver}>
      <KeyboardRoom>
        <View style={styles.page}>
          <TopBar
            line
            title={titleOf(topic)}
            backLabel="Back to previous screen"
            onBack={onBack}
            right={
              desk.reading || desk.sending ? (
                <ActivityIndicator aria-label="Loading" color={VURO_BLUE} style={styles.busy} />
              ) : null
            }
          />
          <Talk entries={messages.map(({ id, author_role }) => ({ id, own: author_role === 'DRIVER' }))}>
            <Txt muted>
              {`Contact Vuro Support about ${subjectOf(topic).about}. Replies appear in this conversation.`}
            </Txt>
            {open ? (
              <>
                <View role="log" aria-label="Messages" style={styles.log}>
                  {messages.map(({ id, author_role, body }) => (
                    <Bubble
                      key={id}
                      own={author_role === 'DRIVER'}
                      author={author_role === 'DRIVER' ? 'You' : 'Vuro Support'}
                      body={body}
                    />
                  ))}
                </View>
                <TextLink title="Start a new conversation" onPress={desk.onNew} />
              </>
            ) : (
              <View>
                {cases.map((each) => (
                  <DriverRow
                    key={each.id}
                    icon="message"
                    label={`${each.topic?.replaceAll('_', ' ')} · ${each.status}`}
                    onPress={() => desk.onOpen(each.id)}
                  />
                ))}
              </View>
            )}
            {/* At the foot it would leave no room to read or write, with large text. */}
            {failed ? (
              <InSight key={failed}>
                <Notice mood="bad" text={failures[failed]} />
              </InSight>
            ) : null}
            <TextLink
              title={open ? 'Refresh conversation' : 'Refresh conversations'}
              icon="refresh"
              onPress={desk.onRefresh}
            />
          </Talk>
          <View style={styles.foot}>{open?.case.status === 'CLOSED' ? null : <Composer {...desk} />}</View>
        </View>
      </KeyboardRoom>
    </ToneProvider>
  );
}

type ComposerProps = Pick<Props, 'draft' | 'opening' | 'sending' | 'onDraft' | 'onSend'>;
const Composer = ({ onDraft, onSend, ...state }: ComposerProps) => (
  <>
    <Field
      label="Support message"
      placeholder="Describe how we can help…"
      multiline
      maxLength={1000}
      value={state.draft}
      onChangeText={onDraft}
      style={styles.input}
    />
    <DriverAction title="Send message" disabled={!maySend(state)} onPress={onSend} />
  </>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.white },
  busy: { marginRight: space.s },
  log: { gap: space.s },
  foot: {
    gap: space.s,
    paddingHorizontal: space.l,
    paddingTop: space.m,
    paddingBottom: space.xs,
    borderTopWidth: 1,
    borderTopColor: tones.driver.line,
  },
  input: { maxHeight: 96, paddingVertical: 13 },
});
