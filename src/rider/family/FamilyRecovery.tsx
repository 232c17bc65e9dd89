import { ActivityIndicator, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { FundingButton } from '../../ui/kits/FundingButton';
import type { FamilyChange } from './useFamilyChange';

type Props = {
  change: FamilyChange;
  /** Whether a change of which there is no trace may be sent again. */
  canRetry: boolean;
  /** Says that the change was made for another family. It is settled here all the same. */
  elsewhere?: string;
  testID?: string;
};

/** A change of which the outcome isn't certain, and the way on. It stays in sight while the page scrolls. */
export function FamilyRecovery({ change, canRetry, elsewhere, testID }: Props) {
  const { pending, busy, blocked, confirmed, notFound, texts } = change;
  if (!pending && !blocked) return null;
  const state = blocked ? 'blocked' : confirmed ? 'done' : 'open';
  const { title, text, button, spoken } = texts.recovery[state];
  const { retry } = texts.recovery;
  const act = { blocked: change.restore, done: change.finish, open: change.check }[state];
  return (
    <View testID={testID} style={{ gap: space.s, padding: space.l, backgroundColor: shared.info.fill }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: space.s }}>
        {busy ? <ActivityIndicator color={tones.menu.accent} aria-hidden /> : null}
        <Txt as="value" live style={{ flexShrink: 1 }}>
          {title}
        </Txt>
      </View>
      <Txt as="small">{elsewhere ?? text}</Txt>
      <FundingButton secondary title={button} label={spoken} disabled={busy} onPress={() => void act()} />
      {notFound && state === 'open' ? (
        <FundingButton
          secondary
          title={retry.button}
          label={retry.spoken}
          disabled={!canRetry}
          final
          onPress={() => void change.retry()}
        />
      ) : null}
    </View>
  );
}
