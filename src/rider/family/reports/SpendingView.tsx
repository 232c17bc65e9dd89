import { View } from 'react-native';
import { Box } from '../../../ui/base/Box';
import { Txt } from '../../../ui/base/Txt';
import { shared, tones } from '../../../ui/base/tokens';
import { money } from '../../../ui/formats/money';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { WalletPart } from '../../../ui/kits/walletKit';
import { AmountLine, plural } from './recordKit';
import type { OpenReport } from './useReports';

type Fares = { known: number; unknown: number; cents: number };

/** While no fare is final, there is no sum to show. */
const sumOf = ({ known, unknown, cents }: Fares) => (!known && unknown ? 'Not final yet' : money(cents));

export function SpendingView({ report, owner, onTab }: OpenReport) {
  const { knownCount: known, unknownCount: unknown, fareCents: cents } = report;
  return (
    <>
      <Box fill={shared.info.fill}>
        <Txt as="small">Recorded final fares</Txt>
        <View accessible aria-label={`Recorded Family fare total, ${sumOf({ known, unknown, cents })}`}>
          <Txt as="display">{sumOf({ known, unknown, cents })}</Txt>
        </View>
        <Txt>{`${plural(known, 'final fare')} · ${unknown} not final`}</Txt>
        <Txt as="small">
          Not a payment receipt, wallet debit or refund balance. Unresolved fares are excluded from this
          total.
        </Txt>
      </Box>
      <WalletPart title={report.role === 'OWNER' ? 'By family member' : 'Your recorded fares'}>
        {report.members.map((member) => (
          <Box key={member.traveller_id} border={tones.menu.line}>
            <AmountLine
              title={member.traveller_id === owner ? 'You' : member.traveller_label}
              amount={sumOf({
                known: member.known_count,
                unknown: member.unknown_count,
                cents: member.fare_cents,
              })}
            />
            <Txt as="small" muted>
              {`${plural(member.trip_count, 'trip')} · ${plural(member.unknown_count, 'fare')} not final`}
            </Txt>
          </Box>
        ))}
      </WalletPart>
      {report.tripCount ? (
        <FundingButton secondary title="View this month’s Family trips" onPress={() => onTab('history')} />
      ) : null}
    </>
  );
}
