import { useState } from 'react';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { dateZA, timeZA } from '../../ui/formats/times';
import {
  DriverAction,
  DriverEmpty,
  DriverPanel,
  DriverRow,
  DriverSegment,
  VURO_BLUE,
  VURO_MUTED,
} from '../../ui/kits/driverKit';
import { InSight } from '../../ui/page/InSight';
import { caseStatusText, type HelpCase, isClosed, shortNumber } from './helpCases';
import { caseTopicName } from './helpCategories';
import { Heading, HelpFrame, LongField } from './helpKit';
import type { HelpViewProps } from './helpView';

export function HelpCaseList({ change, frame, cases, ...on }: HelpViewProps) {
  const [filter, setFilter] = useState<'open' | 'closed'>('open');
  const { open, closed, loading, error } = cases;
  const shown = cases[filter];
  return (
    <HelpFrame
      {...frame}
      busy={frame.busy || loading}
      title="My Support Cases"
      text="Track reported issues, support responses and the current status of your cases."
      footer={
        <>
          <DriverAction title="Get Support" onPress={() => change({ page: 'select' })} />
          <DriverAction secondary title="Refresh My Cases" onPress={on.onRefreshCases} />
        </>
      }
    >
      <DriverPanel blue>
        <Txt as="value">{`Open: ${open.length} · Closed: ${closed.length}`}</Txt>
        <Txt as="small">Awaiting response is included in Open when supplied by the server.</Txt>
      </DriverPanel>
      <DriverSegment
        value={filter}
        onChange={setFilter}
        options={[
          { id: 'open', title: `Open Cases (${open.length})` },
          { id: 'closed', title: `Closed Cases (${closed.length})` },
        ]}
      />
      <Notice mood="bad" text={error} />
      {shown.map((each) => (
        <CasePanel key={each.id} about={each} onOpen={() => on.onOpenCase(each.id, each.kind)} />
      ))}
      {shown.length === 0 && !loading && !error ? (
        filter === 'open' ? (
          <DriverEmpty
            icon="message"
            title="No Open Cases"
            description="You have no active support cases at the moment."
          />
        ) : (
          <DriverEmpty
            icon="message"
            title="No Closed Cases Yet"
            description="Closed or resolved cases will appear here."
          />
        )
      ) : null}
    </HelpFrame>
  );
}

const CasePanel = ({ about, onOpen }: { about: HelpCase; onOpen: () => void }) => (
  <DriverPanel>
    <DriverRow
      last
      icon="document"
      label={`Case ${shortNumber(about.id)}`}
      detail={`${caseTopicName(about.topic)} · ${dateZA(about.created_at)}`}
    />
    <Txt as="value" color={isClosed(about.status) ? VURO_MUTED : VURO_BLUE}>
      {caseStatusText(about.status)}
    </Txt>
    {about.job_id ? <Txt as="small">{`Related trip: ${about.job_id}`}</Txt> : null}
    {about.updated_at ? (
      <Txt as="small" muted>{`Updated: ${dateZA(about.updated_at)} ${timeZA(about.updated_at)}`}</Txt>
    ) : null}
    <DriverAction
      secondary
      title={about.status === 'AWAITING_DRIVER_RESPONSE' ? 'Reply to Support' : 'View Case'}
      onPress={onOpen}
    />
  </DriverPanel>
);

export function HelpCreated({ state: { created }, frame, ...on }: HelpViewProps) {
  return (
    <HelpFrame
      {...frame}
      title="Support Case Created"
      text="Your issue was submitted to Vuro support. An agent response has not been confirmed."
      footer={
        <>
          <DriverAction title="View My Cases" onPress={on.onCases} />
          {created ? (
            <DriverAction
              secondary
              title="View Case"
              onPress={() => on.onOpenCase(created.id, created.kind)}
            />
          ) : null}
        </>
      }
    >
      <DriverPanel blue>
        <DriverRow label="Reference" value={created?.reference ?? 'Unavailable'} />
        <DriverRow label="Status" value={caseStatusText(created?.status ?? 'OPEN')} />
        <DriverRow last label="Date submitted" value={dateZA(created?.created_at)} />
      </DriverPanel>
    </HelpFrame>
  );
}

const authors: Readonly<Record<string, string>> = { DRIVER: 'You', SAFETY_AGENT: 'Vuro Support' };

export function HelpDetails({ state, change, frame, ...on }: HelpViewProps) {
  const { open, replies, busy } = state;
  if (!open) return null;
  const { case: about, messages, kind } = open;
  const { id, status } = about;
  const reply = replies[id] ?? '';
  const number = shortNumber(id);
  return (
    <HelpFrame
      {...frame}
      title={`Case ${number}`}
      footer={
        isClosed(status) ? (
          <DriverAction
            title="Create New Case"
            onPress={() => change({ description: `Follow-up for case ${number}: `, page: 'select' })}
          />
        ) : (
          <DriverAction title="Reply to Support" disabled={busy || !reply.trim()} onPress={on.onReply} />
        )
      }
    >
      <DriverPanel blue>
        <DriverRow label={caseTopicName(about.topic)} detail={caseStatusText(status)} />
        <DriverRow last={!about.job_id} label="Submitted" value={dateZA(about.created_at)} />
        {about.job_id ? <DriverRow last label="Related trip" value={about.job_id} /> : null}
      </DriverPanel>
      <Heading>Case Timeline</Heading>
      <DriverPanel>
        <DriverRow label="Case Submitted" value={dateZA(about.created_at)} />
        {about.updated_at ? <DriverRow label="Last Updated" value={dateZA(about.updated_at)} /> : null}
        <DriverRow last label="Current status" value={caseStatusText(status)} />
        <Txt as="small" muted>
          Only server-recorded case events are shown. A closed case is not necessarily resolved.
        </Txt>
      </DriverPanel>
      {about.description ? (
        <DriverPanel>
          <Txt as="value">Original Issue</Txt>
          <Txt selectable>{about.description}</Txt>
        </DriverPanel>
      ) : null}
      <Heading>Conversation</Heading>
      {messages.map((message) => (
        <DriverPanel key={message.id} blue={message.author_role === 'DRIVER'}>
          <Txt as="caption">
            {`${authors[message.author_role ?? ''] ?? 'System'} · ${dateZA(message.created_at)}`}
          </Txt>
          <Txt selectable>{message.body}</Txt>
        </DriverPanel>
      ))}
      {isClosed(status) ? (
        <Txt>This case is closed. Contact support to create a new linked request if you still need help.</Txt>
      ) : (
        // Whoever opens a case wants to read what support wrote last, and to answer it.
        <InSight>
          <LongField
            label="Reply to support case"
            placeholder="Reply to support..."
            maxLength={2000}
            value={reply}
            onChangeText={(text) => change({ replies: { ...replies, [id]: text } })}
          />
        </InSight>
      )}
      <DriverAction secondary title="Refresh Conversation" onPress={() => on.onOpenCase(id, kind)} />
    </HelpFrame>
  );
}
