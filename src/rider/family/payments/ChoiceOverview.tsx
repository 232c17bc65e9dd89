import { View } from 'react-native';
import { Row } from '../../../ui/base/Row';
import { Txt } from '../../../ui/base/Txt';
import { tones } from '../../../ui/base/tokens';
import { CheckBox, Radio } from '../../../ui/Check';
import { Icon } from '../../../ui/Icon';
import { IconButton } from '../../../ui/IconButton';
import { IconTile } from '../../../ui/IconTile';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { MenuGroup, MenuRow } from '../../../ui/kits/riderMenuKit';
import { WalletPart } from '../../../ui/kits/walletKit';
import { TextLink } from '../../../ui/TextLink';
import { ChoiceFrame, type ChoiceProps } from './ChoiceFrame';
import { Card } from './ConsentPage';

const ways = [
  ['rules', 'Family spending rules', 'users'],
  ['reservations', 'Wallet reservation approval', 'lock'],
  ['fare', 'Final fare permission', 'banknote'],
] as const;

/** The saved wallet, what else could be chosen, and the ways to what the owner allows of it. */
export function ChoiceOverview(hub: ChoiceProps) {
  const { data, page, selected, removing, canSave } = hub;
  const owns = data.role === 'OWNER';
  const manages = owns && page === 'manage';
  const removes = manages && removing !== 'no';
  const isSaved = data.selected_wallet_available === true;
  return (
    <ChoiceFrame
      {...hub}
      footer={
        removes ? (
          <FundingButton
            danger
            title="Remove selected choice"
            disabled={!hub.canRemove || removing !== 'picked'}
            onPress={() => hub.onOpen('remove')}
          />
        ) : manages ? (
          <FundingButton
            title="Review wallet choice"
            disabled={!canSave || !selected || isSaved}
            onPress={() => hub.onOpen('review')}
          />
        ) : null
      }
    >
      <WalletPart title="Saved family choice" action={manages ? <Removal {...hub} /> : null}>
        <MenuGroup>
          {data.choice_saved ? (
            <Saved {...hub} removes={removes} />
          ) : (
            <View style={{ paddingVertical: 14 }}>
              <Txt as="value">No family wallet choice saved</Txt>
              <Txt muted>
                {owns
                  ? 'Review an available wallet below before saving a choice.'
                  : 'The family owner has not saved a wallet choice.'}
              </Txt>
            </View>
          )}
        </MenuGroup>
        {removes ? (
          <Txt muted>This removes the saved Family choice only. Your personal wallet is kept.</Txt>
        ) : null}
        {owns && page === 'summary' ? (
          <FundingButton secondary title="Manage payment choices" onPress={() => hub.onOpen('manage')} />
        ) : null}
      </WalletPart>
      {manages && !removes ? <Available {...hub} /> : null}
      <MenuGroup>
        {ways.map(([to, title, icon], at) => (
          <MenuRow
            key={to}
            title={title}
            icon={icon}
            last={at === ways.length - 1}
            onPress={() => hub.onStacked(to)}
          />
        ))}
      </MenuGroup>
      <WalletPart title="Other payment options">
        <MenuGroup>
          <Row
            label="Card payment availability"
            title="Debit/credit cards"
            detail="Not available"
            lead={<Icon name="paymentCard" size={24} color={tones.menu.muted} />}
            end={<Icon name="info" size={18} color={tones.menu.muted} />}
            onPress={() => hub.onOpen('cards')}
          />
          <Row
            title="Cash"
            detail="Paid by the traveller; not shared through Family"
            lead={<Icon name="banknote" size={24} color={tones.menu.muted} />}
            end={<Icon name="lock" size={18} color={tones.menu.muted} />}
            last
          />
        </MenuGroup>
      </WalletPart>
    </ChoiceFrame>
  );
}

const Removal = ({ removing, canRemove, onRemoving }: ChoiceProps) =>
  removing === 'no' ? (
    <IconButton
      icon="trash"
      label="Manage saved family choice"
      disabled={!canRemove}
      onPress={() => onRemoving('yes')}
    />
  ) : (
    <TextLink title="Cancel" label="Cancel family choice selection" onPress={() => onRemoving('no')} />
  );

function Saved({ data, removes, removing, canRemove, ...hub }: ChoiceProps & { removes: boolean }) {
  const owns = data.role === 'OWNER';
  const title = owns ? 'Your rider wallet' : 'Owner’s rider wallet';
  const detail =
    data.selected_wallet_available === false
      ? 'Saved choice unavailable'
      : 'Saved choice · billing unavailable';
  if (removes)
    return (
      <CheckBox
        label={title}
        spoken="Select saved wallet choice for removal"
        detail={detail}
        value={removing === 'picked'}
        disabled={!canRemove}
        onChange={(picked) => hub.onRemoving(picked ? 'picked' : 'yes')}
      />
    );
  return (
    <Row
      label="Saved family wallet choice"
      title={title}
      detail={detail}
      lead={<IconTile icon="wallet" size={40} />}
      end={<Icon name="info" size={18} color={tones.menu.muted} />}
      last
      onPress={() => hub.onOpen('summary')}
    />
  );
}

const missing = {
  NOT_FOUND: 'No eligible rider wallet available',
  AMBIGUOUS: 'Wallet choice needs attention',
  INACTIVE: 'Your rider wallet is unavailable',
};

function Available({ data, selected, canSave, onSelect }: ChoiceProps) {
  const state = data.wallet_collection?.state ?? 'INACTIVE';
  return (
    <WalletPart title="Available to save">
      {state === 'AVAILABLE' ? (
        <MenuGroup>
          <Radio
            label="Your rider wallet"
            spoken="Choose your rider wallet for Family"
            detail="Active ZAR wallet · choice only"
            value={selected}
            disabled={!canSave}
            onChange={onSelect}
          />
        </MenuGroup>
      ) : (
        <Card title={missing[state]}>
          <Txt>
            {state === 'AMBIGUOUS'
              ? 'Your wallet information could not be resolved safely. Contact support.'
              : 'An active ZAR rider wallet is required to save this choice. No wallet has been created by this screen.'}
          </Txt>
        </Card>
      )}
    </WalletPart>
  );
}
