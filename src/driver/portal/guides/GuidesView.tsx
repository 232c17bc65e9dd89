import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Field } from '../../../ui/base/Field';
import { ToneProvider, Txt } from '../../../ui/base/Txt';
import { radius, space, tones } from '../../../ui/base/tokens';
import { Icon } from '../../../ui/Icon';
import { IconButton } from '../../../ui/IconButton';
import { DriverPanel, DriverRow, VURO_BLUE, VURO_MUTED, VURO_PALE } from '../../../ui/kits/driverKit';
import { BackLink } from '../../../ui/page/BackLink';
import { InSight } from '../../../ui/page/InSight';
import { guideEntries } from './findGuides';
import { type GuideCategory, type GuideEntry, type GuideKind, guideCategories } from './guideEntry';

export type Shown = { entry: GuideEntry | null; kind: GuideKind | null; category: GuideCategory | null };

type Props = {
  shown: Shown;
  query: string;
  found: readonly GuideEntry[];
  recent: readonly GuideEntry[];
  hasRecent: boolean;
  onQuery: (query: string) => void;
  onOpen: (entry: GuideEntry) => void;
  onFilter: (kind: GuideKind, category?: GuideCategory) => void;
  onBack: () => void;
  onClear: () => void;
  onHelp: () => void;
};

export function GuidesView({ shown, query, onQuery, onBack, ...rest }: Props) {
  const { entry, kind, category } = shown;
  const filtered = Boolean(kind || category);
  return (
    <ToneProvider value={tones.driver}>
      <View testID="vuro-driver-portal-guides" style={styles.page}>
        {/* Whatever opens is read from its top. */}
        <InSight key={entry?.id ?? `${kind} ${category}`}>
          {entry || filtered ? (
            <View style={styles.back}>
              <BackLink title={entry ? 'Back to results' : 'Back to Guides & FAQ'} onPress={onBack} />
            </View>
          ) : (
            <View style={styles.welcome}>
              <View style={styles.fill}>
                <Txt as="heading" header>
                  How can we help you?
                </Txt>
                <Txt>
                  Explore driver guides, answers to common questions and helpful articles to get the most out
                  of Vuro.
                </Txt>
              </View>
              <Icon name="help" size={40} color={VURO_BLUE} />
            </View>
          )}
        </InSight>
        {entry ? (
          <Entry entry={entry} />
        ) : (
          <>
            <Field
              label="Search guides, questions and articles"
              placeholder="Search guides, questions and articles…"
              value={query}
              onChangeText={onQuery}
              autoCorrect={false}
              before={<Icon name="search" color={VURO_MUTED} />}
              after={
                query ? (
                  <IconButton label="Clear search" icon="close" size={18} onPress={() => onQuery('')} />
                ) : null
              }
            />
            {query || filtered ? (
              <List {...rest} title={category ?? kind ?? 'Search results'} />
            ) : (
              <Home {...rest} />
            )}
          </>
        )}
      </View>
    </ToneProvider>
  );
}

const articleDate = '1 min read · 10 Nov 2026';

const Entry = ({ entry }: { entry: GuideEntry }) => (
  <DriverPanel>
    <View style={styles.entry}>
      <Icon name={entry.icon} size={40} color={VURO_BLUE} />
      <Txt as="small" muted>{`${entry.kind} · ${entry.category}`}</Txt>
      <Txt as="heading" header>
        {entry.title}
      </Txt>
      <Txt muted>{entry.summary}</Txt>
      {entry.kind === 'Article' ? (
        <Txt as="small" muted>
          {articleDate}
        </Txt>
      ) : null}
      {entry.content.map((paragraph) => (
        <Txt key={paragraph}>{paragraph}</Txt>
      ))}
      <Txt as="small" muted>
        Driver guidance. Check the app for your latest account-specific information.
      </Txt>
    </View>
  </DriverPanel>
);

type ListProps = Pick<Props, 'found' | 'onOpen' | 'onClear' | 'onHelp'> & { title: string };
const List = ({ title, found, onOpen, onClear, onHelp }: ListProps) => (
  <Tile title={title}>
    {found.map((entry, at) => (
      <DriverRow
        key={entry.id}
        label={entry.title}
        detail={`${entry.summary}\n${entry.kind}`}
        icon={entry.icon}
        last={at === found.length - 1}
        onPress={() => onOpen(entry)}
      />
    ))}
    {found.length === 0 ? (
      <>
        <Txt live>No matching results</Txt>
        <DriverRow label="Clear search" onPress={onClear} />
        <DriverRow label="Contact support" last onPress={onHelp} />
      </>
    ) : null}
  </Tile>
);

const ofKind = (kind: GuideKind) => guideEntries.filter((entry) => entry.kind === kind);
const popular = [
  ['Updating driver documents', 'faq-documents'],
  ['Understanding payouts', 'faq-payout'],
] as const;

type HomeProps = Pick<Props, 'recent' | 'hasRecent' | 'onOpen' | 'onFilter'>;
const Home = ({ recent, hasRecent, onOpen, onFilter }: HomeProps) => (
  <>
    <Tile title="FAQ" text="Find quick answers to frequently asked questions.">
      {ofKind('FAQ').map((entry) => (
        <DriverRow key={entry.id} label={entry.title} onPress={() => onOpen(entry)} />
      ))}
      <DriverRow last label="View All FAQs" onPress={() => onFilter('FAQ')} />
    </Tile>
    <Tile title="Knowledge Base" text="Find detailed instructions and information about using Vuro.">
      {guideCategories.map(({ name, icon }) => (
        <DriverRow key={name} label={name} icon={icon} onPress={() => onFilter('Guide', name)} />
      ))}
      <DriverRow last label="Browse Knowledge Base" onPress={() => onFilter('Guide')} />
    </Tile>
    <Tile title="Popular help">
      {popular.map(([title, id], at) => (
        <DriverRow
          key={id}
          label={title}
          last={at === popular.length - 1}
          onPress={() => guideEntries.filter((entry) => entry.id === id).forEach(onOpen)}
        />
      ))}
    </Tile>
    {hasRecent ? (
      <Tile title="Recently viewed">
        {recent.slice(0, 3).map((entry, at, { length }) => (
          <DriverRow
            key={entry.id}
            label={entry.title}
            last={at === length - 1}
            onPress={() => onOpen(entry)}
          />
        ))}
      </Tile>
    ) : null}
    <Tile title="Articles" text="Read helpful articles, updates and tips for Vuro drivers.">
      {ofKind('Article').map((entry) => (
        <DriverRow
          key={entry.id}
          label={entry.title}
          detail={`${entry.summary} · ${articleDate}\nArticle`}
          icon={entry.icon}
          onPress={() => onOpen(entry)}
        />
      ))}
      <DriverRow last label="View All Articles" onPress={() => onFilter('Article')} />
    </Tile>
  </>
);

type TileProps = { title: string; text?: string; children: ReactNode };
const Tile = ({ title, text, children }: TileProps) => (
  <DriverPanel>
    <Txt as="heading" header>
      {title}
    </Txt>
    {text ? <Txt muted>{text}</Txt> : null}
    {children}
  </DriverPanel>
);

const styles = StyleSheet.create({
  page: { gap: space.l },
  fill: { flex: 1, gap: space.xs },
  back: { alignItems: 'flex-start' },
  welcome: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    borderRadius: radius.l,
    backgroundColor: VURO_PALE,
  },
  entry: { gap: space.m },
});
