import { useState } from 'react';
import { View } from 'react-native';
import { jobStatusLabel } from '../../core/records/trip';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { shared } from '../../ui/base/tokens';
import { dateZA } from '../../ui/formats/times';
import { DriverAction, DriverPanel, DriverRow } from '../../ui/kits/driverKit';
import { TextLink } from '../../ui/TextLink';
import { helpCategories, isSafety, suggestedHelp } from './helpCategories';
import { CategoryRows, Heading, HelpFrame, LongField, SafetyButton } from './helpKit';
import type { HelpViewProps } from './helpView';

const way = (job: { pickup_address?: string | null; dropoff_address?: string | null }) =>
  `${job.pickup_address || 'Pickup'} → ${job.dropoff_address || 'Destination'}`;

/** What it is about. */
export function HelpSelect(props: HelpViewProps) {
  const { state, change, frame, onSafety } = props;
  const { description, followUp, category } = state;
  const suggested = suggestedHelp(description);
  return (
    <HelpFrame
      {...frame}
      title="What Do You Need Help With?"
      text="Select an issue below or describe what's happening. You'll choose the category before anything is submitted."
      footer={
        <>
          {category && isSafety(category) ? (
            <>
              <Txt as="small" color={shared.danger}>
                Need Immediate Assistance? If in immediate danger, contact emergency services directly. Vuro
                SOS does not automatically dispatch them.
              </Txt>
              <SafetyButton onPress={onSafety} />
            </>
          ) : null}
          <DriverAction
            title="Continue to Support"
            disabled={!category || !(description.trim() || followUp.trim())}
            onPress={() => change({ error: '', page: 'contact' })}
          />
        </>
      }
    >
      <LongField
        label="Describe your problem"
        placeholder="Describe your problem in your own words..."
        maxLength={1300}
        value={description}
        onChangeText={(text) => change({ description: text })}
      />
      {description.trim() ? (
        <DriverPanel blue>
          <Txt as="value">Suggested Help Topics</Txt>
          <Txt as="small">
            These suggestions are based on matching words, not a connected AI service. You choose the correct
            topic.
          </Txt>
          <View role="radiogroup" aria-label="Suggested Help Topics">
            {suggested.map((each) => (
              <DriverRow
                key={each.name}
                label={each.name}
                chosen={each === category}
                onPress={() => change({ category: each })}
              />
            ))}
          </View>
          <DriverAction
            secondary
            title="None of These Match My Issue"
            onPress={() => change({ category: helpCategories.at(-1) })}
          />
        </DriverPanel>
      ) : null}
      <TripChoice {...props} />
      {category ? (
        <DriverPanel>
          <Txt as="value">{`${category.name} Details`}</Txt>
          <Txt>{category.question}</Txt>
          <LongField
            label="Issue follow-up details"
            placeholder="Add relevant details"
            maxLength={500}
            value={followUp}
            onChangeText={(text) => change({ followUp: text })}
          />
        </DriverPanel>
      ) : null}
      <Heading>All Issue Categories</Heading>
      <DriverPanel>
        <View role="radiogroup" aria-label="All Issue Categories">
          <CategoryRows chosen={(each) => each === category} onPress={(each) => change({ category: each })} />
        </View>
      </DriverPanel>
      <Txt muted center>
        No case has been created.
      </Txt>
    </HelpFrame>
  );
}

function TripChoice({ state: { tripId }, change, trips }: HelpViewProps) {
  const [choosing, setChoosing] = useState(false);
  const trip = trips.jobs.find(({ id }) => id === tripId);
  const choose = (id: string | null) => {
    change({ tripId: id });
    setChoosing(false);
  };
  return (
    <DriverPanel>
      <Txt as="value">{tripId ? 'Selected Trip' : 'Selected Trip (Optional)'}</Txt>
      {trip ? (
        <DriverRow last icon="car" label={way(trip)} detail={`${dateZA(trip.created_at)} · ${trip.id}`} />
      ) : (
        <Txt muted>{tripId ?? 'No trip selected. You may continue without a trip.'}</Txt>
      )}
      <DriverAction
        secondary
        title={tripId ? 'Change Trip' : 'Select a Recent Trip (Optional)'}
        onPress={() => setChoosing(!choosing)}
      />
      {choosing ? (
        <View role="radiogroup" aria-label="Related trip">
          <DriverRow label="No related trip" chosen={tripId === null} onPress={() => choose(null)} />
          {trips.jobs.map((job) => (
            <DriverRow
              key={job.id}
              label={way(job)}
              detail={`${dateZA(job.created_at)} · ${jobStatusLabel(job)}`}
              chosen={job.id === tripId}
              onPress={() => choose(job.id)}
            />
          ))}
        </View>
      ) : null}
    </DriverPanel>
  );
}

