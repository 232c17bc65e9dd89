import type { ApiClient } from '../../core/apiClient';
import { type AccountSection, driverSectionTitle } from '../../core/records/accountSections';
import { Txt } from '../../ui/base/Txt';
import { Switch } from '../../ui/Check';
import { H } from '../../ui/kits/driverCards';
import { DriverPanel } from '../../ui/kits/driverKit';
import { Pill } from '../../ui/Pill';
import { type Marketing, marketingCategories, marketingSchema } from './preferenceRecords';
import { Coming, Feedback, FootNote, Intro, Screen } from './settingsKit';
import { type SavedChoices, useSavedChoices } from './useSavedChoices';

type Props = { api: ApiClient; onNavigate: (section: AccountSection) => void };

export function DriverPhase8Marketing({ api, onNavigate }: Props) {
  const choices = useSavedChoices(
    api,
    '/v1/driver/phase8/marketing',
    marketingSchema,
    driverSectionTitle('settings-marketing'),
  );
  return <MarketingView {...choices} onBack={() => onNavigate('settings')} />;
}

export function MarketingView({ onBack, ...record }: SavedChoices<Marketing> & { onBack: () => void }) {
  const { value, busy } = record;
  const save = (change: Partial<Pick<Marketing, 'email_subscribed' | 'categories'>>) => {
    if (!value) return;
    const { email_subscribed, categories } = value;
    record.save(
      { email_subscribed, categories, ...change },
      { title: 'Marketing Preferences Saved', text: 'Your marketing preferences have been updated.' },
    );
  };
  return (
    <Screen onBack={onBack}>
      <Intro
        icon="email"
        text="Choose how to receive special offers, promos, personalised suggestions and more."
      />
      <Coming {...record} />
      {value ? (
        <>
          <DriverPanel blue>
            <Switch
              label="Email Subscribed"
              spoken="Optional marketing email subscription"
              value={value.email_subscribed}
              disabled={busy}
              onChange={(email_subscribed) => save({ email_subscribed })}
            />
            <Pill
              mood={value.email_subscribed ? 'good' : 'info'}
              text={value.email_subscribed ? 'Subscribed' : 'Unsubscribed'}
            />
            <Txt>Choose whether you want to receive optional marketing emails from Vuro.</Txt>
            <Txt>
              {value.email_subscribed
                ? "You're subscribed to optional Vuro marketing emails. You can choose the individual email categories below."
                : "You're unsubscribed from optional marketing emails. No optional marketing emails will be sent until you subscribe again."}
            </Txt>
          </DriverPanel>
          {value.email_subscribed ? null : (
            <Txt muted>Your category choices are saved. Subscribe again to use your selected categories.</Txt>
          )}
          {marketingCategories.map(({ key, name, description }) => {
            const on = value.categories[key];
            return (
              <DriverPanel key={key}>
                <H text={name} />
                <Switch
                  label={description}
                  spoken={`${name} marketing email preference`}
                  detail={`${value.email_subscribed ? '' : 'Saved '}${on ? 'On' : 'Off'}`}
                  value={on}
                  disabled={busy || !value.email_subscribed}
                  onChange={(next) => save({ categories: { ...value.categories, [key]: next } })}
                />
              </DriverPanel>
            );
          })}
        </>
      ) : null}
      <Feedback {...record} />
      <FootNote text="These choices do not affect essential booking, payment or security messages." />
    </Screen>
  );
}
