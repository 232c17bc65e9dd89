import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { FoldArrow } from '../../ui/FoldArrow';
import { H, Info, TitledCard } from '../../ui/kits/driverCards';
import { DriverAction, DriverPanel, VURO_BLUE } from '../../ui/kits/driverKit';
import { LinkRow } from '../../ui/kits/driverTripKit';
import type { DezoRuvovPreference } from './dezoRuvov';
import { faqs } from './safetyArticles';
import { pinState, type SafetyConfiguration } from './safetyConfiguration';
import { RouteArt, SectionStep, Status } from './safetyKit';

type Props = {
  configuration: SafetyConfiguration | null;
  setting: DezoRuvovPreference | null;
  onNavigate: (to: 'trusted' | 'emergency' | 'pins' | 'dezoruvov' | 'tips' | 'privacy') => void;
  onHelp: () => void;
};

export function SafetyAboutPage({ configuration, setting, onNavigate, onHelp }: Props) {
  const pins = configuration?.pins;
  const count = (number: number | undefined, what: string) =>
    number === undefined ? 'Contact count unavailable' : `${number} ${what} contacts`;
  return (
    <>
      <RouteArt />
      <H text="Your Safety Matters at Vuro" />
      <Txt>
        We're building tools to help drivers feel informed, supported and more confident throughout their
        journeys.
      </Txt>
      <TitledCard title="Trusted Contacts" icon="users">
        <Txt muted>{count(configuration?.trusted_contacts_count, 'trusted')}</Txt>
        <Txt>
          Add people you trust and manage the people you may want to keep informed through supported Vuro
          safety-sharing features.
        </Txt>
        <DriverAction title="Manage Trusted Contacts" secondary onPress={() => onNavigate('trusted')} />
      </TitledCard>
      <TitledCard title="Emergency Contacts" icon="phone">
        <Txt muted>{count(configuration?.emergency_contacts_count, 'emergency')}</Txt>
        <Txt>
          Manage the people whose contact details can be used by Vuro's configured safety-support process.
        </Txt>
        <DriverAction title="Manage Emergency Contacts" secondary onPress={() => onNavigate('emergency')} />
      </TitledCard>
      <Info text="Trusted Contacts and Emergency Contacts are separate features." />
      <TitledCard title="Safety PIN" icon="lock">
        <Txt>
          Use your normal PIN to resolve a safety check-in and a separate Duress PIN to discreetly request
          Vuro's configured safety-support flow.
        </Txt>
        <Txt>{`Normal PIN: ${pinState(pins?.normal)}`}</Txt>
        <Txt>{`Duress PIN: ${pinState(pins?.duress)}`}</Txt>
        <DriverAction title="Manage Safety PIN" secondary onPress={() => onNavigate('pins')} />
      </TitledCard>
      <TitledCard title="DezoRuvov" icon="shield">
        {setting ? <Status on={setting.enabled} /> : <Txt muted>Status unavailable</Txt>}
        <Txt>
          Receive a check-in message if Vuro detects a possible safety issue during an enabled, in-progress
          trip.
        </Txt>
        <DriverAction title="Learn More" secondary onPress={() => onNavigate('dezoruvov')} />
      </TitledCard>
      <TitledCard title="Safety Tips & Guidance" icon="bulb">
        <Txt>
          Explore practical information to help you prepare for trips, protect yourself and use Vuro safely.
        </Txt>
        <DriverAction title="Browse Safety Tips" secondary onPress={() => onNavigate('tips')} />
      </TitledCard>
      <H text="How It Works Together" />
      <SectionStep
        number={1}
        icon="users"
        title="Prepare"
        description="Configure Trusted Contacts, Emergency Contacts and Safety PINs before going online."
      />
      <SectionStep
        number={2}
        icon="car"
        title="Start a Trip"
        description="When enabled, DezoRuvov looks for certain signals during an in-progress trip."
      />
      <SectionStep
        number={3}
        icon="zap"
        title="Possible Safety Signal"
        description="An unusual trip pattern may prompt a safety check-in."
      />
      <SectionStep
        number={4}
        icon="lock"
        title="Respond"
        description="Your normal PIN confirms safety. Your separate Duress PIN discreetly requests the configured support flow."
      />
      <Info text="An ordinary incorrect PIN does not resolve a check-in." />
      <RouteArt />
      <TitledCard title="Understanding Vuro Safety Features" icon="info">
        <Txt>
          Vuro's safety features are designed to support drivers, but they cannot guarantee personal safety or
          prevent every incident.
        </Txt>
        <Txt>
          DezoRuvov signals are possible safety concerns, not confirmation of an emergency. Always prioritise
          your immediate safety and seek appropriate assistance when needed.
        </Txt>
        <Txt>
          Emergency contact notifications and additional safety responses depend on Vuro's configured support
          processes.
        </Txt>
      </TitledCard>
      <H text="Frequently Asked Questions" />
      <Txt muted>Tap a question to read the answer.</Txt>
      <DriverPanel>
        {faqs.map(({ id, ...faq }) => (
          <Question key={id} {...faq} />
        ))}
      </DriverPanel>
      <H text="More Information" />
      <DriverPanel>
        <LinkRow label="View Privacy Notice" icon="document" onPress={() => onNavigate('privacy')} />
        <LinkRow label="Contact Vuro Support" icon="headset" onPress={onHelp} />
        <LinkRow last label="Read Safety Tips" icon="bulb" onPress={() => onNavigate('tips')} />
      </DriverPanel>
    </>
  );
}

function Question({ question, answer }: { question: string; answer: string }) {
  const [open, setOpen] = useState(false);
  return (
    <View>
      <Press label={question} expanded={open} onPress={() => setOpen(!open)} style={styles.question}>
        <Txt as="value" style={styles.grow}>
          {question}
        </Txt>
        <FoldArrow open={open} size={17} color={VURO_BLUE} />
      </Press>
      {open ? <Txt muted>{answer}</Txt> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  question: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: space.m },
  grow: { flex: 1 },
});
