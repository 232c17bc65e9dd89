import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Field } from './base/Field';
import { Row } from './base/Row';
import { Txt, useTone } from './base/Txt';
import { space } from './base/tokens';
import { Icon } from './Icon';
import { Layer } from './layers/Layer';
import { Scroll } from './page/Scroll';
import { SheetHead } from './SheetHead';
import { useBegun } from './useBegun';

type Props<Id extends string> = {
  open: boolean;
  title: string;
  /** What the search field is called. A list without one is short enough to be seen at a glance. */
  search?: string;
  /** What stands there when nothing fits the search. */
  none?: string;
  options: readonly { id: Id; title: string; detail?: string }[];
  value?: Id | null;
  onSelect: (id: Id) => void;
  onClose: () => void;
};

/** A sheet with a list from which one thing is chosen. */
export const SearchPicker = <Id extends string>({ open, title, onClose, ...list }: Props<Id>) =>
  useBegun(open) ? (
    <Layer kind="sheet" label={title} open={open} onClose={onClose}>
      <SheetHead title={title} onClose={onClose} />
      <Choices {...list} />
    </Layer>
  ) : null;

function Choices<Id extends string>({
  search,
  none,
  options,
  value,
  onSelect,
}: Omit<Props<Id>, 'open' | 'title' | 'onClose'>) {
  const { accent, muted } = useTone();
  const [typed, setTyped] = useState('');
  const wanted = typed.trim().toLowerCase();
  const found = options.filter(({ title, detail = '' }) =>
    `${title} ${detail}`.toLowerCase().includes(wanted),
  );
  return (
    <>
      {search ? (
        <View style={styles.search}>
          <Field
            label={search}
            value={typed}
            onChangeText={setTyped}
            before={<Icon name="search" color={muted} />}
            autoCorrect={false}
            autoFocus
          />
        </View>
      ) : null}
      <Scroll contentContainerStyle={styles.list}>
        {found.map(({ id, title, detail }, index) => (
          <Row
            key={id}
            title={title}
            detail={detail}
            selected={id === value}
            end={id === value ? <Icon name="check" color={accent} /> : undefined}
            last={index === found.length - 1}
            onPress={() => onSelect(id)}
          />
        ))}
        {found.length === 0 ? (
          <Txt muted live center style={styles.none}>
            {none ?? `Nothing found for “${typed.trim()}”`}
          </Txt>
        ) : null}
      </Scroll>
    </>
  );
}

const styles = StyleSheet.create({
  search: { paddingHorizontal: space.l, paddingBottom: space.s },
  list: { paddingHorizontal: space.l, paddingBottom: space.l },
  none: { paddingVertical: space.xl },
});
