/*
 * Draws a page on which a rider picks conversation and audio options and asks for luggage help,
 * inside a layer that the caller opens and closes. The page keeps no state: an edit goes out
 * through onChange as a complete new object and has to come back as value to be seen. Saving hands
 * a tidied copy to onSave and then closes. Going back closes without onSave, although earlier
 * edits have already gone out through onChange.
 */
import { StyleSheet, View } from 'react-native';
import { choiceLabel } from '../../../core/records/trip';
import { Field } from '../../../ui/base/Field';
import { Press } from '../../../ui/base/Press';
import { ToneProvider, Txt } from '../../../ui/base/Txt';
import { radius, shared, space, tones } from '../../../ui/base/tokens';
import { RadioMark, Switch } from '../../../ui/Check';
import { Icon, type IconName } from '../../../ui/Icon';
import { PlanButton, PlanCard, PlanSection } from '../../../ui/kits/planKit';
import { Layer } from '../../../ui/layers/Layer';
import { FootedPage } from '../../../ui/page/FootedPage';
import { TopBar } from '../../../ui/page/TopBar';
import type { RidePreferences } from '../plan';

type PageProps = {
  value: RidePreferences;
  /**
   * Locks the options, the switch, the text fields and the save button; going back still works.
   */
  disabled?: boolean;
  /**
   * Receives the text as typed, untrimmed, so that a space between two words survives while the
   * rider is still typing.
   */
  onChange: (preferences: RidePreferences) => void;
  onClose: () => void;
  onSave: (preferences: RidePreferences) => void;
};

export const RiderRidePreferences = ({ visible, ...page }: PageProps & { visible: boolean }) => (
  <Layer open={visible} label="Ride preferences" onClose={page.onClose}>
    <PreferencesPage {...page} />
  </Layer>
);

/**
 * T ties each option's code to the type of the preference it sets, so a code that the preference
 * does not know fails to compile.
 */
type Option<T> = { value: T; title: string; text: string; icon: IconName };

const conversations: Option<RidePreferences['conversation']>[] = [
  {
    value: 'NO_PREFERENCE',
    title: choiceLabel('NO_PREFERENCE'),
    text: 'Whatever makes you comfortable.',
    icon: 'user',
  },
  { value: 'QUIET', title: choiceLabel('QUIET'), text: 'A peaceful, quiet experience.', icon: 'mute' },
  {
    value: 'HAPPY_TO_CHAT',
    title: choiceLabel('HAPPY_TO_CHAT'),
    text: 'Great for conversation and good vibes.',
    icon: 'message',
  },
];
/**
 * MUSIC_REQUEST also brings up the genre field on the page. Titles must differ within a list,
 * because Options uses them as React keys.
 */
const sounds: Option<RidePreferences['audio']>[] = [
  { value: 'NO_MUSIC', title: 'No music', text: 'Prefer no music at all.', icon: 'mute' },
  { value: 'LOUD_MUSIC', title: 'Loud music', text: 'Turn it up!', icon: 'volume' },
  {
    value: 'MUSIC_REQUEST',
    title: 'Music request',
    text: 'Choose your favourite genre or artist.',
    icon: 'music',
  },
];

