import { ActivityIndicator, FlatList, RefreshControl, StyleSheet, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { timeZA } from '../../ui/formats/times';
import { Icon } from '../../ui/Icon';
import { DriverSearch } from '../../ui/kits/DriverSearch';
import { DriverAction, DriverEmpty, DriverPanel, DriverSegment, VURO_BLUE } from '../../ui/kits/driverKit';
import { TextLink } from '../../ui/TextLink';
import { type Inbox, type InboxFilter, type InboxMessage, messagesByDay, unreadKeys } from './inboxMessages';
import type { InboxPageProps } from './MessageView';

export type InboxListProps = InboxPageProps & {
  inbox: Inbox | undefined;
  failed: boolean;
  search: string;
  filter: InboxFilter;
  marking: boolean;
  onSearch: (text: string) => void;
  onFilter: (filter: InboxFilter) => void;
  onMarkAll: () => void;
  onOpen: (message: InboxMessage) => void;
};

const filters = (['All', 'Unread', 'Support', 'Updates'] as const).map((id) => ({ id, title: id }));

export function InboxList({ header, ...props }: InboxListProps) {
  const { inbox, filter, search, loading, onRefresh, onOpen } = props;
  const days = messagesByDay(inbox?.messages ?? [], filter, search);
  return (
    <ToneProvider value={tones.driver}>
      <View style={styles.page}>
        {header}
        <FlatList
          testID="driver-inbox"
          style={styles.page}
          contentContainerStyle={styles.list}
          keyboardShouldPersistTaps="handled"
          data={days.flatMap(([day, messages]) => [day, ...messages])}
          keyExtractor={(item) => (typeof item === 'string' ? item : item.key)}
          windowSize={7}
          refreshControl={<RefreshControl refreshing={loading} onRefresh={onRefresh} />}
          ListHeaderComponent={Head(props)}
          ListEmptyComponent={loading ? undefined : <Nothing {...props} />}
          ListFooterComponent={<Foot {...props} />}
          renderItem={({ item }) =>
            typeof item === 'string' ? (
              <Txt as="heading" header style={styles.day}>
                {item}
              </Txt>
            ) : (
              <MessageRow message={item} onPress={() => onOpen(item)} />
            )
          }
        />
      </View>
    </ToneProvider>
  );
}

/** An element, not a component: its field would lose the focus with each letter. */
const Head = ({ inbox, marking, search, filter, ...on }: Omit<InboxListProps, 'header'>) => (
  <View style={styles.head}>
    <View style={styles.line}>
      <Txt as="title" header style={styles.grows}>
        Inbox
      </Txt>
      {unreadKeys(inbox?.messages).length ? (
        <TextLink title="Mark all as read" disabled={marking} onPress={on.onMarkAll} />
      ) : null}
    </View>
    <Txt muted live>
      {inbox ? `${inbox.unread_count} unread` : 'Your messages and updates'}
    </Txt>
    <DriverSearch label="Search inbox" value={search} onChange={on.onSearch} />
    <DriverSegment options={filters} value={filter} onChange={on.onFilter} />
  </View>
);

const iconOf = ({ kind }: InboxMessage) => (kind === 'SUPPORT' ? 'help' : 'email');

const MessageRow = ({ message, onPress }: { message: InboxMessage; onPress: () => void }) => (
  <Press
    label={`Open message ${message.title}`}
    value={message.read ? undefined : 'Unread'}
    onPress={onPress}
    style={styles.row}
  >
    <View style={[styles.dot, !message.read && styles.unread]} />
    <Icon name={iconOf(message)} color={VURO_BLUE} />
    <View style={styles.grows}>
      <Txt as={message.read ? 'body' : 'value'}>{message.title}</Txt>
      <Txt as="small" muted lines={2}>
        {message.body}
      </Txt>
      <Txt as="caption" muted>
        {`${message.kind === 'SUPPORT' ? 'Support' : 'Updates'} · ${timeZA(message.created_at)}`}
      </Txt>
    </View>
    <Icon name="chevron" size={17} color={VURO_BLUE} />
  </Press>
);

function Nothing({ search, filter, inbox }: InboxListProps) {
  if (!inbox) return null;
  if (search.trim())
    return (
      <DriverEmpty icon="email" title="No matching messages" description="Try searching for another word." />
    );
  return filter === 'Unread' ? (
    <DriverEmpty
      icon="email"
      title="You’re all caught up"
      description="All the messages you have received are marked as read."
    />
  ) : (
    <DriverEmpty
      icon="email"
      title="No messages yet"
      description="Your driver updates and support notifications will appear here."
    />
  );
}

const Foot = ({ loading, failed, error, onRefresh }: InboxListProps) => (
  <View style={styles.head}>
    {loading ? <ActivityIndicator color={VURO_BLUE} aria-label="Loading messages" /> : null}
    {failed ? (
      <DriverPanel>
        <Notice mood="bad" text="Couldn’t load inbox. Try again." />
        <DriverAction secondary title="Try again" onPress={onRefresh} />
      </DriverPanel>
    ) : null}
    <DriverAction
      secondary
      title={loading ? 'Refreshing…' : 'Refresh'}
      disabled={loading}
      onPress={onRefresh}
    />
    <Notice mood="bad" text={error} />
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.page },
  list: { flexGrow: 1, gap: space.m, padding: space.l },
  head: { gap: space.m },
  line: {
    minHeight: 44,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: space.m,
  },
  grows: { flexGrow: 1, flexShrink: 1, flexBasis: 100 },
  day: { marginTop: space.s },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    padding: space.m,
    borderRadius: radius.l,
    borderWidth: 1,
    borderColor: tones.driver.line,
    backgroundColor: shared.white,
  },
  dot: { width: 9, height: 9, borderRadius: 5 },
  unread: { backgroundColor: VURO_BLUE },
});
