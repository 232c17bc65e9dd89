import { useEffect, useState, useSyncExternalStore } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { Layer } from '../../ui/layers/Layer';
import { DriverSupportView, titleOf } from './DriverSupportView';
import { createDriverCases } from './driverCases';

type Props = {
  api: ApiClient;
  visible: boolean;
  /** "DRIVER_RATINGS", "DRIVER_TRIP", "DRIVER_EARNINGS" or "SAFETY_CONCERN". */
  initialTopic: string;
  jobId?: string;
  onClose: () => void;
};

/** A driver writes to the support team about one thing, and reads the answers where the question stands. */
export const DriverSupportScreen = (props: Props) => (
  <Cases key={JSON.stringify([props.initialTopic, props.jobId])} {...props} />
);

function Cases({ api, visible, initialTopic: topic, jobId, onClose }: Props) {
  const [cases] = useState(() => createDriverCases(api, { topic, jobId }));
  const state = useSyncExternalStore(cases.subscribe, cases.get);
  useEffect(() => {
    if (!visible) return undefined;
    cases.enter();
    return cases.leave;
  }, [cases, visible]);
  return (
    <Layer open={visible} label={titleOf(topic)} onClose={onClose}>
      <DriverSupportView
        {...state}
        topic={topic}
        onBack={onClose}
        onOpen={(id) => void cases.show(id)}
        onNew={cases.startNew}
        onDraft={cases.write}
        onSend={() => void cases.send()}
        onRefresh={() => void (state.open ? cases.show(state.open.case.id) : cases.list())}
      />
    </Layer>
  );
}
