import { type ComponentProps, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Field } from '../../ui/base/Field';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { Info } from '../../ui/kits/driverCards';
import { VURO_BLUE, VURO_PALE } from '../../ui/kits/driverKit';
import { useBack } from '../../ui/layers/useBack';
import { useInHead } from '../../ui/page/BackLink';
import { InSight } from '../../ui/page/InSight';

type PageProps = {
  title: string;
  notice?: string;
  /** The page to which the way back leads. */
  backTo?: string;
  onBack: () => void;
  children: ReactNode;
};

/** A page of the safety hub: begins at its top, and goes back with its arrow as with the phone's button. */
export function HubPage({ title, notice, backTo = 'Safety', onBack, children }: PageProps) {
  useBack(onBack);
  const name = `Back to ${backTo}`;
  const inHead = useInHead(name);
  return (
    <>
      <InSight key={title}>
        <Press label={name} onPress={inHead ? undefined : onBack} style={styles.head}>
          {inHead ? null : <Icon name="back" color={VURO_BLUE} />}
          <Txt as="heading" header style={styles.title}>
            {title}
          </Txt>
        </Press>
      </InSight>
      {notice ? (
        <InSight key={notice}>
          <Info text={notice} />
        </InSight>
      ) : null}
      {children}
    </>
  );
}

/** A PIN or a password: masked until its button shows it. */
export function HiddenField(props: ComponentProps<typeof Field>) {
  const [visible, setVisible] = useState(false);
  return (
    <Field
      secureTextEntry={!visible}
      contextMenuHidden
      autoCapitalize="none"
      autoCorrect={false}
      autoComplete="off"
      {...props}
      after={
        <IconButton
          label={visible ? 'Hide new PIN' : 'Show new PIN'}
          icon={visible ? 'eyeOff' : 'eye'}
          onPress={() => setVisible(!visible)}
        />
      }
    />
  );
}

type ChoiceProps<T extends string> = {
  label: string;
  options: readonly T[];
  value: string;
  name?: (option: T) => string;
  onChange: (option: T) => void;
};
export const SelectChoice = <T extends string>({
  label,
  options,
  value,
  name = String,
  onChange,
}: ChoiceProps<T>) => (
  <View role="radiogroup" aria-label={label} style={styles.choice}>
    <Txt as="caption">{label}</Txt>
    <View style={styles.chips}>
      {options.map((option) => (
        <Press
          key={option}
          role="radio"
          label={name(option)}
          checked={option === value}
          onPress={() => onChange(option)}
          style={[styles.chip, option === value && styles.chosen]}
        >
          <Txt as="small" color={option === value ? shared.deepAccent : undefined}>
            {name(option)}
          </Txt>
        </Press>
      ))}
    </View>
  </View>
);

const styles = StyleSheet.create({
  head: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.s,
  },
  title: { flex: 1 },
  choice: { gap: space.s },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  chip: {
    minHeight: 48,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    borderWidth: 1,
    borderColor: shared.edge,
    borderRadius: radius.pill,
    backgroundColor: shared.white,
  },
  chosen: { borderColor: VURO_BLUE, backgroundColor: VURO_PALE },
});
