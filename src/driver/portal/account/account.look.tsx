import { changedElsewhere } from '../../../core/sending/refill';
import { ToneProvider } from '../../../ui/base/Txt';
import { tones } from '../../../ui/base/tokens';
import type { Looks } from '../../../ui/look/Stage';
import { Page } from '../../../ui/page/layout';
import { sampleAccount } from '../sampleAccount';
import { AccountCards } from './AccountCards';
import { accountForm, type EditSection, savedTexts } from './accountForm';
import { EditPage } from './EditPage';
import { PayoutRows } from './PayoutRows';

const press = () => undefined;
const reveal = {
  open: false,
  password: '',
  checking: false,
  error: '',
  number: null,
  hide: press,
  reveal: press,
  onOpen: press,
  onPassword: press,
};
const cards = {
  account: sampleAccount,
  told: null,
  documentError: '',
  onEdit: press,
  onViewLicence: press,
  onManageVehicles: press,
};
const empty = { ...sampleAccount, documents: [], vehicles: [], invoice_profile: {}, payout_account: null };
const asked = { ...reveal, open: true, error: 'Password confirmation failed.' };
const page = {
  busy: false,
  sent: null,
  error: '',
  uncertain: false,
  onChange: press,
  onChoosePhoto: press,
  onSave: press,
  onCheck: press,
  onClose: press,
};
const edit = (section: EditSection) => ({
  section,
  form: accountForm(sampleAccount),
  opened: sampleAccount,
  photo: null,
});
const driver = (view: React.ReactNode) => <ToneProvider value={tones.driver}>{view}</ToneProvider>;

export default {
  cards: driver(
    <Page>
      <AccountCards
        {...cards}
        told={{ section: 'payout', text: savedTexts.payout, mood: 'good' }}
        payout={<PayoutRows payout={sampleAccount.payout_account} reveal={asked} />}
      />
    </Page>,
  ),
  'nothing saved': driver(
    <Page>
      <AccountCards {...cards} account={empty} payout={<PayoutRows payout={null} reveal={reveal} />} />
    </Page>,
  ),
  payout: driver(<EditPage {...page} edit={edit('payout')} />),
  'changed elsewhere': driver(<EditPage {...page} edit={edit('payout')} error={changedElsewhere} />),
  profile: driver(<EditPage {...page} edit={edit('profile')} />),
  uncertain: driver(
    <EditPage
      {...page}
      edit={edit('issuer')}
      uncertain
      error="The connection was interrupted. Your entries are still here. Reconnect and check your saved details before trying again."
    />,
  ),
  photo: driver(<EditPage {...page} edit={edit('image')} busy sent={0.4} />),
} satisfies Looks;
