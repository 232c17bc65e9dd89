import { useState } from 'react';
import { View } from 'react-native';
import * as v from 'valibot';
import { listOf, number } from '../../core/answers';
import { Progress } from '../../ui/base/Progress';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { DriverAction, DriverEmpty, DriverPanel, DriverRow, DriverSegment } from '../../ui/kits/driverKit';
import { TextLink } from '../../ui/TextLink';
import { Feature, SectionPage, type SectionProps } from './SectionPage';
import { useSection } from './useSection';

const summarySchema = v.looseObject({
  total: number,
  categories: listOf(v.looseObject({ label: v.string(), count: number })),
});
export type ComplimentSummary = v.InferOutput<typeof summarySchema>;
export type ComplimentPeriod = 'all' | 'recent';

type Props = SectionProps & {
  period: ComplimentPeriod;
  onPeriod: (period: ComplimentPeriod) => void;
  onRating: () => void;
};

/** What riders liked best. */
export function Compliments({ api, period, onPeriod, onRating, onClose, onTab }: Props) {
  const path = `/v1/driver/experience/compliments?period=${period}`;
  const compliments = useSection(api, path, summarySchema);
  const [chosen, setChosen] = useState<string | null>(null);
  const back = () => setChosen(null);
  if (chosen !== null)
    return (
      <SectionPage title={chosen} onBack={back} onTab={onTab}>
        <ComplimentCategory
          count={compliments.data?.categories.find(({ label }) => label === chosen)?.count ?? 0}
          onBack={back}
        />
      </SectionPage>
    );
  return (
    <SectionPage
      title="Compliments"
      section={compliments}
      onRefresh={compliments.refresh}
      onBack={onClose}
      onTab={onTab}
    >
      <ComplimentList
        summary={compliments.data ?? { categories: [] }}
        period={period}
        onPeriod={onPeriod}
        onOpen={setChosen}
        onRating={onRating}
        onHome={onClose}
      />
    </SectionPage>
  );
}

const periods = [
  { id: 'all', title: 'All time' },
  { id: 'recent', title: 'Last 30 days' },
] as const;

type ListProps = Pick<Props, 'period' | 'onPeriod' | 'onRating'> & {
  summary: ComplimentSummary;
  onOpen: (label: string) => void;
  onHome: () => void;
};

export function ComplimentList({ summary, period, onPeriod, onOpen, onRating, onHome }: ListProps) {
  const { total, categories } = summary;
  const choice = <DriverSegment options={periods} value={period} onChange={onPeriod} />;
  const most = Math.max(1, ...categories.map(({ count }) => count ?? 0));
  if (!total || total <= 0)
    return (
      <>
        <Txt muted>Kind words from your passengers</Txt>
        {choice}
        <DriverEmpty
          icon="heart"
          title="Your first compliment is on its way"
          description="When passengers send compliments after a trip, they will appear here."
        />
        <DriverAction secondary title="Back to home" onPress={onHome} />
        <DriverPanel>
          <Txt center>Compliments do not change your driver rating.</Txt>
        </DriverPanel>
      </>
    );
  return (
    <>
      <Txt muted>Kind words from your passengers</Txt>
      <Feature icon="heart" figure={`${total}`} text="Compliments received">
        {choice}
      </Feature>
      <Txt as="heading" header>
        What passengers appreciate
      </Txt>
      <DriverPanel>
        {categories.map(({ label, count }, index) => (
          <View key={label} style={{ gap: space.xs }}>
            <Progress part={(count ?? 0) / most} label={`${label}: ${count ?? 0}`} />
            <DriverRow
              last={index === categories.length - 1}
              icon={label.toLowerCase().includes('driving') ? 'car' : 'heart'}
              label={label}
              value={`${count ?? 0}`}
              onPress={() => onOpen(label)}
            />
          </View>
        ))}
      </DriverPanel>
      <DriverPanel>
        <Txt>Compliments are separate from your driver rating.</Txt>
        <TextLink title="View driver rating" onPress={onRating} />
      </DriverPanel>
    </>
  );
}

export const ComplimentCategory = ({ count, onBack }: { count: number; onBack: () => void }) => (
  <>
    <Feature
      icon="star"
      figure={`${count} ${count === 1 ? 'compliment' : 'compliments'}`}
      text="Passengers appreciated this part of your service."
    />
    <Txt as="heading" header>
      Recent compliments
    </Txt>
    <DriverPanel>
      <Txt>
        No individual written comments are available to display. The current passenger feedback service
        provides only approved category tags.
      </Txt>
    </DriverPanel>
    <Txt as="small" muted>
      Passenger identities, trip identifiers and exact trip times are not shown.
    </Txt>
    <DriverAction secondary title="Back to compliments" onPress={onBack} />
  </>
);
