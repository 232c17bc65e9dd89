import { type ReactNode, type Ref, use } from 'react';
import { StyleSheet, View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, space, tones } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { ButtonPair, PickupButton } from '../../ui/kits/pickupKit';
import { useWayBack } from '../../ui/layers/useBack';
import { FootedPage } from '../../ui/page/FootedPage';
import { InSight } from '../../ui/page/InSight';
import { HelpContext } from '../../ui/page/PageBoundary';
import type { ScrollHandle } from '../../ui/page/Scroll';
import { TopBar } from '../../ui/page/TopBar';
import { TextLink } from '../../ui/TextLink';

const { accent, ink, muted, line } = tones.journey;
export const journeyColours = { blue: accent, ink, muted, line, white: '#FFFEFC' } as const;

type PageProps = {
  title: string;
  onBack: () => void;
  backLabel?: string;
  /** A large title that scrolls with the page. */
  hero?: boolean;
  /** Stands at the other end of a hero page's head. */
  headerAction?: ReactNode;
  footer?: ReactNode;
  scroll?: Ref<ScrollHandle>;
  children: ReactNode;
};

export function JourneyPage({ title, backLabel = 'Back to trip', hero = false, ...page }: PageProps) {
  const { onBack, headerAction, footer, scroll, children } = page;
  const bar = { backLabel, onBack };
  const help = use(HelpContext);
  return (
    <FootedPage
      fill={journeyColours.white}
      top={
        hero ? (
          <HeroBar {...bar}>{headerAction}</HeroBar>
        ) : (
          <TopBar title={title} centred {...bar} right={help} />
        )
      }
      footer={footer}
      scroll={scroll}
    >
      {hero ? (
        <Txt as="display" header color={ink}>
          {title}
        </Txt>
      ) : null}
      {children}
    </FootedPage>
  );
}

type HeroBarProps = { backLabel: string; onBack: () => void; children: ReactNode };

function HeroBar({ backLabel, onBack, children }: HeroBarProps) {
  const back = useWayBack(onBack);
  return (
    <View style={styles.hero}>
      <TextLink title={backLabel} icon="back" color={accent} onPress={back} />
      {children}
    </View>
  );
}

type RowProps = {
  title: string;
  icon: IconName;
  onPress: () => void;
  disabled?: boolean;
  /** Leads to help. */
  danger?: boolean;
};

export const JourneyMenuRow = ({ title, icon, danger = false, ...press }: RowProps) => (
  <Press
    {...press}
    label={title}
    dim={[0.4, 0.6]}
    style={[styles.row, { borderColor: danger ? '#FF6D71' : line }]}
  >
    <Icon name={icon} size={24} color={danger ? red : ink} />
    <Txt color={danger ? red : ink} style={styles.rowTitle}>
      {title}
    </Txt>
    <Icon name="chevron" size={18} color={danger ? red : muted} />
  </Press>
);

const red = '#FF252F';

type ToolsProps = {
  /** Missing while no route request waits. */
  onReview?: () => void;
  onOpen: (page: 'destination' | 'stops' | 'share' | 'safety' | 'safe-stop') => void;
  /** The note about ending the ride early is open. */
  endingOpen: boolean;
  onEndingOpen: (open: boolean) => void;
  busy: boolean;
};

export const reviewRequest = 'Review route request';

/** What a rider can do on the way. */
export const JourneyTools = ({ onReview, onOpen, endingOpen, onEndingOpen, busy }: ToolsProps) => (
  <View style={styles.tools}>
    {onReview ? (
      <PickupButton primary title={reviewRequest} icon="pin" disabled={busy} onPress={onReview} />
    ) : null}
    <JourneyMenuRow
      title="Change destination"
      icon="pin"
      disabled={busy}
      onPress={() => onOpen('destination')}
    />
    <JourneyMenuRow title="Add stop" icon="plusCircle" disabled={busy} onPress={() => onOpen('stops')} />
    <JourneyMenuRow title="Share trip" icon="share" disabled={busy} onPress={() => onOpen('share')} />
    <JourneyMenuRow danger title="Emergency / SOS" icon="alert" onPress={() => onOpen('safety')} />
    <JourneyMenuRow
      title="End ride early"
      icon="logout"
      disabled={busy}
      onPress={() => onEndingOpen(!endingOpen)}
    />
    {endingOpen ? (
      <InSight>
        <Box pad={14} round={radius.m} fill="#F1F3F8">
          <View style={styles.prompt}>
            <Txt as="heading" header color={ink} style={styles.rowTitle}>
              End your ride early?
            </Txt>
            <IconButton
              label="Close early-ending reminder"
              icon="close"
              color={ink}
              disabled={busy}
              onPress={() => onEndingOpen(false)}
            />
          </View>
          <Txt color={ink}>
            Ask your driver to stop at a suitable, well-lit public location. The fare will be reviewed when
            the ride ends.
          </Txt>
          <ButtonPair>
            <PickupButton title="Keep riding" disabled={busy} onPress={() => onEndingOpen(false)} />
            <PickupButton
              primary
              title="Request safe stop"
              disabled={busy}
              onPress={() => onOpen('safe-stop')}
            />
          </ButtonPair>
        </Box>
      </InSight>
    ) : null}
  </View>
);

const styles = StyleSheet.create({
  hero: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.s,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
  },
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    borderWidth: 1,
    borderRadius: 14,
  },
  rowTitle: { flex: 1 },
  tools: { gap: space.m },
  prompt: { flexDirection: 'row', alignItems: 'center', gap: space.s },
});
