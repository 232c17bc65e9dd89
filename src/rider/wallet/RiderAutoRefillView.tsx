import { View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Segments } from '../../ui/base/Segments';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { CheckBox } from '../../ui/Check';
import { Icon } from '../../ui/Icon';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletPage } from '../../ui/kits/WalletPage';
import { StateNote, walletColours } from '../../ui/kits/walletKit';
import { autoRefillCards, autoRefillSummary, refillFrequencies } from './autoRefill';
import { FundingCardRows } from './FundingCardRows';
import { limitsLine, TermsLink } from './fundingKit';
import { RefillAmount, RefillChargeNotice } from './refillKit';
import type { AutoRefill } from './useAutoRefill';

export type RefillViewProps = Omit<AutoRefill, 'changed' | 'onDiscard' | 'onRemoved'> & {
  onCustom: (field: 'threshold' | 'amount') => void;
  onFrequency: () => void;
  onTerms: () => void;
  onManage: () => void;
  onAdd: () => void;
  onBack: () => void;
};

/** When the wallet fills itself up, with how much, and from which card. */
export function RiderAutoRefillView({ setup, draft, state, busy, pending, ...props }: RefillViewProps) {
  const { error, success, onChange } = props;
  const loading = state === 'loading';
  const disabled = loading || pending || busy;
  const off = disabled || !draft.enabled;
  const frequency = refillFrequencies.find(({ id }) => id === draft.frequency)?.label;
  const amount = { disabled: off, onChange, onCustom: props.onCustom };
  return (
    <WalletPage
      title="Auto-refill"
      onBack={props.onBack}
      news={`${pending ? 'pending' : ''}${error}${success ? 'saved' : ''}`}
      footer={
        <>
          <Txt as="small" muted center>
            {setup.connected
              ? 'Applies to future balance drops. Saving won’t charge you now.'
              : 'Automatic charging is not available yet.'}
          </Txt>
          {pending ? (
            <FundingButton
              title={busy ? 'Checking settings…' : 'Check settings status'}
              busy={busy}
              disabled={!busy && !props.canCheckStatus}
              onPress={props.onStatus}
            />
          ) : (
            <FundingButton
              title={busy ? 'Saving settings…' : setup.settings ? 'Update settings' : 'Apply settings'}
              busy={busy}
              disabled={!busy && !props.canSave}
              final
              onPress={props.onSave}
            />
          )}
        </>
      }
    >
      <View style={{ gap: space.s }}>
        <Segments
          role="radio"
          look="pill"
          options={[
            { id: 'off', title: 'Off', label: 'Auto-refill Off' },
            { id: 'on', title: 'On', label: 'Auto-refill On' },
          ]}
          value={draft.enabled ? 'on' : 'off'}
          disabled={disabled}
          onChange={(id) => onChange({ enabled: id === 'on' })}
        />
        <Txt as="small" muted>
          {setup.settings
            ? `Current status: ${setup.settings.enabled ? 'On' : 'Off'}`
            : loading
              ? 'Loading current settings…'
              : 'Draft settings · not active until confirmed'}
        </Txt>
        {loading ? <StateNote loading text="Loading auto-refill settings…" /> : null}
      </View>
      <Notice mood="bad" text={error} />
      {state === 'error' && !pending ? (
        <FundingButton title="Retry settings" secondary disabled={busy} onPress={props.onRetry} />
      ) : null}
      {pending ? (
        <Notice
          icon="clock"
          text="Settings confirmation pending. Your last confirmed status stays in effect until the service confirms this change."
        />
      ) : null}
      {success ? <Notice mood="good" icon="check" text="Auto-refill settings saved." /> : null}
      {setup.charge ? <RefillChargeNotice charge={setup.charge} /> : null}

      <RefillAmount {...amount} field="threshold" value={draft.threshold} />
      <RefillAmount {...amount} field="amount" value={draft.amount} />
      <View style={{ gap: space.s }}>
        <Txt as="value">Refill frequency limit</Txt>
        <Press
          label={`Refill frequency limit, ${frequency}`}
          disabled={off}
          onPress={props.onFrequency}
          style={{
            flexDirection: 'row',
            alignItems: 'center',
            gap: space.s,
            paddingHorizontal: 14,
            borderRadius: radius.m,
            borderWidth: 1,
            borderColor: shared.edge,
          }}
        >
          <Txt style={{ flex: 1 }}>{frequency}</Txt>
          <View style={{ transform: [{ rotate: '90deg' }] }}>
            <Icon name="chevron" size={18} color={walletColours.muted} />
          </View>
        </Press>
      </View>
      <Notice icon="info" text={autoRefillSummary(setup, draft)} />
      <Txt as="small" muted>
        This caps low-balance refills; it does not schedule a daily, weekly or monthly top-up.
      </Txt>
      <FundingCardRows
        cards={autoRefillCards(setup)}
        selected={draft.cardId}
        state={state}
        disabled={disabled}
        selectionDisabled={!draft.enabled}
        onSelect={(cardId) => onChange({ cardId })}
        onManage={props.onManage}
        onAdd={props.onAdd}
      />
      <CheckBox
        label="I authorise automatic charges under these settings."
        value={draft.consent}
        disabled={off}
        onChange={(consent) => onChange({ consent })}
      />
      <TermsLink label="Auto-refill terms and conditions" onPress={props.onTerms} />
      <Txt as="small" muted>
        {limitsLine(setup, 'refill')}
      </Txt>
    </WalletPage>
  );
}
