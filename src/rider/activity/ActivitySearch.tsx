import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { noRing } from '../../ui/base/noRing';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { CountBadge } from '../../ui/Pill';
import { type ActivityFilters, activityFilterChips } from './activityRules';

const { accent, ink, muted } = tones.journey;

type Props = {
  query: string;
  filters: ActivityFilters;
  onQuery: (text: string) => void;
  onFilter: () => void;
  onRemove: (field: keyof ActivityFilters) => void;
};

/** What narrows the list: the words searched for, and the filters that count. */
export function ActivitySearch({ query, filters, onQuery, onFilter, onRemove }: Props) {
  const [focused, setFocused] = useState(false);
  const chips = activityFilterChips(filters);
  return (
    <>
      <View style={styles.row}>
        <View style={[styles.field, focused && { borderColor: accent }]}>
          <Icon name="search" color={muted} />
          <TextInput
            aria-label="Search trips"
            placeholder="Search trips"
            placeholderTextColor={muted}
            value={query}
            onChangeText={onQuery}
            onFocus={() => setFocused(true)}
            onBlur={() => setFocused(false)}
            autoCorrect={false}
            enterKeyHint="search"
            style={[styles.input, noRing]}
          />
          {query ? (
            <IconButton icon="close" size={18} label="Clear search" onPress={() => onQuery('')} />
          ) : null}
        </View>
        <Press
          label={chips.length > 0 ? `Filter activity, ${chips.length} applied` : 'Filter activity'}
          onPress={onFilter}
          style={styles.filter}
        >
          <Icon name="sliders" color={chips.length > 0 ? accent : ink} />
          <View style={styles.badge}>
            <CountBadge count={chips.length} />
          </View>
        </Press>
      </View>
      {chips.length > 0 ? (
        <View style={styles.chips}>
          {chips.map(({ key, label }) => (
            <Press
              key={key}
              label={`Remove ${label} filter`}
              onPress={() => onRemove(key)}
              style={styles.chip}
            >
              <Txt color={shared.deepAccent}>{label}</Txt>
              <Icon name="close" size={14} color={shared.deepAccent} />
            </Press>
          ))}
        </View>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  field: {
    flex: 1,
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingLeft: space.m,
    borderWidth: 1,
    borderColor: shared.edge,
    borderRadius: radius.m,
    backgroundColor: shared.white,
  },
  input: { flex: 1, minWidth: 0, minHeight: 46, fontSize: 16, color: ink },
  filter: {
    width: 48,
    minHeight: 48,
    alignItems: 'center',
    borderWidth: 1,
    borderColor: shared.edge,
    borderRadius: radius.m,
    backgroundColor: shared.white,
  },
  badge: { position: 'absolute', top: -8, right: -8 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 14,
    borderRadius: radius.pill,
    backgroundColor: shared.info.fill,
  },
});
