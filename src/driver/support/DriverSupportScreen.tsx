import { useEffect, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useOutcome } from '../../core/outcomes';
import { Layer } from '../../ui/layers/Layer';
import { DriverSupportView, failures, titleOf } from './DriverSupportView';
import { createDriverCases, type DriverCases } from './driverCases';
import { useOpenCases } from './useOpenCases';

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
  const say = useOutcome(titleOf(topic), { open: visible });
  const [cases] = useState(() =>
    createDriverCases(api, { topic, jobId }, () => say(failures.send, { failed: true })),
  );
  useEffect(() => {
    if (visible) cases.enter();
  }, [cases, visible]);
  return (
    <Layer open={visible} label={titleOf(topic)} onClose={onClose}>
      <OpenCases cases={cases} topic={topic} onClose={onClose} />
    </Layer>
  );
}

type OpenProps = { cases: DriverCases; topic: string; onClose: () => void };
function OpenCases({ cases, topic, onClose }: OpenProps) {
  const state = useOpenCases(cases);
  return (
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
  );
}
