import type { Looks } from '../../../ui/look/Stage';
import { Page } from '../../../ui/page/layout';
import { findGuides, guideEntries } from './findGuides';
import { GuidesView } from './GuidesView';

const press = () => undefined;
const view = {
  shown: { entry: null, kind: null, category: null },
  query: '',
  found: [],
  recent: guideEntries.slice(2, 4),
  hasRecent: true,
  onQuery: press,
  onOpen: press,
  onFilter: press,
  onBack: press,
  onClear: press,
  onHelp: press,
};

export default {
  home: (
    <Page>
      <GuidesView {...view} />
    </Page>
  ),
  found: (
    <Page>
      <GuidesView {...view} query="commission" found={findGuides('commission')} />
    </Page>
  ),
  nothing: (
    <Page>
      <GuidesView {...view} query="xylophone" />
    </Page>
  ),
  article: (
    <Page>
      <GuidesView {...view} shown={{ ...view.shown, entry: guideEntries.at(-1) ?? null }} />
    </Page>
  ),
} satisfies Looks;
