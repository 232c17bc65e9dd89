import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { DriverAction, DriverPanel, VURO_BLUE } from '../../ui/kits/driverKit';
import { Loading } from '../../ui/Loading';
import { useBack } from '../../ui/layers/useBack';
import { Pill } from '../../ui/Pill';
import type { Tab } from '../../ui/page/TabBar';
import { TextLink } from '../../ui/TextLink';
import { DashboardFrame } from './DashboardFrame';
import { statusText } from './dashboardFormats';

/** What every section of the dashboard is given. */
export type SectionProps = {
  api: Pick<ApiClient, 'request' | 'session'>;
  header?: ReactNode;
  onClose: () => void;
  /** Closes the pages, too. */
  onTab: (tab: Tab) => void;
  onHelp: (topic: string, jobId: string) => void;
};

type Props = Omit<ComponentProps<typeof DashboardFrame>, 'children' | 'footer'> & {
  /** Why the last thing that the driver did here failed. Stands above the page's button. */
  error?: string;
  /** What the page reads. Absent on a page that only shows what the driver chose on the one before. */
  section?: { data: unknown; loading: boolean };
  failure?: string;
  /** Stays while the content is read, such as the choice of days. */
  above?: ReactNode;
  onRefresh?: () => unknown;
  children: ReactNode;
};

/** A page of a section, or what stands in its place while there is nothing to show. */
export function SectionPage({
  error,
  section,
  failure = 'Couldn’t load this information. Try again.',
  above,
  onRefresh,
  children,
  ...frame
}: Props) {
  useBack(frame.onBack);
  const refresh = () => void onRefresh?.();
  const missing = section && !section.data;
  return (
    <DashboardFrame {...frame} footer={error ? <Notice mood="bad" text={error} /> : null}>
      {above}
      {!missing ? (
        children
      ) : section.loading ? (
        <Loading text="Loading your information…" />
      ) : (
        <DriverPanel>
          <Notice mood="bad" text={failure} />
          <DriverAction secondary title="Try again" onPress={refresh} />
        </DriverPanel>
      )}
      {onRefresh && !missing ? (
        <View style={styles.centred}>
          <TextLink
            title={section?.loading ? 'Refreshing…' : 'Refresh'}
            label="Refresh this page"
            onPress={refresh}
          />
        </View>
      ) : null}
    </DashboardFrame>
  );
}

type FeatureProps = { icon: IconName; figure: string; text: string; children?: ReactNode };
/** The figure that a page is about. */
export const Feature = ({ icon, figure, text, children }: FeatureProps) => (
  <DriverPanel blue>
    <View style={styles.feature}>
      <Icon name={icon} size={34} color={VURO_BLUE} />
      <View style={styles.grows}>
        <Txt as="display" grow={1.4}>
          {figure}
        </Txt>
        <Txt>{text}</Txt>
      </View>
    </View>
    {children}
  </DriverPanel>
);

export const Fact = ({ icon, figure, text }: Omit<FeatureProps, 'children'>) => (
  <View style={{ flexGrow: 1, flexBasis: 130 * Math.min(useWindowDimensions().fontScale, 2) }}>
    <DriverPanel blue>
      <Icon name={icon} color={VURO_BLUE} />
      <Txt as="heading">{figure}</Txt>
      <Txt as="small">{text}</Txt>
    </DriverPanel>
  </View>
);
/** Two side by side; one below the other where text is large. */
export const Facts = ({ children }: { children: ReactNode }) => <View style={styles.facts}>{children}</View>;

export const StatusPill = ({ status }: { status: string }) => (
  <Pill mood={/complet|confirm|credit/i.test(status) ? 'good' : 'info'} text={statusText(status)} />
);

const styles = StyleSheet.create({
  centred: { alignItems: 'center' },
  feature: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  grows: { flex: 1 },
  facts: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
});
