import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { shared, space, tones } from '../../ui/base/tokens';
import { IconTile } from '../../ui/IconTile';
import { FundingButton } from '../../ui/kits/FundingButton';
import { MenuNotice, RiderMenuHeader } from '../../ui/kits/riderMenuKit';
import { Scroll } from '../../ui/page/Scroll';

const pages = {
  work: {
    title: 'Work profile',
    icon: 'work',
    heading: 'Your work profile',
    body: 'Use Business profiles to view your available profiles. Company details, expenses and reports are not available here yet.',
  },
  earn: {
    title: 'Earn with Vuro',
    icon: 'chartBars',
    heading: 'Apply to earn with Vuro',
    body: 'Driver and Courier applications are not available from this screen yet. Applications require documents, checks and approval. Earnings are not guaranteed.',
  },
} as const;

type Props = { page: keyof typeof pages; onBack: () => void; onBusiness: () => void; backLabel?: string };

export function RiderMenuEntry({ page, onBack, onBusiness, backLabel = 'Back to menu' }: Props) {
  const { top, bottom } = useSafeAreaInsets();
  const { title, icon, heading, body } = pages[page];
  return (
    <ToneProvider value={tones.menu}>
      <View style={[styles.page, { paddingTop: top, paddingBottom: bottom }]}>
        <RiderMenuHeader title={title} onBack={onBack} backLabel={backLabel} />
        <Scroll tabIndex={0} testID={`menu-entry-${page}`} contentContainerStyle={styles.column}>
          <IconTile icon={icon} size={74} iconSize={36} fill="#EDF5FF" />
          <Txt as="title" header center>
            {heading}
          </Txt>
          <Txt muted center>
            {body}
          </Txt>
          <MenuNotice text="This section is not connected yet." />
        </Scroll>
        <View style={styles.foot}>
          {page === 'work' ? <FundingButton title="View business profiles" onPress={onBusiness} /> : null}
          <FundingButton title={backLabel} secondary onPress={onBack} />
        </View>
      </View>
    </ToneProvider>
  );
}

const styles = StyleSheet.create({
  page: { ...StyleSheet.absoluteFill, backgroundColor: shared.white },
  column: { alignItems: 'center', gap: space.m, padding: space.l, paddingTop: space.xxl },
  foot: { gap: space.s, padding: space.l },
});
