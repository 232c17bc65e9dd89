import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { IconButton } from '../../ui/IconButton';
import { PickupButton } from '../../ui/kits/pickupKit';
import { Scroll } from '../../ui/page/Scroll';
import { TextLink } from '../../ui/TextLink';
import { type ActivityFilters, emptyActivityFilters, filterLabels } from './activityRules';

const sections = [
  { title: 'Order category', field: 'order', all: 'My orders', codes: ['BUSINESS', 'FAMILY'] },
  { title: 'Service', field: 'service', all: 'All', codes: ['RIDE', 'SEND'] },
  {
    title: 'Status',
    field: 'status',
    all: 'All',
    codes: ['ACTIVE', 'SCHEDULED', 'COMPLETED', 'CANCELLED', 'FARE_REVIEW'],
  },
] as const;

type Props = { applied: ActivityFilters; onApply: (filters: ActivityFilters) => void; onClose: () => void };

/** Chooses filters that count only once they are applied; it begins with those that do. */
export function FilterSheet({ applied, onApply, onClose }: Props) {
  const [draft, setDraft] = useState(applied);
  return (
    <>
      <View style={styles.head}>
        <Txt as="heading" header style={styles.title}>
          Filter activity
        </Txt>
        <TextLink title="Reset" label="Reset filters" onPress={() => setDraft(emptyActivityFilters)} />
        <IconButton icon="close" label="Close filters" onPress={onClose} />
      </View>
      <Scroll testID="activity-filter-scroll" contentContainerStyle={styles.content}>
        {sections.map(({ title, field, all, codes }) => (
          <View key={field} role="group" aria-label={title} style={styles.section}>
            <Txt as="value">{title}</Txt>
            <View style={styles.options}>
              {(['ALL', ...codes] as const).map((code) => {
                const on = draft[field] === code;
                const label = filterLabels[code] ?? all;
                return (
                  <Press
                    key={code}
                    label={label}
                    selected={on}
                    onPress={() => setDraft({ ...draft, [field]: code })}
                    style={[styles.option, on && styles.chosen]}
                  >
                    <Txt color={on ? shared.white : undefined}>{label}</Txt>
                  </Press>
                );
              })}
            </View>
          </View>
        ))}
        <Txt as="small" muted>
          Active and scheduled results appear in Upcoming.
        </Txt>
      </Scroll>
      <View style={styles.foot}>
        <PickupButton primary title="Apply filters" onPress={() => onApply(draft)} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s, padding: space.s, paddingLeft: space.l },
  title: { flex: 1 },
  content: { gap: space.l, paddingHorizontal: space.l, paddingBottom: space.l },
  section: { gap: space.s },
  options: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  option: {
    paddingHorizontal: space.l,
    borderWidth: 1,
    borderColor: shared.edge,
    borderRadius: radius.pill,
  },
  chosen: { borderColor: tones.journey.accent, backgroundColor: tones.journey.accent },
  foot: { padding: space.l, borderTopWidth: 1, borderTopColor: tones.journey.line },
});
