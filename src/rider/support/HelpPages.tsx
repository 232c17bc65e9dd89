import { View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { PickupButton } from '../../ui/kits/pickupKit';

type ChannelProps = {
  available: boolean;
  ready: boolean;
  loading: boolean;
  onSubmit: () => void;
  onRefresh: () => void;
  onCases: () => void;
};
export const HelpChannel = ({ available, ready, loading, onSubmit, onRefresh, onCases }: ChannelProps) => (
  <>
    <Txt as="heading" header>
      Contact our support team
    </Txt>
    <Notice
      text={
        available
          ? 'Available channel: support case\nQueue: awaiting support review\nNo live agent is connected.'
          : 'Support case submission is currently unavailable. No live agent is connected.'
      }
    />
    <Txt>
      Send the details of your issue for the support team to review. A response time is not currently
      promised.
    </Txt>
    <PickupButton primary title="Submit a case" disabled={!ready} onPress={onSubmit} />
    <PickupButton title="Refresh availability" disabled={loading} onPress={onRefresh} />
    <PickupButton title="View your cases" onPress={onCases} />
  </>
);

/** Works without a connection. */
export const HelpSafety = ({ onSafety, onReport }: { onSafety?: () => void; onReport: () => void }) => (
  <>
    <Txt as="heading" header>
      Get urgent help
    </Txt>
    <Txt>
      If you are in immediate danger, use your phone’s emergency calling options now. Do not wait for a
      general support case or email response.
    </Txt>
    {onSafety ? (
      <PickupButton primary title="Open trip safety tools" icon="shield" onPress={onSafety} />
    ) : null}
    <Txt>
      For a non-emergency safety report, open a Safety concern case. Submitting a case does not alert
      emergency services.
    </Txt>
    <PickupButton title="Report a safety concern" onPress={onReport} />
  </>
);

const articles = [
  [
    'Manage a scheduled ride',
    'In Activity, open Upcoming and choose Manage. The server checks whether you can reschedule. Review any cancellation charge before confirming.',
  ],
  [
    'Rebook a past ride',
    'Choose Rebook in Past. Review the pickup, current price, availability and payment before you confirm a new request.',
  ],
  [
    'Payment and fare review',
    'A completed trip does not confirm cash handover. If a fare is under review, open its recorded details. They also show what a card was charged, and a refund.',
  ],
  [
    'Your support cases',
    'Opened and closed cases show recorded updates and conversations when case support is available. No live agent is connected.',
  ],
] as const;

export const HelpArticles = () => (
  <>
    <Txt as="heading" header>
      Help with your journey
    </Txt>
    {articles.map(([title, text]) => (
      <View key={title}>
        <Txt as="value">{title}</Txt>
        <Txt muted>{text}</Txt>
      </View>
    ))}
  </>
);
