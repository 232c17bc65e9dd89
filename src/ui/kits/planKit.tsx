import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Box } from '../base/Box';
import { type ButtonLook, type ButtonProps, KitButton, outlined } from '../base/KitButton';
import { ToneProvider, Txt } from '../base/Txt';
import { shared, space, tones } from '../base/tokens';
import { InSight } from '../page/InSight';
import { TextLink } from '../TextLink';
import { ErrorNotice } from './riderKit';

type SectionProps = { title: string; subtitle?: string; action?: ReactNode; children: ReactNode };
export const PlanSection = ({ title, subtitle, action, children }: SectionProps) => (
  <ToneProvider value={tones.plan}>
    <View style={styles.section}>
      <View>
        <View style={styles.head}>
          <Txt as="heading" header style={styles.title}>
            {title}
          </Txt>
          {action}
        </View>
        {subtitle ? (
          <Txt as="small" muted>
            {subtitle}
          </Txt>
        ) : null}
      </View>
      {children}
    </View>
  </ToneProvider>
);

export const PlanCard = ({ children }: { children: ReactNode }) => (
  <ToneProvider value={tones.plan}>
    <Box border={tones.plan.line}>{children}</Box>
  </ToneProvider>
);

const look: ButtonLook<'secondary'> = {
  radius: 14,
  plain: { height: 54, size: 16 },
  flags: { secondary: outlined(shared.edge) },
};
export const PlanButton = (
  props: Pick<
    ButtonProps<'secondary'>,
    'title' | 'label' | 'onPress' | 'disabled' | 'secondary' | 'busy' | 'final' | 'hint'
  >,
) => <KitButton look={look} {...props} />;

type LinkProps = Pick<
  ComponentProps<typeof TextLink>,
  'title' | 'label' | 'icon' | 'onPress' | 'disabled'
> & {
  /** Stands on a line of its own, where lines begin. */
  start?: boolean;
};
export const PlanLink = ({ start, ...link }: LinkProps) =>
  start ? (
    <View style={styles.start}>
      <TextLink as="small" {...link} />
    </View>
  ) : (
    <TextLink as="small" {...link} />
  );

type ProblemProps = {
  /** Why the last act failed. The page scrolls to it. */
  error: string;
  /** What is wrong in any case. */
  standing?: string;
};
export const PlanProblem = ({ error, standing }: ProblemProps) =>
  error ? (
    <InSight key={error}>
      <ErrorNotice message={error} />
    </InSight>
  ) : (
    <ErrorNotice message={standing} />
  );

const styles = StyleSheet.create({
  start: { alignItems: 'flex-start' },
  section: { gap: space.m },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space.m },
  title: { flexGrow: 1, flexShrink: 1, fontWeight: '600' },
});
