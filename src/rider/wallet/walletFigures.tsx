import { View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { shortWalletMoney, walletMoney } from '../../ui/formats/money';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { FundingButton } from '../../ui/kits/FundingButton';
import { MenuGroup } from '../../ui/kits/riderMenuKit';
import { StateNote, WalletPart, WalletRow, walletColours, warmInk } from '../../ui/kits/walletKit';
import { ledgerRow, type OnWalletAction, type readableWallet } from './walletHome';
import type { WalletSection, WalletSnapshot } from './walletSnapshot';
import { walletMonthLabel } from './walletSnapshot';

type State = WalletSection<unknown>['state'];
type Notes = Partial<Record<State, string>>;

/** Says why a figure isn't there. */
const Missing = ({ state, notes, other }: { state: State; notes: Notes; other: string }) => (
  <StateNote loading={state === 'loading'} text={notes[state] ?? other} />
);

type BalanceProps = {
  cents: number | null;
  state: State;
  refill: string;
  /** Money can be added. */
  canFund: boolean;
  onAction: OnWalletAction;
};
export const WalletBalance = ({ cents, state, refill, canFund, onAction }: BalanceProps) => (
  <Box border={walletColours.line} style={{ paddingBottom: space.xs }}>
    <View
      {...(cents !== null && {
        accessible: true,
        role: 'img',
        'aria-label': `Current wallet balance ${walletMoney(cents)}`,
      })}
    >
      <Txt as="small" muted>
        Wallet balance
      </Txt>
      <Txt as="display" grow={1.3} style={{ fontSize: 34, lineHeight: 42 }}>
        {cents === null ? '—' : walletMoney(cents)}
      </Txt>
    </View>
    {cents === null ? (
      <Missing
        state={state}
        notes={{ loading: 'Loading your balance…', error: 'Couldn’t load your balance.' }}
        other="Balance is not available yet."
      />
    ) : null}
    {canFund ? (
      <FundingButton
        title="Add funds"
        icon={(ink) => <Icon name="plus" size={20} color={ink} />}
        onPress={() => onAction('funds')}
      />
    ) : (
      <WalletRow title="Add funds" icon="plus" value="Unavailable" onPress={() => onAction('funds')} />
    )}
    <WalletRow
      title="Auto-refill"
      label={`Auto-refill, ${refill}`}
      icon="repeat"
      last
      value={refill}
      onPress={() => onAction('refill')}
    />
  </Box>
);

export type MonthProps = {
  /** The month on show, and the one that it is now. */
  month: string;
  currentMonth: string;
  onMoveMonth: (by: number) => void;
  onMonthPicker: () => void;
};
export function WalletMonthCard({
  month,
  currentMonth,
  summary,
  state,
  onMoveMonth,
  onMonthPicker,
}: MonthProps & { summary: ReturnType<typeof readableWallet>['month']; state: State }) {
  const label = walletMonthLabel(month);
  const shown = (cents: number | undefined) => (cents === undefined ? '—' : shortWalletMoney(cents));
  const signed = (cents: number) => `${cents > 0 ? '+' : ''}${shortWalletMoney(cents)}`;
  return (
    <Box border={walletColours.line}>
      <View style={{ flexDirection: 'row', alignItems: 'center' }}>
        <IconButton label="Previous wallet month" icon="back" onPress={() => onMoveMonth(-1)} />
        <Press label={`Choose wallet month, ${label}`} onPress={onMonthPicker} style={{ flex: 1 }}>
          <Txt as="heading" center>
            {label}
          </Txt>
        </Press>
        <IconButton
          label="Next wallet month"
          icon="chevron"
          disabled={month >= currentMonth}
          onPress={() => onMoveMonth(1)}
        />
      </View>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: space.s }}>
        <Figure title="Added" value={shown(summary?.addedCents)} />
        <Figure title="Spent" value={shown(summary?.spentCents)} />
        <Figure title="Left" value={shown(summary?.closingCents)} />
      </View>
      <Line title="Opening balance" value={shown(summary?.openingCents)} />
      {summary?.refundCents ? <Line title="Refunds" value={signed(summary.refundCents)} /> : null}
      {summary?.adjustmentCents ? <Line title="Adjustments" value={signed(summary.adjustmentCents)} /> : null}
      {summary ? null : (
        <Missing
          state={state}
          notes={{
            loading: 'Loading wallet activity…',
            error: 'Couldn’t load wallet activity for this month.',
          }}
          other="Monthly wallet activity is not available yet."
        />
      )}
      {summary?.movementCount === 0 ? <StateNote text="No wallet activity this month." /> : null}
      {summary && month < currentMonth ? (
        <Txt as="small" muted>
          Left is this month’s closing balance.
        </Txt>
      ) : null}
    </Box>
  );
}

const Figure = ({ title, value }: { title: string; value: string }) => (
  <View style={{ flexGrow: 1, minWidth: 75 }}>
    <Txt as="small" muted>
      {title}
    </Txt>
    <Txt as="heading">{value}</Txt>
  </View>
);

const Line = ({ title, value }: { title: string; value: string }) => (
  <View
    style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: space.m }}
  >
    <Txt muted>{title}</Txt>
    <Txt as="value">{value}</Txt>
  </View>
);

/** The latest movements; the rest is in the month's figures. */
export function WalletLedger({ state, data = [] }: WalletSnapshot['recent']) {
  const rows = data.slice(0, 10).map(ledgerRow);
  const note = state === 'ready' ? (rows.length === 0 ? 'No wallet activity yet.' : '') : ledgerNotes[state];
  return (
    <WalletPart title="Recent wallet activity">
      {rows.length > 0 ? (
        <MenuGroup>
          {rows.map(({ id, title, detail, amount, isDebit }, at) => (
            <View
              key={id ?? at}
              style={{
                flexDirection: 'row',
                flexWrap: 'wrap',
                alignItems: 'center',
                columnGap: space.m,
                paddingVertical: space.m,
                borderBottomWidth: at < rows.length - 1 ? 1 : 0,
                borderBottomColor: walletColours.line,
              }}
            >
              <View style={{ flexGrow: 1, flexShrink: 1, flexBasis: 150 }}>
                <Txt style={{ fontWeight: '600' }}>{title}</Txt>
                <Txt as="small" muted>
                  {detail}
                </Txt>
              </View>
              <Txt as="value" color={isDebit ? warmInk : walletColours.blue}>
                {amount}
              </Txt>
            </View>
          ))}
        </MenuGroup>
      ) : null}
      {note ? <StateNote loading={state === 'loading'} text={note} /> : null}
    </WalletPart>
  );
}

const ledgerNotes = {
  loading: 'Loading recent wallet activity…',
  error: 'Couldn’t load recent wallet activity.',
  unavailable: 'Recent wallet activity is unavailable.',
};
