import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { categoryUi, type NoticeFilter, phase7Filter } from '../../device/driverNoticeCentre';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { Empty } from '../../ui/Empty';
import { timeZA } from '../../ui/formats/times';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { IconTile } from '../../ui/IconTile';
import { H } from '../../ui/kits/driverCards';
import {
  DriverAction,
  DriverEmpty,
  DriverPanel,
  DriverSegment,
  VURO_BLUE,
  VURO_LINE,
  VURO_PALE,
} from '../../ui/kits/driverKit';
import { LinkRow } from '../../ui/kits/driverTripKit';
import { Loading } from '../../ui/Loading';
import { TextLink } from '../../ui/TextLink';
import { NotificationOptions } from './NotificationOptions';
import { actionOf, byDay, type DriverNotification, shortBody } from './notification';

type Props = {
  /** Absent until the first list has arrived. */
  items: readonly DriverNotification[] | undefined;
  loading: boolean;
  failed: boolean;
  busy: boolean;
  error: string;
  /** The one whose options are open. */
  options: DriverNotification | null;
  onOpen: (item: DriverNotification) => void;
  onOptions: (item: DriverNotification | null) => void;
  onRead: (items: readonly DriverNotification[]) => void;
  onDelete: (item: DriverNotification) => void;
  onRefresh: () => void;
  onSettings: () => void;
};

export function NotificationsView({ items = [], loading, failed, busy, error, options, ...on }: Props) {
  const [filter, setFilter] = useState<NoticeFilter>('All');
  const unread = phase7Filter(items, 'Unread').length;
  const shown = phase7Filter(items, filter);
  return (
    <>
      <View style={styles.head}>
        <Icon name="bell" color={VURO_BLUE} />
        <Txt as="value" style={styles.grow}>
          {unread ? `${unread} unread` : 'Notifications'}
        </Txt>
        <TextLink title="Mark All as Read" disabled={busy || !unread} onPress={() => on.onRead(items)} />
      </View>
      <DriverSegment
        options={[
          { id: 'All', title: 'All' },
          { id: 'Unread', title: `Unread (${unread})` },
          { id: 'Read', title: 'Read' },
        ]}
        value={filter}
        onChange={setFilter}
      />
      <Notice mood="bad" icon="alert" text={error} />
      {byDay(shown).map(([day, group]) => (
        <View key={day} style={styles.group}>
          <H text={day} />
          {group.map((item) => (
            <Row
              key={item.key}
              item={item}
              onOpen={() => on.onOpen(item)}
              onOptions={() => on.onOptions(item)}
            />
          ))}
        </View>
      ))}
      {loading && items.length === 0 ? <Loading text="Loading your notifications…" /> : null}
      {!loading && !failed && items.length === 0 ? (
        <DriverEmpty
          icon="bell"
          title="No Notifications Yet"
          description="Important Vuro updates and account notifications will appear here."
        />
      ) : null}
      {items.length > 0 && shown.length === 0 ? (
        <Empty
          icon="bell"
          title={filter === 'Unread' ? "You're All Caught Up!" : 'No Read Notifications Yet'}
          text={
            filter === 'Unread'
              ? "You don't have any unread notifications."
              : 'Your read notifications will appear here.'
          }
        >
          <DriverAction title="View All Notifications" secondary onPress={() => setFilter('All')} />
        </Empty>
      ) : null}
      {failed ? (
        <Notice
          mood="bad"
          icon="alert"
          text="Notifications could not be loaded. Pull down or select Refresh to try again."
        />
      ) : null}
      <DriverAction title="Refresh Notifications" secondary onPress={on.onRefresh} />
      <DriverPanel>
        <LinkRow last icon="bell" label="Notification Settings" onPress={on.onSettings} />
      </DriverPanel>
      <NotificationOptions
        item={options}
        error={error}
        onRead={(item) => on.onRead([item])}
        onDelete={on.onDelete}
        onClose={() => on.onOptions(null)}
      />
    </>
  );
}

type RowProps = { item: DriverNotification; onOpen: () => void; onOptions: () => void };
function Row({ item, onOpen, onOptions }: RowProps) {
  const { icon, name } = categoryUi[item.category ?? ''] ?? categoryUi.SYSTEM;
  const action = actionOf(item);
  const urgent = item.category === 'SAFETY' && item.safety_open;
  return (
    <View style={[styles.card, !item.read && styles.unread, urgent && styles.urgent]}>
      <Press label={`Open notification ${item.title}`} onPress={onOpen} style={styles.item}>
        <IconTile icon={icon} size={38} round={11} color={VURO_BLUE} fill={shared.white} />
        <View style={styles.texts}>
          <Txt as={item.read ? 'body' : 'value'}>{`${item.read ? '' : '●  '}${item.title ?? ''}`}</Txt>
          <Txt as="small" muted>
            {`${timeZA(item.created_at)} · ${name}`}
          </Txt>
          <Txt>{shortBody(item)}</Txt>
          {action ? (
            <Txt as="value" color={shared.deepAccent}>
              {action}
            </Txt>
          ) : null}
        </View>
      </Press>
      <IconButton label={`Options for ${item.title}`} icon="more" onPress={onOptions} style={styles.more} />
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
  grow: { flex: 1, minWidth: 100 },
  group: { gap: space.m },
  card: {
    flexDirection: 'row',
    borderWidth: 1,
    borderColor: VURO_LINE,
    borderRadius: radius.l,
    backgroundColor: shared.white,
  },
  unread: { backgroundColor: VURO_PALE },
  urgent: { borderLeftWidth: 4, borderLeftColor: shared.warn.ink },
  item: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'flex-start',
    justifyContent: 'flex-start',
    gap: space.m,
    padding: space.l,
    paddingRight: 0,
  },
  texts: { flex: 1, gap: space.xs },
  more: { width: 48, minHeight: 48, alignSelf: 'flex-start' },
});
