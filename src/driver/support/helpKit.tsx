import type { ReactNode } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { Field, type FieldProps } from '../../ui/base/Field';
import { Notice } from '../../ui/base/Notice';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { DriverRow } from '../../ui/kits/driverKit';
import { Button } from '../../ui/kits/riderKit';
import { FootedPage } from '../../ui/page/FootedPage';
import { TextLink } from '../../ui/TextLink';
import { type HelpCategory, helpCategories } from './helpCategories';

type Props = {
  header?: ReactNode;
  title: string;
  text?: string;
  /** Absent on the tab's first page. */
  onBack?: () => void;
  busy: boolean;
  error: string;
  notice: string;
  /** What a thumb reaches. */
  footer?: ReactNode;
  children: ReactNode;
};

/** A page of the help tab. What was done and what failed stands above its buttons, in sight wherever it is scrolled. */
export const HelpFrame = ({ header, title, text, onBack, busy, error, notice, footer, children }: Props) => (
  <ToneProvider value={tones.driver}>
    <FootedPage
      inShell
      top={header}
      fill={shared.page}
      footer={
        busy || error || notice || footer ? (
          <>
            <Notice text={notice} />
            <Notice mood="bad" text={error} />
            {busy ? <ActivityIndicator aria-label="Working" color={tones.driver.accent} /> : null}
            {footer}
          </>
        ) : null
      }
    >
      {onBack ? (
        <View style={{ alignItems: 'flex-start', marginBottom: -space.s }}>
          <TextLink title="‹ Back" label="Back to Support" onPress={onBack} />
        </View>
      ) : null}
      <View style={{ gap: space.xs }}>
        <Txt as="title" header>
          {title}
        </Txt>
        {text ? <Txt muted>{text}</Txt> : null}
      </View>
      {children}
    </FootedPage>
  </ToneProvider>
);

type CategoryProps = {
  /** Where one of them is chosen, and not where each leads on: what it is for each. */
  chosen?: (category: HelpCategory) => boolean;
  onPress: (category: HelpCategory) => void;
};
export const CategoryRows = ({ chosen, onPress }: CategoryProps) =>
  helpCategories.map((each, index) => (
    <DriverRow
      key={each.name}
      last={index === helpCategories.length - 1}
      icon={each.icon}
      label={each.name}
      detail={each.description}
      chosen={chosen?.(each)}
      onPress={() => onPress(each)}
    />
  ));

/** Comes first wherever somebody may be in danger. */
export const SafetyButton = ({ onPress }: { onPress: () => void }) => (
  <Button title="Open Safety / SOS" danger onPress={onPress} />
);

/** Phones cut off text that is too long for a field, such as a description that was typed in a longer one. */
export const LongField = ({ maxLength = 0, value = '', ...field }: FieldProps) => (
  <Field
    multiline
    {...field}
    value={value}
    maxLength={Math.max(maxLength, value.length)}
    style={{ minHeight: 96, paddingVertical: 13, textAlignVertical: 'top' }}
  />
);

export const Heading = ({ children }: { children: string }) => (
  <Txt as="heading" header>
    {children}
  </Txt>
);
