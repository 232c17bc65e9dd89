import type { Looks } from '../look/Stage';
import { DriverCalendarSheet } from './DriverCalendarSheet';

const press = () => undefined;
const sheet = { visible: true, onApply: press, onClose: press };
export default {
  empty: <DriverCalendarSheet {...sheet} />,
  chosen: (
    <DriverCalendarSheet
      {...sheet}
      title="Earnings date range"
      value={{ from: '2026-03-03', to: '2026-03-18' }}
    />
  ),
  tooLong: <DriverCalendarSheet {...sheet} value={{ from: '2026-03-02', to: '2026-04-19' }} />,
} satisfies Looks;
