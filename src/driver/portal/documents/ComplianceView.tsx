import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { AccountSection } from '../../../core/records/accountSections';
import { Notice } from '../../../ui/base/Notice';
import { Press } from '../../../ui/base/Press';
import { Progress } from '../../../ui/base/Progress';
import { ToneProvider, Txt } from '../../../ui/base/Txt';
import { shared, space, tones } from '../../../ui/base/tokens';
import { FoldArrow } from '../../../ui/FoldArrow';
import { Icon } from '../../../ui/Icon';
import { DriverAction, DriverPanel } from '../../../ui/kits/driverKit';
import { Loading } from '../../../ui/Loading';
import { Pill } from '../../../ui/Pill';
import type { OnboardingChecklist, PortalAccount } from '../portalRecords';
import {
  checklistGroups,
  completeIn,
  complianceSummary,
  outstanding,
  requirementCount,
  requirementState,
} from './compliance';

type Props = {
  checklist: OnboardingChecklist | undefined;
  account: PortalAccount | undefined;
  failed: boolean;
  onRetry: () => void;
  onRefresh: () => void;
  onNavigate: (section: AccountSection) => void;
};

/** The requirements of a driver's account. Until they are there, nobody reads that they may not drive. */
export function ComplianceView({ checklist, failed, onRetry, onRefresh, ...props }: Props) {
  return (
    <ToneProvider value={tones.driver}>
      <View testID="vuro-driver-portal-compliance" style={styles.page}>
        {checklist ? <Summary checklist={checklist} account={props.account} /> : null}
        {failed ? (
          <Notice mood="warn" icon="alert" text="Could not load compliance. No status has been assumed.">
            <DriverAction title="Retry" secondary onPress={onRetry} />
          </Notice>
        ) : null}
        {checklist ? <Requirements checklist={checklist} {...props} /> : null}
        {checklist || failed ? null : <Loading text="Loading your checklist…" />}
        <DriverPanel>
          <Txt as="value">Possible account statuses</Txt>
          <Txt as="small" muted>
            Approved · Action Required · Under Review · Incomplete · Suspended. These statuses are set by
            Vuro, not by drivers.
          </Txt>
        </DriverPanel>
        <DriverAction title="Refresh compliance" secondary onPress={onRefresh} />
      </View>
    </ToneProvider>
  );
}

type Known = Pick<Props, 'account'> & { checklist: OnboardingChecklist };

/** First what is left to do, then all of them. */
function Requirements({ checklist, account, onNavigate }: Known & Pick<Props, 'onNavigate'>) {
  const [open, setOpen] = useState('');
  const due = outstanding(checklist, account);
  return (
    <>
      {due.length > 0 ? (
        <DriverPanel>
          <Txt as="heading" header>
            To do next
          </Txt>
          {due.slice(0, 3).map((item) => (
            <Requirement key={item.code} {...item} verb="Go to" onPress={() => onNavigate(item.opens)} />
          ))}
        </DriverPanel>
      ) : null}
      {checklistGroups.map(({ key, title, icon, items }) => (
        <DriverPanel key={key}>
          <Press
            label={`Toggle ${title}`}
            expanded={open === key}
            onPress={() => setOpen(open === key ? '' : key)}
            style={styles.row}
          >
            <Icon name={icon} color={tones.driver.accent} />
            <View style={styles.texts}>
              <Txt as="heading">{title}</Txt>
              <Txt as="small" muted>{`${completeIn(checklist, items)} of ${items.length} complete`}</Txt>
            </View>
            <FoldArrow open={open === key} color={tones.driver.muted} />
          </Press>
          {open === key
            ? items.map((item) => (
                <Requirement
                  key={item.code}
                  {...item}
                  {...requirementState(checklist, account, item.code)}
                  verb="Open"
                  onPress={() => onNavigate(item.opens)}
                />
              ))
            : null}
        </DriverPanel>
      ))}
    </>
  );
}

function Summary({ checklist, account }: Known) {
  const { status, tag, percent, complete, awaiting, approved } = complianceSummary(checklist, account);
  return (
    <DriverPanel blue>
      <View style={styles.spread}>
        <Pill {...tag} />
        <Txt as="value">{`${percent}% complete`}</Txt>
      </View>
      <Txt as="title" header>
        {status}
      </Txt>
      <Txt muted>See your verified requirements and what still needs attention.</Txt>
      <Progress part={percent / 100} label="Requirements complete" />
      <Txt as="small">
        {`${complete} of ${requirementCount} complete · ${requirementCount - complete} outstanding`}
      </Txt>
      <Txt as="small">
        {awaiting === undefined
          ? 'Loading document review information…'
          : `${awaiting} document${awaiting === 1 ? '' : 's'} awaiting review`}
      </Txt>
      <Txt>
        {approved
          ? 'Approved for duty according to your latest account status.'
          : 'Not yet approved to operate. Completing the checklist alone does not grant approval.'}
      </Txt>
      <Txt as="small" muted>
        Operating eligibility comes from Vuro’s live review and duty controls.
      </Txt>
    </DriverPanel>
  );
}

type RequirementProps = ReturnType<typeof requirementState> &
  Pick<(typeof checklistGroups)[number]['items'][number], 'name' | 'icon'> & {
    verb: string;
    onPress: () => void;
  };
const Requirement = ({ name, icon, tag, expiring, note, verb, onPress }: RequirementProps) => (
  <Press
    label={`${verb} ${name}`}
    value={[tag.text, note].filter(Boolean).join(', ')}
    onPress={onPress}
    style={[styles.row, styles.line]}
  >
    <Icon name={icon} color={tones.driver.accent} />
    <View style={styles.texts}>
      <View style={styles.spread}>
        <Txt as="value" style={styles.name}>
          {name}
        </Txt>
        <Pill {...tag} />
      </View>
      {note ? (
        <Txt as="small" color={expiring ? shared.warn.ink : undefined} muted={!expiring}>
          {note}
        </Txt>
      ) : null}
    </View>
    <Icon name="chevron" size={18} color={tones.driver.muted} />
  </Press>
);

const styles = StyleSheet.create({
  page: { gap: space.l },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    paddingVertical: space.s,
  },
  line: { borderTopWidth: 1, borderTopColor: tones.driver.line },
  texts: { flex: 1, gap: space.xs },
  spread: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.s,
  },
  name: { flexGrow: 1, flexShrink: 1, flexBasis: 130 },
});
