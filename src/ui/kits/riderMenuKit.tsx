import type { ComponentProps, ReactNode, Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { Path, Svg } from '../../platform/svg';
import { Notice } from '../base/Notice';
import { Press, type PressProps } from '../base/Press';
import { Row } from '../base/Row';
import { ToneProvider } from '../base/Txt';
import { radius, space, tones } from '../base/tokens';
import { Icon, type IconName } from '../Icon';
import { FootedPage } from '../page/FootedPage';
import type { ScrollHandle } from '../page/Scroll';
import { TopBar } from '../page/TopBar';

export const menuColours = {
  blue: tones.menu.accent,
  ink: tones.menu.ink,
  muted: tones.menu.muted,
  line: tones.menu.line,
  gold: '#FFB400',
};

export type HeaderProps = Pick<ComponentProps<typeof TopBar>, 'title' | 'onBack' | 'backLabel' | 'right'>;
/** The head of every page to which the rider's menu or wallet leads. */
export const RiderMenuHeader = ({ backLabel = 'Back to menu', ...bar }: HeaderProps) => (
  <ToneProvider value={tones.menu}>
    <TopBar {...bar} backLabel={backLabel} centred />
  </ToneProvider>
);

type PageProps = HeaderProps & {
  /** Stays with the header while the rest scrolls. */
  tabs?: ReactNode;
  footer?: ReactNode;
  scroll?: Ref<ScrollHandle>;
  /** There is nothing in it to press. */
  readOnly?: boolean;
  children: ReactNode;
};
/** A page that the rider's menu leads to. Its arrow does what the phone's back button does. */
export function MenuPage({ tabs, footer, scroll, readOnly, children, ...header }: PageProps) {
  return (
    <ToneProvider value={tones.menu}>
      <FootedPage
        scroll={scroll}
        readOnly={readOnly}
        top={
          <>
            <RiderMenuHeader {...header} />
            {tabs}
          </>
        }
        footer={footer}
      >
        {children}
      </FootedPage>
    </ToneProvider>
  );
}

type RowProps = {
  title: string;
  label?: string;
  detail?: string;
  icon: IconName;
  onPress: () => void;
  last?: boolean;
  chevron?: boolean;
  disabled?: boolean;
};
export const MenuRow = ({ icon, chevron = true, ...row }: RowProps) => (
  <ToneProvider value={tones.menu}>
    <Row
      {...row}
      lead={<Icon name={icon} size={25} color={menuColours.ink} />}
      end={chevron ? <Icon name="chevron" size={17} color={menuColours.muted} /> : null}
    />
  </ToneProvider>
);

export const MenuGroup = ({ children }: { children: ReactNode }) => (
  <View style={styles.group}>{children}</View>
);

/** A card that can be pressed: a picture, what it is about, and a mark at its end. */
export const MenuCard = ({ children, ...press }: PressProps) => (
  <Press {...press} style={styles.card}>
    {children}
  </Press>
);

export const MenuStar = ({ size = 20 }: { size?: number }) => (
  <View aria-hidden>
    <Svg width={size} height={size} viewBox="0 0 24 24">
      <Path
        d="M12 1.8l3.15 6.38 7.05 1.03-5.1 4.97 1.2 7.02L12 17.89 5.7 21.2l1.2-7.02-5.1-4.97 7.05-1.03z"
        fill={menuColours.gold}
      />
    </Svg>
  </View>
);

export const MenuNotice = ({ text }: { text: string }) => (
  <ToneProvider value={tones.menu}>
    <Notice icon="info" text={text} />
  </ToneProvider>
);

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    padding: space.l,
    borderWidth: 1,
    borderColor: menuColours.line,
    borderRadius: radius.l,
  },
  group: { paddingHorizontal: 14, borderRadius: 14, borderWidth: 1, borderColor: menuColours.line },
});
