import { StyleSheet, View } from 'react-native';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { radius, shared, space, tones } from '../../../ui/base/tokens';
import { Loading } from '../../../ui/Loading';
import { useBack } from '../../../ui/layers/useBack';
import { PrimaryButton, SafetyIllustration, SecondaryButton } from '../kit';
import { ScreenShell } from '../ScreenShell';
import { type BriefingCard, cardCount, clockText } from './safety';
import { type BriefingProps, useBriefing } from './useBriefing';

/** Five cards that every driver reads before the assessment, and one of them again after a wrong answer. */
export function BriefingScreen(props: BriefingProps) {
  const { onBack } = props;
  const { stepBack, reload, goOn, ...briefing } = useBriefing(props);
  useBack(() => {
    if (!stepBack()) onBack();
  });
  return (
    <BriefingView
      {...briefing}
      onBack={briefing.reviewing ? undefined : onBack}
      onLoad={reload}
      onPress={() => void goOn()}
    />
  );
}

type ViewProps = {
  card: BriefingCard | undefined;
  number: number;
  reviewing: boolean;
  seconds: number;
  busy: boolean;
  error: string;
  loadError: string;
  onBack?: () => void;
  onLoad: () => void;
  onPress: () => void;
};

export function BriefingView(props: ViewProps) {
  const { card, number, reviewing, seconds, busy, error, loadError } = props;
  const page = {
    title: 'Mandatory Safety Briefing',
    eyebrow: 'Step 4 of 5 · Safety briefing',
    onBack: props.onBack,
  };
  if (!card)
    return (
      <ScreenShell
        {...page}
        error={loadError}
        footer={loadError ? <SecondaryButton title="Try again" onPress={props.onLoad} /> : null}
      >
        {loadError ? null : <Loading text="Loading safety briefing…" />}
      </ScreenShell>
    );
  const waits = reviewing && seconds > 0;
  const title = reviewing ? 'Retry Assessment' : number < cardCount ? 'Next Card' : 'Start Safety Assessment';
  return (
    <ScreenShell
      {...page}
      readOnly
      // A card starts at its top, wherever the one before was left.
      key={number}
      error={error}
      footer={
        <PrimaryButton
          title={waits ? `Review time remaining · ${clockText(seconds)}` : title}
          busy={busy}
          disabled={waits}
          onPress={props.onPress}
        />
      }
    >
      {reviewing ? (
        <Notice mood="warn" icon="alert">
          <Txt as="value" color={shared.warn.ink}>
            Review required
          </Txt>
          <Txt as="small" color={shared.warn.ink}>
            That answer was not correct. You need 6 out of 6 correct answers to pass. Review this safety card
            for 45 seconds before trying again. Your application details are saved.
          </Txt>
        </Notice>
      ) : null}
      <SafetyIllustration card={card.card} />
      <Txt as="title" header>
        {card.title}
      </Txt>
      <Txt>{card.body}</Txt>
      {card.highlight ? (
        <View style={styles.highlight}>
          <Txt style={{ fontWeight: '600' }}>“{card.highlight}</Txt>
        </View>
      ) : null}
      {card.supporting ? <Txt>{card.supporting}</Txt> : null}
      {card.reporting.map((line) => (
        <Txt key={line}>• {line}</Txt>
      ))}
      {card.closing ? <Txt>{card.closing}</Txt> : null}
      <View style={styles.place}>
        <View style={styles.dots} aria-hidden>
          {Array.from({ length: cardCount }, (_, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the dots are all alike
            <View key={at} style={[styles.dot, at + 1 === number && styles.current]} />
          ))}
        </View>
        <Txt as="small" muted>{`Card ${number} of ${cardCount}`}</Txt>
      </View>
    </ScreenShell>
  );
}

const styles = StyleSheet.create({
  highlight: { padding: space.l, borderRadius: radius.m, backgroundColor: shared.info.fill },
  place: { alignItems: 'center', gap: space.s },
  dots: { flexDirection: 'row', gap: space.s },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: shared.disabledFill },
  current: { width: 24, backgroundColor: tones.rider.accent },
});
