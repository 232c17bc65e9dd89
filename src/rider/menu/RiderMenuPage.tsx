import { Empty } from '../../ui/Empty';
import { RiderMenuHeader } from '../../ui/kits/riderMenuKit';
import { riderMenuRows } from './RiderMenuDrawer';
import { RiderMenuEntry } from './RiderMenuEntry';
import type { MenuPage, MenuPages } from './useMenuPages';

type Props = { id: Exclude<MenuPage, 'drawer' | 'rating' | 'help'>; pages: MenuPages };

/** A page that the menu keeps open until its way back is taken. */
export function RiderMenuPage({ id, pages }: Props) {
  const back = () => pages.leave(id);
  if (id === 'work' || id === 'earn')
    return <RiderMenuEntry page={id} onBack={back} onBusiness={() => pages.open('business')} />;
  const row = riderMenuRows.find((each) => each.id === id);
  return (
    <>
      <RiderMenuHeader
        title={row?.title ?? 'Business profiles'}
        onBack={back}
        backLabel={pages.below(id) === 'work' ? 'Back to Work profile' : undefined}
      />
      <Empty
        icon={row?.icon ?? 'info'}
        title="Coming soon"
        text="We’re still working on this part of VURO."
      />
    </>
  );
}
