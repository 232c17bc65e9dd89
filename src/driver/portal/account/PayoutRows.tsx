import { View } from 'react-native';
import { Field } from '../../../ui/base/Field';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { space } from '../../../ui/base/tokens';
import { DriverAction } from '../../../ui/kits/driverKit';
import { TextLink } from '../../../ui/TextLink';
import type { PortalAccount } from '../portalRecords';
import { bankMasked } from '../portalStatus';
import { DataRow } from './AccountCards';
import type { PayoutReveal } from './usePayoutReveal';

type Props = { payout: PortalAccount['payout_account']; reveal: PayoutReveal };

export function PayoutRows({ payout, reveal }: Props) {
  const { number, open } = reveal;
  const branch = payout?.branch_code;
  return (
    <>
      <DataRow label="Account recipient" value={payout?.account_holder_name} />
      <DataRow secret label="Account number" value={number ?? bankMasked(payout?.account_number_last4)} />
      <DataRow secret label="Branch code" value={branch && (number ? branch : `${branch.slice(0, 2)}••••`)} />
      <DataRow label="Account type" value={payout?.account_type} />
      {payout?.paid_meanwhile_last4 ? (
        <Notice
          text={`This account is under review. Until it is approved, your earnings go to the one ending in ${payout.paid_meanwhile_last4}.`}
        />
      ) : null}
      <Txt as="small" muted>
        Bank details are private. Changes require review before any payout can be approved.
      </Txt>
      {payout ? (
        <View style={{ alignItems: 'flex-start' }}>
          <TextLink
            title={number ? 'Hide' : 'Reveal account number'}
            onPress={number ? reveal.hide : reveal.onOpen}
          />
        </View>
      ) : null}
      {payout && open && !number ? <Prompt {...reveal} /> : null}
    </>
  );
}

const Prompt = ({ password, checking, error, onPassword, reveal, hide }: PayoutReveal) => (
  <View style={{ gap: space.m }}>
    <Notice text="Confirm your VURO account password to reveal your saved account number." />
    <Field
      label="Account password"
      value={password}
      onChangeText={onPassword}
      error={error}
      secureTextEntry
      autoFocus
      autoCapitalize="none"
      autoComplete="current-password"
      onSubmitEditing={reveal}
    />
    <DriverAction
      title={checking ? 'Checking…' : 'Confirm and reveal'}
      disabled={!password}
      busy={checking}
      onPress={reveal}
    />
    <DriverAction secondary title="Cancel" onPress={hide} />
  </View>
);
