import { useEffect, useState } from 'react';
import { useBack } from '../../../ui/layers/useBack';
import { findGuides, guideEntries } from './findGuides';
import { GuidesView, type Shown } from './GuidesView';
import type { GuideEntry } from './guideEntry';
import { readGuideHistory, saveGuideHistory, withGuide } from './guideHistory';

type Props = { userId: string; onHelp: () => void };

export const DriverGuidesCentre = (props: Props) => <Guides key={props.userId} {...props} />;

const home: Shown = { entry: null, kind: null, category: null };

function Guides({ userId, onHelp }: Props) {
  const [query, setQuery] = useState('');
  const [shown, setShown] = useState(home);
  const [recent, setRecent] = useState<readonly string[]>([]);
  useEffect(() => {
    let here = true;
    void readGuideHistory(userId).then((saved) => {
      if (here) setRecent((opened) => opened.reduceRight((all, id) => withGuide(id, all), saved));
    });
    return () => {
      here = false;
    };
  }, [userId]);

  const open = (entry: GuideEntry) => {
    const next = withGuide(entry.id, recent);
    setShown({ ...shown, entry });
    setRecent(next);
    saveGuideHistory(userId, next);
  };
  const back = () =>
    setShown(shown.entry ? { ...shown, entry: null } : shown.category ? { ...shown, category: null } : home);
  useBack(() => {
    if (!shown.entry && !shown.kind) return false;
    back();
  });
  return (
    <GuidesView
      shown={shown}
      query={query}
      found={findGuides(query, shown)}
      recent={recent.flatMap((id) => guideEntries.find((entry) => entry.id === id) ?? [])}
      hasRecent={recent.length > 0}
      onQuery={setQuery}
      onOpen={open}
      onFilter={(kind, category) => setShown({ entry: null, kind, category: category ?? null })}
      onBack={back}
      onClear={() => {
        setQuery('');
        setShown(home);
      }}
      onHelp={onHelp}
    />
  );
}
