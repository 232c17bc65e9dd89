import type { Looks } from '../look/Stage';
import { TabBar } from './TabBar';

const press = () => undefined;
export default {
  'rider home': <TabBar role="rider" value="home" onChange={press} />,
  'rider activity': <TabBar role="rider" value="history" onChange={press} />,
  'rider wallet': <TabBar role="rider" value="money" onChange={press} />,
  'driver home, 7 unread': <TabBar role="driver" value="home" onChange={press} unreadCount={7} />,
  'driver inbox, 100 unread': <TabBar role="driver" value="inbox" onChange={press} unreadCount={100} />,
  'driver account': <TabBar role="driver" value="account" onChange={press} />,
} satisfies Looks;
