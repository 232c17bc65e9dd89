import type { Answer, ApiClient } from '../../core/apiClient';
import type { PollingState } from '../../core/usePolling';
import { Txt } from '../../ui/base/Txt';
import { Info, TitledCard } from '../../ui/kits/driverCards';
import { TextLink } from '../../ui/TextLink';
import { DezoRuvovPage } from './DezoRuvovPage';
import { SafetyAboutPage } from './SafetyAboutPage';
import { SafetyTipsPage } from './SafetyTipsPage';
import type { SafetyConfiguration } from './safetyConfiguration';
import { useDezoRuvov } from './useDezoRuvov';

export type InformationPage = 'dezoruvov' | 'tips' | 'about' | 'privacy';

type Props = {
  api: ApiClient;
  page: InformationPage;
  /** The setting of DezoRuvov, as the hub reads it. */
  poll: PollingState<Answer>;
  configuration: SafetyConfiguration | null;
  onNavigate: (to: InformationPage | 'trusted' | 'emergency' | 'pins') => void;
  onHelp: () => void;
};

/** What drivers can read about their safety, and the switch of DezoRuvov. */
export function DriverSafetyPhase6({ api, page, poll, configuration, onNavigate, onHelp }: Props) {
  const dezoRuvov = useDezoRuvov(api, poll);
  switch (page) {
    case 'dezoruvov':
      return <DezoRuvovPage {...dezoRuvov} onNavigate={onNavigate} />;
    case 'tips':
      return <SafetyTipsPage onNavigate={onNavigate} />;
    case 'about':
      return <SafetyAboutPage setting={dezoRuvov.setting} {...{ configuration, onNavigate, onHelp }} />;
    case 'privacy':
      return <PrivacyPage onBack={() => onNavigate('about')} />;
  }
}

const PrivacyPage = ({ onBack }: { onBack: () => void }) => (
  <>
    <TitledCard title="DezoRuvov Privacy Information" icon="shield">
      <Txt>
        DezoRuvov is available when you enable it. It evaluates certain location and journey patterns during
        an in-progress trip to identify possible safety signals.
      </Txt>
      <Txt>
        Depending on the available trip data, possible signals include prolonged stops, unusually long
        journeys and meaningful route deviations. These signals are not proof of an emergency.
      </Txt>
      <Txt>
        Check-in responses are verified by the server. Your saved Safety PINs are not displayed here. Trusted
        Contacts and Emergency Contacts are managed separately.
      </Txt>
    </TitledCard>
    <Info text="This page explains how DezoRuvov works. It is not a published legal policy, and the approved formal privacy notice is not included here." />
    <TextLink icon="back" title="Back to Safety at Vuro" onPress={onBack} />
  </>
);
