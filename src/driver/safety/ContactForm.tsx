import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Field, FieldTexts } from '../../ui/base/Field';
import { Locked } from '../../ui/base/Locked';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { CheckBox } from '../../ui/Check';
import { Info } from '../../ui/kits/driverCards';
import { DriverAction, DriverPanel } from '../../ui/kits/driverKit';
import { Problem } from '../../ui/kits/driverTripKit';
import { InSight } from '../../ui/page/InSight';
import { TextLink } from '../../ui/TextLink';
import {
  type ContactDraft,
  type ContactPriority,
  priorityOptions,
  relationshipOptions,
} from './contactRules';
import { SelectChoice } from './hubKit';
import type { SafetyContactsState } from './useSafetyContacts';

export const priorityNames: Record<ContactPriority, string> = {
  PRIMARY: 'Primary',
  SECONDARY: 'Secondary',
  ADDITIONAL: 'Additional',
};

export function ContactForm(state: SafetyContactsState) {
  const { kind, mode, draft, errors, busy, error, unconfirmed, change, save, turnTo } = state;
  const emergency = kind === 'emergency';
  const first = order.find((name) => errors[name]);
  // The button stands below a long form. The first field that is wrong scrolls into sight.
  const entry = (name: keyof ContactDraft, field: ReactNode) => (
    <View>
      {name === first ? (
        <InSight key={JSON.stringify(errors)}>
          <View />
        </InSight>
      ) : null}
      {field}
    </View>
  );
  const text = (
    name: 'first_name' | 'last_name' | 'phone' | 'alt_phone' | 'email',
    label: string,
    more: Partial<Parameters<typeof Field>[0]>,
  ) =>
    entry(
      name,
      <Field
        label={label}
        value={draft[name]}
        error={errors[name]}
        onChangeText={(typed) => change({ [name]: typed })}
        autoComplete="off"
        {...more}
      />,
    );
  const phone = { keyboardType: 'phone-pad', maxLength: 24 } as const;

  return (
    <>
      <Locked on={state.sending || unconfirmed}>
        <DriverPanel>
          <View style={styles.form}>
            {text('first_name', 'First Name *', { maxLength: 80 })}
            {text('last_name', 'Last Name *', { maxLength: 80 })}
            {entry(
              'relationship',
              <View style={styles.group}>
                <SelectChoice
                  label="Relationship to You *"
                  options={relationshipOptions}
                  value={draft.relationship}
                  onChange={(relationship) => change({ relationship })}
                />
                <FieldTexts error={errors.relationship} />
              </View>,
            )}
            {text('phone', emergency ? 'Primary Phone Number *' : 'Phone Number *', {
              placeholder: '072 123 4567',
              ...phone,
            })}
            {emergency
              ? text('alt_phone', 'Alternative Phone Number (optional)', {
                  placeholder: '011 123 4567',
                  ...phone,
                })
              : null}
            {text('email', 'Email Address (optional)', {
              keyboardType: 'email-address',
              autoCapitalize: 'none',
              autoCorrect: false,
              maxLength: 254,
            })}
            {emergency ? (
              <>
                <SelectChoice
                  label="Contact Priority *"
                  options={priorityOptions}
                  value={draft.priority}
                  name={(priority) => priorityNames[priority]}
                  onChange={(priority) => change({ priority })}
                />
                <Txt muted>Priority does not guarantee the order in which contacts are reached.</Txt>
                {entry(
                  'permission',
                  <View style={styles.group}>
                    <CheckBox
                      label="I confirm that I have permission to provide these contact details."
                      value={draft.permission}
                      onChange={(permission) => change({ permission })}
                    />
                    <FieldTexts error={errors.permission} />
                  </View>,
                )}
              </>
            ) : null}
          </View>
        </DriverPanel>
      </Locked>
      <Unconfirmed {...state} />
      <Problem text={error} />
      <DriverAction
        title={mode === 'edit' ? 'Save Changes' : emergency ? 'Save Emergency Contact' : 'Save Contact'}
        disabled={busy || unconfirmed}
        onPress={save}
      />
      <DriverAction title="Cancel" secondary disabled={busy} onPress={() => turnTo('list')} />
      <Info
        text={
          emergency
            ? 'Adding this contact does not make them a Trusted Contact or dispatch emergency services.'
            : 'Saving a contact does not send a message or share your trip.'
        }
      />
    </>
  );
}

/** After a lost answer. The list itself lies behind the form. */
export const Unconfirmed = ({ unconfirmed, list, look }: SafetyContactsState) =>
  unconfirmed ? (
    <>
      <Info text="The request could not be confirmed. Refresh the contact list before retrying to avoid duplicates." />
      <TextLink title="Refresh contacts" icon="refresh" disabled={list.loading} onPress={() => void look()} />
    </>
  ) : null;

/** From the top of the form down. */
const order = [
  'first_name',
  'last_name',
  'relationship',
  'phone',
  'alt_phone',
  'email',
  'permission',
] as const;

const styles = StyleSheet.create({ form: { gap: space.l }, group: { gap: 6 } });
