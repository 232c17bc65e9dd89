import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Radio } from '../../ui/Check';
import { H } from '../../ui/kits/driverCards';
import { Button, ErrorNotice } from '../../ui/kits/riderKit';
import { Layer } from '../../ui/layers/Layer';
import { Scroll } from '../../ui/page/Scroll';
import { priorityNames, Unconfirmed } from './ContactForm';
import { priorityOptions } from './contactRules';
import type { SafetyContactsState } from './useSafetyContacts';

type SheetProps = { title: string; open: boolean; onClose: () => void; children: ReactNode };
const Sheet = ({ title, open, onClose, children }: SheetProps) => (
  <Layer kind="sheet" label={title} open={open} onClose={onClose}>
    <Scroll contentContainerStyle={styles.sheet}>
      <H text={title} />
      {children}
      <Button title="Cancel" secondary onPress={onClose} />
    </Scroll>
  </Layer>
);

export function ContactSheets(state: SafetyContactsState) {
  const {
    kind,
    sheet,
    contact = null,
    busy,
    error,
    unconfirmed,
    others,
    replacement,
    needsReplacement,
  } = state;
  const close = () => state.openSheet(null, state.mode === 'view' ? contact?.id : null);
  const problems = (
    <>
      <ErrorNotice message={error} />
      <Unconfirmed {...state} />
    </>
  );
  return (
    <>
      <Sheet title={contact?.name || 'Contact options'} open={sheet === 'options'} onClose={close}>
        {problems}
        <Button title="View Contact" onPress={() => state.turnTo('view', contact)} />
        <Button title="Edit Contact" secondary onPress={() => state.turnTo('edit', contact)} />
        {kind === 'emergency' && contact ? (
          <View role="radiogroup" aria-label="Change contact priority:">
            <Txt muted>Change contact priority:</Txt>
            {priorityOptions.map((priority) => (
              <Radio
                key={priority}
                label={priorityNames[priority]}
                value={contact.entry.priority === priority}
                disabled={busy || unconfirmed}
                onChange={() => state.rank(priority)}
              />
            ))}
          </View>
        ) : null}
        <Button title="Remove Contact" danger onPress={() => state.openSheet('removal')} />
      </Sheet>
      <Sheet
        title={kind === 'trusted' ? 'Remove Trusted Contact?' : 'Remove Emergency Contact?'}
        open={sheet === 'removal'}
        onClose={close}
      >
        <Txt>{`Are you sure you want to remove this person from your ${kind} contacts?`}</Txt>
        {needsReplacement ? (
          <View role="radiogroup" aria-label="Choose a new primary contact:">
            <Txt>Choose a new primary contact:</Txt>
            {others.map(({ id, name }) => (
              <Radio
                key={id}
                label={name}
                value={id === replacement}
                onChange={() => state.chooseReplacement(id)}
              />
            ))}
          </View>
        ) : null}
        {problems}
        <Button
          title="Remove Contact"
          danger
          busy={busy}
          disabled={unconfirmed || (needsReplacement && !others.some(({ id }) => id === replacement))}
          final
          onPress={state.remove}
        />
      </Sheet>
    </>
  );
}

const styles = StyleSheet.create({ sheet: { padding: space.xl, gap: space.m } });