const fewest = 4;

/** What is to be filed, and the question whether it is. */
export function HelpContact({ state, change, frame, ...on }: HelpViewProps) {
  const { description, category, tripId, screenshot, confirming, busy } = state;
  const written = description.trim();
  const edit = () => change({ page: 'select' });
  return (
    <HelpFrame
      {...frame}
      title="Contact Support"
      footer={
        confirming ? (
          <>
            <DriverAction
              title="Submit Case"
              disabled={busy || written.length < fewest}
              final
              onPress={on.onSubmit}
            />
            <DriverAction secondary title="Go Back" onPress={() => change({ confirming: false })} />
          </>
        ) : (
          <DriverAction
            title="Create Support Case"
            onPress={() => (category ? change({ confirming: true }) : edit())}
          />
        )
      }
    >
      {confirming ? (
        <DriverPanel blue>
          <Heading>Submit Support Case?</Heading>
          <DriverRow label="Category" value={category?.name ?? 'Not selected'} />
          <DriverRow label="Related trip" value={tripId ?? 'No trip'} />
          <Txt>{written || 'No description provided'}</Txt>
          {screenshot ? (
            <Txt as="small">
              {category && isSafety(category)
                ? 'A safety case can’t carry your screenshot. Describe what it shows.'
                : 'One screenshot selected'}
            </Txt>
          ) : null}
          {written.length < fewest ? (
            <Txt as="small">Describe the issue in a few words before you submit it.</Txt>
          ) : null}
        </DriverPanel>
      ) : null}
      <Notice text="Human agent availability is not currently confirmed. You can create a support case and add messages after it is saved." />
      <DriverPanel blue>
        <DriverRow
          last
          label={`Issue: ${category?.name ?? 'Not selected'}`}
          detail={`Related trip: ${tripId ?? 'None selected'}`}
        />
        <DriverAction secondary title="Edit Issue Details" onPress={edit} />
      </DriverPanel>
      <DriverPanel>
        <Heading>Support Conversation</Heading>
        <Txt muted>
          No live agent or AI chat session has been confirmed. This message is your draft for the support
          case.
        </Txt>
        <LongField
          label="Support message"
          placeholder="Type your message..."
          maxLength={1000}
          value={description}
          onChangeText={(text) => change({ description: text })}
        />
        <DriverAction
          secondary
          icon="paperclip"
          title={screenshot ? 'Screenshot selected (change)' : 'Attach Screenshot (optional)'}
          onPress={on.onPickImage}
        />
        {screenshot ? (
          <TextLink title="Remove screenshot" onPress={() => change({ screenshot: null })} />
        ) : null}
        <Txt as="small" muted>
          Images only. Avoid passwords, full card numbers, CVVs, PINs and private banking information.
        </Txt>
      </DriverPanel>
      <DriverPanel>
        <Heading>Quick Actions</Heading>
        <DriverRow
          icon="car"
          label="View Trip Details"
          onPress={() => (tripId ? on.onOpenTrip(tripId) : edit())}
        />
        <DriverRow icon="wallet" label="View Earnings" onPress={on.onEarnings} />
        <DriverRow last icon="shield" label="Safety / SOS" onPress={on.onSafety} />
      </DriverPanel>
      <Txt as="small" muted center>
        Sending a draft chat message alone does not create a support case.
      </Txt>
    </HelpFrame>
  );
}
