import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Field } from '../../ui/base/Field';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { H, Info, TitledCard } from '../../ui/kits/driverCards';
import { DriverAction, DriverPanel, VURO_BLUE, VURO_MUTED, VURO_PALE } from '../../ui/kits/driverKit';
import { LinkRow } from '../../ui/kits/driverTripKit';
import { useBack } from '../../ui/layers/useBack';
import { Pill } from '../../ui/Pill';
import { BackLink } from '../../ui/page/BackLink';
import { InSight } from '../../ui/page/InSight';
import { articles, categories, filterSafetyArticles, type SafetyArticle } from './safetyArticles';
import { RouteArt, SectionStep } from './safetyKit';

export type SafetyTarget = 'pins' | 'trusted' | 'emergency' | 'dezoruvov' | 'about';
const shortcuts: readonly [label: string, icon: IconName, to: SafetyTarget][] = [
  ['Safety PIN', 'lock', 'pins'],
  ['Trusted Contacts', 'users', 'trusted'],
  ['Emergency Contacts', 'phone', 'emergency'],
  ['DezoRuvov', 'shield', 'dezoruvov'],
  ['Safety at Vuro', 'info', 'about'],
];

type Props = { onNavigate: (to: SafetyTarget) => void };

const Shortcuts = ({ onNavigate }: Props) =>
  shortcuts.map(([label, icon, to], at) => (
    <LinkRow
      key={to}
      last={at === shortcuts.length - 1}
      label={label}
      icon={icon}
      onPress={() => onNavigate(to)}
    />
  ));

export function SafetyTipsPage({ onNavigate }: Props) {
  const [query, setQuery] = useState('');
  const [category, setCategory] = useState<string | null>(null);
  const [article, setArticle] = useState<SafetyArticle | null>(null);
  const { fontScale } = useWindowDimensions();
  useBack(() => {
    if (!article) return false;
    setArticle(null);
  });
  if (article)
    return (
      <Article
        key={article.id}
        article={article}
        onOpen={setArticle}
        onClose={() => setArticle(null)}
        onNavigate={onNavigate}
      />
    );

  const found = filterSafetyArticles(articles, query, category);
  const clear = () => {
    setQuery('');
    setCategory(null);
  };
  return (
    <>
      <RouteArt />
      <H text="Stay Safe on Every Trip" />
      <Txt>Simple habits and informed decisions can help you stay safer while driving with Vuro.</Txt>
      <Field
        label="Search safety tips"
        placeholder="Search safety tips..."
        value={query}
        onChangeText={setQuery}
        autoCorrect={false}
        before={<Icon name="search" color={VURO_MUTED} />}
        after={
          query ? (
            <IconButton label="Clear search" icon="close" size={18} onPress={() => setQuery('')} />
          ) : null
        }
      />
      <H text="Browse Categories" />
      <View style={styles.tiles}>
        {categories.map(({ id, label, icon }) => (
          <Press
            key={id}
            label={label}
            selected={id === category}
            onPress={() => setCategory(id === category ? null : id)}
            style={[styles.tile, { flexBasis: 110 * fontScale }, id === category && styles.chosen]}
          >
            <Icon name={icon} color={VURO_BLUE} />
            <Txt as="value">{label}</Txt>
          </Press>
        ))}
      </View>
      {category || query ? (
        <>
          <Txt muted live>
            {category
              ? `Results in ${categories.find(({ id }) => id === category)?.label}`
              : 'Search results'}
          </Txt>
          <DriverAction title="Clear Filters" secondary onPress={clear} />
        </>
      ) : null}
      <H text="Recommended Safety Tips" />
      {found.length > 0 ? (
        <DriverPanel>
          {found.map((each) => (
            <LinkRow
              key={each.id}
              label={each.title}
              spoken={`Read ${each.title}`}
              detail={each.summary}
              icon={each.icon}
              onPress={() => setArticle(each)}
            />
          ))}
        </DriverPanel>
      ) : (
        <TitledCard title="No Articles Found" icon="info">
          <Txt>Try another search or browse all categories.</Txt>
          <DriverAction title="Clear Filters" secondary onPress={clear} />
        </TitledCard>
      )}
      <H text="Safety Shortcuts" />
      <DriverPanel>
        <Shortcuts onNavigate={onNavigate} />
      </DriverPanel>
      <Info text="Educational guidance, not a substitute for emergency training or official road safety advice." />
    </>
  );
}

type ArticleProps = Props & {
  article: SafetyArticle;
  onOpen: (article: SafetyArticle) => void;
  onClose: () => void;
};
const Article = ({ article, onOpen, onClose, onNavigate }: ArticleProps) => (
  <>
    <InSight>
      <View style={styles.back}>
        <BackLink title="Back to Safety Tips" onPress={onClose} />
      </View>
    </InSight>
    <Pill text={categories.find(({ id }) => id === article.category)?.label ?? ''} />
    <RouteArt />
    <H text={article.title} />
    <Txt>{article.introduction}</Txt>
    {article.tips.map((tip, at) => (
      <SectionStep key={tip.title} number={at + 1} icon={article.icon} {...tip} />
    ))}
    <Info
      text={
        article.id === 'features'
          ? 'An ordinary incorrect Safety PIN does not resolve a check-in.'
          : 'Prioritise your immediate safety. Seek appropriate assistance if you are at risk.'
      }
    />
    <TitledCard title="Related Safety Articles" icon="document">
      {articles
        .filter(({ id }) => id !== article.id)
        .slice(0, 3)
        .map((each, at) => (
          <LinkRow
            key={each.id}
            last={at === 2}
            label={each.title}
            icon={each.icon}
            onPress={() => onOpen(each)}
          />
        ))}
    </TitledCard>
    <TitledCard title="Open Safety Settings" icon="shield">
      <Shortcuts onNavigate={onNavigate} />
    </TitledCard>
    <Info text="Educational examples; not a substitute for emergency training or official road safety guidance." />
  </>
);

const styles = StyleSheet.create({
  back: { alignItems: 'flex-start' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  tile: {
    flexGrow: 1,
    justifyContent: 'flex-start',
    gap: space.s,
    padding: space.m,
    borderWidth: 1,
    borderColor: shared.edge,
    borderRadius: radius.m,
    backgroundColor: shared.white,
  },
  chosen: { borderColor: VURO_BLUE, backgroundColor: VURO_PALE },
});
