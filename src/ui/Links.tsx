import type { IconName } from './Icon';
import { Group, ListRow } from './page/layout';

/** A group of rows that each lead to another page. */
export const Links = <Id extends string>({
  links,
  onOpen,
}: {
  links: readonly (readonly [id: Id, title: string, icon: IconName])[];
  onOpen: (id: Id) => void;
}) => (
  <Group>
    {links.map(([id, title, icon]) => (
      <ListRow key={id} title={title} icon={icon} onPress={() => onOpen(id)} />
    ))}
  </Group>
);