export function PreferencesPage({ value, disabled = false, onChange, onClose, onSave }: PageProps) {
  // Lays the patch over the value of the current render, so the other preferences survive an edit.
  // The caller must pass the new object back before the next edit, which would otherwise start
  // from the old one.
  const change = (next: Partial<RidePreferences>) => onChange({ ...value, ...next });
  // Text that no longer applies is dropped here and not when the option changes. A rider who goes
  // from a music request to loud music and back therefore still finds 'jazz' in the field, while
  // saving on loud music sends ''. Notes typed as ' two suitcases ' are saved as 'two suitcases',
  // or as '' once the help switch is off.
  const save = () => {
    onSave({
      ...value,
      musicRequest: value.audio === 'MUSIC_REQUEST' ? value.musicRequest.trim() : '',
      assistanceNotes: value.luggageAssistance ? value.assistanceNotes.trim() : '',
    });
    // Runs as soon as onSave returns and does not wait for a promise; if onSave throws, the page
    // stays open.
    onClose();
  };
  return (
    <ToneProvider value={tones.plan}>
      <FootedPage
        top={<TopBar title="Ride preferences" centred backLabel="Back to Choose a ride" onBack={onClose} />}
        footer={<PlanButton title="Save preferences" disabled={disabled} onPress={save} />}
      >
        <Options
          title="Conversation"
          options={conversations}
          value={value.conversation}
          disabled={disabled}
          onChange={(conversation) => change({ conversation })}
        />
        <Options
          title="Audio"
          options={sounds}
          value={value.audio}
          disabled={disabled}
          onChange={(audio) => change({ audio })}
        />
        {value.audio === 'MUSIC_REQUEST' ? (
          <Field
            label="Genre or artist (optional)"
            placeholder="e.g. jazz or amapiano"
            helper="Availability depends on the driver."
            maxLength={120}
            editable={!disabled}
            value={value.musicRequest}
            onChangeText={(musicRequest) => change({ musicRequest })}
          />
        ) : null}
        <PlanSection title="Luggage / assistance">
          <PlanCard>
            <View style={styles.help}>
              <Icon name="bag" color={tones.plan.accent} />
              <View style={styles.texts}>
                <Switch
                  label="Extra bags or loading help"
                  detail="Tell your driver what help you need. No extra price is added here."
                  value={value.luggageAssistance}
                  disabled={disabled}
                  onChange={(luggageAssistance) => change({ luggageAssistance })}
                />
              </View>
            </View>
            {value.luggageAssistance ? (
              <Field
                label="Tell us what help you need (optional)"
                placeholder="e.g. wheelchair, extra bags, stroller"
                multiline
                numberOfLines={3}
                maxLength={180}
                editable={!disabled}
                value={value.assistanceNotes}
                onChangeText={(assistanceNotes) => change({ assistanceNotes })}
                style={styles.notes}
              />
            ) : null}
          </PlanCard>
        </PlanSection>
      </FootedPage>
    </ToneProvider>
  );
}

type OptionsProps<T> = {
  title: string;
  options: readonly Option<T>[];
  value: T;
  /**
   * Required here, since the page has already filled in its default of false.
   */
  disabled: boolean;
  onChange: (value: T) => void;
};

/**
 * In a tsx file the extends clause also keeps the type parameter from being read as a JSX tag. A
 * value that matches none of the options, such as null, leaves all the radios unmarked.
 */
const Options = <T extends string | null>({ title, options, value, disabled, onChange }: OptionsProps<T>) => (
  <PlanSection title={title}>
    <View role="radiogroup" aria-label={title} style={styles.options}>
      {options.map((option) => {
        const on = option.value === value;
        return (
          <Press
            key={option.title}
            role="radio"
            label={`${option.title}. ${option.text}`}
            checked={on}
            disabled={disabled}
            onPress={() => onChange(option.value)}
            style={[styles.option, on && styles.chosen]}
          >
            <Icon name={option.icon} color={tones.plan.accent} />
            <View style={styles.texts}>
              <Txt as="value">{option.title}</Txt>
              <Txt as="small" muted>
                {option.text}
              </Txt>
            </View>
            <RadioMark on={on} />
          </Press>
        );
      })}
    </View>
  </PlanSection>
);

/**
 * The chosen style changes only colours and comes after option in the style array, so it wins over
 * the plain border and the row keeps its size when it is picked.
 */
const styles = StyleSheet.create({
  options: { gap: space.s },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: space.m,
    padding: space.m,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: tones.plan.line,
  },
  chosen: { borderColor: tones.plan.accent, backgroundColor: shared.info.fill },
  texts: { flex: 1 },
  help: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  notes: { minHeight: 84, paddingTop: 14, textAlignVertical: 'top' },
});
