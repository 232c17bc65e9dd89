import type { Looks } from '../../ui/look/Stage';
import { Page } from '../../ui/page/layout';
import { PortalHomeView } from './PortalHomeView';
import { summarizePortal } from './portalStatus';
import { sampleAccount } from './sampleAccount';

const press = () => undefined;
const page = { failed: false, onRetry: press, onNavigate: press };
const mending = {
  ...sampleAccount,
  profile: { display_name: 'Nkosinathi-Johannes van der Westhuizen' },
  documents: ['DRIVER_LICENCE', 'CRIMINAL_SCREENING'].map((document_type) => ({
    document_type,
    document_status: 'REJECTED',
  })),
};
const items = [true, true, true, true, true, true, false, false, false].map((complete) => ({
  complete,
  required: true,
}));

export default {
  approved: (
    <Page>
      <PortalHomeView
        {...page}
        account={sampleAccount}
        summary={summarizePortal(sampleAccount, { items: items.slice(0, 6), onboarding: {} })}
      />
    </Page>
  ),
  'to mend': (
    <Page>
      <PortalHomeView
        {...page}
        account={mending}
        summary={summarizePortal(mending, { items, onboarding: {} })}
      />
    </Page>
  ),
  'not loaded': (
    <Page>
      <PortalHomeView {...page} failed account={undefined} summary={summarizePortal()} />
    </Page>
  ),
} satisfies Looks;
