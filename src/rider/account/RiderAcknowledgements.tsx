import { useRef, useState } from 'react';
import { type TextInputInstance, View } from 'react-native';
import { Field } from '../../ui/base/Field';
import { Row } from '../../ui/base/Row';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Empty } from '../../ui/Empty';
import { Icon } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { hideKeyboard } from '../../ui/keyboard';
import { MenuGroup, menuColours } from '../../ui/kits/riderMenuKit';
import { Layer } from '../../ui/layers/Layer';
import { TextLink } from '../../ui/TextLink';
import { type OpenSourcePackage, searchPackages } from './licences';
import { RiderSettingsFrame } from './settingsKit';

type Props = { onBack: () => void; backLabel?: string };

/** On whose work the app stands, and under which licences. */
export function RiderAcknowledgements({ onBack, backLabel }: Props) {
  const [typed, setTyped] = useState('');
  const [open, setOpen] = useState<OpenSourcePackage | null>(null);
  const field = useRef<TextInputInstance>(null);
  const found = searchPackages(typed.trim());
  const counted = !typed.trim() ? 'projects' : found.length === 1 ? 'result' : 'results';

  return (
    <RiderSettingsFrame page="acknowledgements" onBack={onBack} backLabel={backLabel}>
      <Txt as="heading" header>
        Built with open source
      </Txt>
      <Txt muted>
        Copyright and licence notices from the app’s direct open-source packages. Select a project to read its
        notices.
      </Txt>
      <Field
        ref={field}
        label="Search software"
        aria-label="Search software notices"
        placeholder="Search software"
        value={typed}
        onChangeText={setTyped}
        autoCorrect={false}
        autoCapitalize="none"
        enterKeyHint="search"
        before={<Icon name="search" color={menuColours.muted} />}
        after={
          typed ? (
            <IconButton
              icon="close"
              size={18}
              label="Clear software search"
              onPress={() => {
                setTyped('');
                field.current?.focus();
              }}
            />
          ) : null
        }
      />
      <Txt as="small" muted live>
        {`${found.length} ${counted}`}
      </Txt>
      {found.length > 0 ? (
        <MenuGroup>
          {found.map((each) => (
            <Row
              key={each.name}
              title={each.name}
              detail={`${each.version} · ${each.license}`}
              label={`Read ${each.name} licence`}
              last={each === found.at(-1)}
              end={<Icon name="chevron" size={17} color={menuColours.muted} />}
              onPress={() => {
                hideKeyboard();
                setOpen(each);
              }}
            />
          ))}
        </MenuGroup>
      ) : (
        <Empty
          icon="search"
          title="No software matches your search"
          text="Try a project name or clear your search."
        >
          <TextLink
            title="Clear search"
            label="Show all software notices"
            onPress={() => {
              hideKeyboard();
              setTyped('');
            }}
          />
        </Empty>
      )}
      <Layer open={open !== null} label="Software licence" onClose={() => setOpen(null)}>
        {open ? <Licence software={open} onBack={() => setOpen(null)} /> : null}
      </Layer>
    </RiderSettingsFrame>
  );
}

const Licence = ({ software, onBack }: { software: OpenSourcePackage; onBack: () => void }) => (
  <RiderSettingsFrame
    readOnly
    page="acknowledgements"
    title="Software licence"
    backLabel="Back to Acknowledgements"
    onBack={onBack}
  >
    <View style={{ gap: space.xs }}>
      <Txt as="caption" muted>
        OPEN-SOURCE SOFTWARE
      </Txt>
      <Txt as="heading" header selectable>
        {software.name}
      </Txt>
      <Txt muted selectable>
        {`Version ${software.version} · ${software.license}`}
      </Txt>
    </View>
    {software.notices.map(({ file, text }) => (
      <View key={file} style={{ gap: space.s }}>
        <Txt as="value" header>
          {file}
        </Txt>
        <Txt as="small" selectable>
          {text}
        </Txt>
      </View>
    ))}
  </RiderSettingsFrame>
);
