import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { journeyDate } from '../../trip/journey';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Segments } from '../../ui/base/Segments';
import { Txt } from '../../ui/base/Txt';
import { space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { PickupButton } from '../../ui/kits/pickupKit';
import { type SupportCase, supportStatus } from './supportModel';

const { accent, muted, line } = tones.journey;
const tabs = [
  { id: 'OPEN', title: 'Opened cases' },
  { id: 'CLOSED', title: 'Closed cases' },
] as const;

type Props = {
  scope: 'OPEN' | 'CLOSED';
  available: boolean;
  /** Absent until they have been read. */
  cases: readonly SupportCase[] | undefined;
  interrupted: boolean;
  /** Why no further cases came. */
  error: string;
  busy: boolean;
  hasMore: boolean;
  onScope: (scope: 'OPEN' | 'CLOSED') => void;
  onRetry: () => void;
  onOpen: (about: SupportCase) => void;
  onMore: () => void;
};

export const SupportCasesView = ({ scope, available, cases, interrupted, error, ...page }: Props) => (
  <>
    <Segments look="underline" options={tabs} value={scope} onChange={page.onScope} />
    {available ? null : (
      <Notice text="Case history is not available on this server yet. No live agent is connected." />
    )}
    {interrupted ? (
      <Notice
        mood="bad"
        text={cases ? 'Updates are interrupted. Loaded cases are kept.' : 'Could not load your cases.'}
      >
        <PickupButton title="Retry" onPress={page.onRetry} />
      </Notice>
    ) : available && !cases ? (
      <ActivityIndicator aria-label="Loading your cases" color={accent} />
    ) : null}
    {cases?.length === 0 ? (
      <Txt muted center>
        {scope === 'OPEN' ? 'No opened cases' : 'No closed cases'}
      </Txt>
    ) : null}
    {cases?.map((each) => (
      <Press
        key={each.id}
        label={`Open case ${each.reference}`}
        onPress={() => page.onOpen(each)}
        style={styles.case}
      >
        <Icon name="document" color={accent} />
        <View style={styles.texts}>
          <Txt as="value">{`#${each.reference} · ${each.subject ?? ''}`}</Txt>
          <Txt as="small">{supportStatus(each.status)}</Txt>
          <Txt as="small" muted>{`Updated ${journeyDate(each.updated_at)}`}</Txt>
        </View>
        <Icon name="chevron" size={18} color={muted} />
      </Press>
    ))}
    <View style={styles.hint}>
      <Icon name="info" size={18} color={muted} />
      <Txt as="small" muted style={styles.texts}>
        Open a case to see messages and updates.
      </Txt>
    </View>
    {error ? <Notice mood="bad" text={error} /> : null}
    {page.hasMore ? (
      <PickupButton title="Load more cases" disabled={page.busy} onPress={page.onMore} />
    ) : null}
  </>
);

const styles = StyleSheet.create({
  case: {
    flexDirection: 'row',
    justifyContent: 'flex-start',
    alignItems: 'center',
    gap: space.m,
    paddingVertical: space.m,
    borderBottomWidth: 1,
    borderBottomColor: line,
  },
  texts: { flex: 1 },
  hint: { flexDirection: 'row', alignItems: 'center', gap: space.s },
});
