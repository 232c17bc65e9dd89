import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, Card, Copy, colors, Heading } from '../../ui/kits/riderKit';
import { InSight } from '../../ui/page/InSight';
import { ReasonForm } from './ReasonForm';
import type { TerminationView } from './useTermination';

export type EndingWords = {
  closed: string;
  start: string;
  heading: string;
  instruction: string;
  policy?: string;
  review: string;
  confirm: string;
};
export type EndingSteps = Omit<
  TerminationView,
  'job' | 'preview' | 'expired' | 'canConfirm' | 'onBackToReasons'
>;
type Props = EndingSteps & {
  say: EndingWords;
  canConfirm: boolean;
  /** The rider has seen what it costs, and that still holds. */
  fresh: boolean;
  /** What a screen reader calls the details of the reason. */
  spoken?: string;
  /** What ending the ride costs, once it was reviewed. */
  children?: ReactNode;
};

/** A rider's way to the end of a ride: a reason, what it costs, and yes. */
export function EndingFrame({ say, fresh, canConfirm, children, ...view }: Props) {
  const { early, open, blocked, ready } = view;
  return (
    <Card>
      <Heading>{open ? say.heading : say.closed}</Heading>
      {open ? (
        <>
          <Copy>{say.instruction}</Copy>
          <ReasonForm {...view} />
          {say.policy ? <Copy muted>{say.policy}</Copy> : null}
          <Button
            title={say.review}
            secondary={fresh}
            busy={view.reviewing}
            disabled={blocked || !ready}
            onPress={view.onReview}
          />
          {early ? (
            <Button
              title="Request fare review instead"
              secondary
              disabled={blocked || !ready}
              onPress={view.onReviewOnly}
            />
          ) : null}
          {children ? (
            <InSight>
              <View aria-live="polite" style={styles.preview}>
                {children}
                <Button
                  title={say.confirm}
                  danger
                  disabled={blocked || !canConfirm}
                  final
                  onPress={view.onConfirm}
                />
              </View>
            </InSight>
          ) : null}
          <Button title="Keep this ride" secondary disabled={blocked} onPress={view.onKeep} />
        </>
      ) : (
        <Button title={say.start} danger disabled={blocked} onPress={view.onOpen} />
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  preview: { gap: 12, paddingTop: 12, borderTopWidth: 1, borderTopColor: colors.line },
});
