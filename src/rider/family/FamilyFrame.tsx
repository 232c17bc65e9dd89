import { type ReactNode, useEffect, useRef } from 'react';
import { ActivityIndicator, View } from 'react-native';
import type { ReadState } from '../../core/useReading';
import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { space, tones } from '../../ui/base/tokens';
import { FundingButton } from '../../ui/kits/FundingButton';
import { RiderMenuHeader } from '../../ui/kits/riderMenuKit';
import { FootedPage } from '../../ui/page/FootedPage';
import type { ScrollHandle } from '../../ui/page/Scroll';
import { useShort } from '../../ui/useShort';
import { FamilyRecovery } from './FamilyRecovery';
import type { FamilyChange } from './useFamilyChange';

type Props = {
  title: string;
  backLabel: string;
  onBack: () => void;
  /** On pages that change something: the last change, and what became of it. */
  change?: FamilyChange;
  canRetry?: boolean;
  elsewhere?: string;
  footer?: ReactNode;
  /** Begins the names of its parts. */
  testID?: string;
  children: ReactNode;
};

/** A page about the family: what became of the last change above all else, and the next step at its foot. */
export function FamilyFrame({ title, backLabel, onBack, footer, testID, children, ...saved }: Props) {
  const { change, canRetry = false, elsewhere } = saved;
  const { notice, error } = change ?? {};
  const scroll = useRef<ScrollHandle>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: something new to say
  useEffect(() => scroll.current?.toTop(), [notice, error]);
  const recovery = change ? (
    <FamilyRecovery
      change={change}
      canRetry={canRetry}
      elsewhere={elsewhere}
      testID={testID && `${testID}-recovery`}
    />
  ) : null;
  const short = useShort();
  return (
    <ToneProvider value={tones.menu}>
      <FootedPage
        scroll={scroll}
        testID={testID && `${testID}-scroll`}
        top={
          <>
            <RiderMenuHeader title={title} backLabel={backLabel} onBack={onBack} />
            {short ? null : recovery}
          </>
        }
        footer={footer}
      >
        {short ? recovery : null}
        <Notice mood="good" text={notice} />
        <Notice mood="bad" text={error} />
        {children}
      </FootedPage>
    </ToneProvider>
  );
}

export type ReadingTexts = {
  loading: string;
  /** `button` is the way to another try, where it isn't called “Retry”. */
  error: { title?: string; text: string; button?: string };
  unavailable: { title: string; text: string; button?: string };
  /** What a screen reader calls the button for another try. */
  retry?: string;
};

/** Why the page shows nothing, or nothing new. */
export function FamilyReading(props: {
  state: ReadState;
  texts: ReadingTexts;
  busy: boolean;
  onRetry: () => void;
}) {
  const { state, texts, busy, onRetry } = props;
  if (state === 'ready') return null;
  if (state === 'loading')
    return (
      <View style={{ alignItems: 'center', gap: space.m, padding: space.xl }}>
        <ActivityIndicator color={tones.menu.accent} aria-hidden />
        <Txt muted live center>
          {texts.loading}
        </Txt>
      </View>
    );
  const { title, text, button } = texts[state];
  return (
    <Box border={tones.menu.line}>
      {title ? <Txt as="value">{title}</Txt> : null}
      <Txt alert={state === 'error'}>{text}</Txt>
      <FundingButton
        secondary
        title={button ?? 'Retry'}
        label={button ?? texts.retry}
        disabled={busy}
        onPress={onRetry}
      />
    </Box>
  );
}
