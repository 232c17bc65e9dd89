import { View } from 'react-native';
import { jobStatusLabel } from '../../core/records/trip';
import { Field } from '../../ui/base/Field';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { dateZA } from '../../ui/formats/times';
import { Icon } from '../../ui/Icon';
import { DriverAction, DriverEmpty, DriverPanel, DriverRow, VURO_MUTED } from '../../ui/kits/driverKit';
import { type HelpCategory, searchHelp } from './helpCategories';
import { CategoryRows, Heading, HelpFrame, SafetyButton } from './helpKit';
import type { HelpViewProps } from './helpView';

const articles = [
  ['Understanding Your Trip Fare', 'Review fare components and fees'],
  ['How to Request a Fare Review', 'Report an issue with the trip fare'],
  ['What to Do When a Trip Is Cancelled', 'Review cancelled trip status'],
  ['Troubleshooting the Vuro Driver App', 'Common technical issues'],
  ['Understanding Membership & Commission', 'Explore membership and fees'],
  ['Managing Your Driver Documents', 'Keep documents up to date'],
] as const;

export function HelpDashboard({ state, change, frame, trips, cases, ...on }: HelpViewProps) {
  const { search } = state;
  const report = () => change({ page: 'select' });
  const contact = () => change({ page: 'contact' });
  const choose = (category: HelpCategory, more: { description?: string } = {}) =>
    change({ category, page: 'select', error: '', confirming: false, ...more });
  const found = searchHelp(search);
  return (
    <HelpFrame
      {...frame}
      onBack={undefined}
      title="How Can We Help You?"
      text="We're here to help. Find answers, report an issue or get assistance from the Vuro support team."
      footer={<SafetyButton onPress={on.onSafety} />}
    >
      <Field
        label="Search help or describe issue"
        placeholder="Search for help or describe your issue..."
        value={search}
        onChangeText={(text) => change({ search: text })}
        before={<Icon name="search" color={VURO_MUTED} />}
      />
      {search.trim() ? (
        <DriverPanel blue>
          {found.map((each) => (
            <DriverRow
              key={each.name}
              label={each.name}
              detail={each.description}
              onPress={() => choose(each, { description: search })}
            />
          ))}
          {found.length === 0 ? <Txt>No matching topic. Choose Other to continue.</Txt> : null}
          <DriverAction
            title="Describe this issue"
            onPress={() => change({ description: search, page: 'select' })}
          />
        </DriverPanel>
      ) : null}
      <DriverPanel>
        <DriverRow last icon="document" label="Report an Issue" detail="Tell us what's happening" />
        <DriverAction secondary={search.trim() !== ''} title="Get Help" onPress={report} />
      </DriverPanel>
      <DriverPanel>
        <DriverRow
          last
          icon="headset"
          label="Talk to Support"
          detail="Live agent availability is not confirmed"
        />
        <DriverAction secondary title="Contact Support" onPress={contact} />
      </DriverPanel>
      <DriverPanel>
        <DriverRow
          last
          icon="message"
          label="My Support Cases"
          detail={`Open ${cases.open.length} · Closed ${cases.closed.length}`}
        />
        <DriverAction secondary title="View My Cases" onPress={on.onCases} />
      </DriverPanel>

      <View>
        <Heading>Recent Trips</Heading>
        <Txt muted>Need help with a recent trip? Select a recorded trip to report an issue.</Txt>
      </View>
      {trips.jobs.slice(0, 3).map((job) => (
        <DriverPanel key={job.id}>
          <DriverRow
            last
            icon="car"
            label={`${job.pickup_address || 'Pickup unavailable'} → ${job.dropoff_address || 'Destination unavailable'}`}
            detail={`${dateZA(job.created_at)} · ${jobStatusLabel(job)}`}
          />
          <DriverAction
            secondary
            title="Get Help With This Trip"
            onPress={() => change({ tripId: job.id, page: 'select' })}
          />
        </DriverPanel>
      ))}
      {trips.jobs.length === 0 && !trips.loading && !trips.failed ? (
        <DriverEmpty
          icon="car"
          title="No Recent Trips"
          description="Trips linked to your driver account will appear here."
        />
      ) : null}
      {trips.failed ? (
        <Notice mood="bad" text="Could not load recent trips. Retry when your connection is available." />
      ) : null}
      <DriverAction secondary title="See All Trips" onPress={on.onTrips} />

      <Heading>What Do You Need Help With?</Heading>
      <DriverPanel>
        <CategoryRows onPress={choose} />
      </DriverPanel>

      <Heading>Help Articles</Heading>
      <DriverPanel>
        {articles.map(([label, detail], index) => (
          <DriverRow
            key={label}
            last={index === articles.length - 1}
            icon="document"
            label={label}
            detail={detail}
            onPress={on.onGuides}
          />
        ))}
      </DriverPanel>
      <DriverAction secondary title="Browse All Help Articles" onPress={on.onGuides} />
      <DriverPanel blue>
        <Txt>
          Still Need Help? Vuro support cases can be submitted even when no human agent is confirmed online.
        </Txt>
        <DriverAction secondary title="Contact Support" onPress={contact} />
      </DriverPanel>
    </HelpFrame>
  );
}
