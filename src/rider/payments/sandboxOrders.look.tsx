import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { Looks } from '../../ui/look/Stage';
import { SandboxCard, SandboxOrderList } from './SandboxOrderList';
import type { SandboxOrder } from './sandboxOrders';

const press = () => undefined;
const order = (status: SandboxOrder['status']): SandboxOrder => ({
  id: `0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b1${status.length}`,
  request_id: 'r',
  quote_id: 'q',
  environment: 'SANDBOX',
  ride_requested: false,
  currency: 'ZAR',
  amount_cents: 3800,
  status,
  expired: false,
  created_at: '2027-01-01T10:00:00Z',
  expires_at: '2027-01-01T10:30:00Z',
  confirmed_at: null,
});
const framed = (view: ReactNode) => <View style={{ padding: 16, gap: 16 }}>{view}</View>;
const list = (props: Partial<Parameters<typeof SandboxOrderList>[0]>) => (
  <SandboxOrderList
    orders={[]}
    startable={false}
    opened={false}
    busy={false}
    loading={false}
    error=""
    onStart={press}
    onRefresh={press}
    {...props}
  />
);
const quote = { id: 'q', expires_at: '2027-01-01T10:30:00Z', standard_total_cents: 3800 };

export default {
  off: framed(<SandboxCard history enabled={false} error="" />),
  history: framed(
    <>
      <SandboxCard history enabled error="" />
      {list({ orders: [order('OPENED'), order('PAID')] })}
    </>,
  ),
  quoted: framed(list({ quote, startable: true, opened: true, orders: [order('NEW')] })),
} satisfies Looks;
