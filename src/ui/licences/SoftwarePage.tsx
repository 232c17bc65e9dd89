import { type ReactNode, useRef, useState } from 'react';
import { type TextInputInstance, View } from 'react-native';
import { Box } from '../base/Box';
import { Field } from '../base/Field';
import { Row } from '../base/Row';
import { Txt, useTone } from '../base/Txt';
import { space } from '../base/tokens';
import { Empty } from '../Empty';
import { Icon } from '../Icon';
import { IconButton } from '../IconButton';
import { Layer } from '../layers/Layer';
import { FootedPage } from '../page/FootedPage';
import { hideKeyboard } from '../page/keyboard';
import { TopBar } from '../page/TopBar';
import { TextLink } from '../TextLink';
import { type OpenSourcePackage, searchPackages } from './licences';

type Props = { title: string; backLabel: string; onBack: () => void };

/** On whose work the app stands, and under which licences. */
export function SoftwarePage(page: Props) {
  const { line, muted } = useTone();
  const [typed, setTyped] = useState('');
  const [open, setOpen] = useState<OpenSourcePackage | null>(null);
  const field = useRef<TextInputInstance>(null);
  const found = searchPackages(typed.trim());
  const counted = !typed.trim() ? 'projects' : found.length === 1 ? 'result' : 'results';

  return (
    <Frame {...page}>
      <Txt as="heading" header>
        Built with open source
      </Txt>
      <Txt muted>
        Copyright and licence notices from the app’s open-source packages. Select a project to read its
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
        before={<Icon name="search" color={muted} />}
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
        <Box border={line} gap={0} pad={0} style={{ paddingHorizontal: 14 }}>
          {found.map((each) => (
            <Row
              key={each.name}
              title={each.name}
              detail={`${each.version} · ${each.license}`}
              label={`Read ${each.name} licence`}
              last={each === found.at(-1)}
              end={<Icon name="chevron" size={17} color={muted} />}
              onPress={() => {
                hideKeyboard();
                setOpen(each);
              }}
            />
          ))}
        </Box>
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
        {open ? (
          <Frame
            readOnly
            title="Software licence"
            backLabel={`Back to ${page.title}`}
            onBack={() => setOpen(null)}
          >
            <Licence {...open} />
          </Frame>
        ) : null}
      </Layer>
    </Frame>
  );
}

const Frame = ({ readOnly, children, ...bar }: Props & { readOnly?: boolean; children: ReactNode }) => (
  <FootedPage readOnly={readOnly} top={<TopBar {...bar} centred />}>
    {children}
  </FootedPage>
);

const Licence = ({ name, version, license, notices }: OpenSourcePackage) => (
  <>
    <View style={{ gap: space.xs }}>
      <Txt as="caption" muted>
        OPEN-SOURCE SOFTWARE
      </Txt>
      <Txt as="heading" header selectable>
        {name}
      </Txt>
      <Txt muted selectable>
        {`Version ${version} · ${license}`}
      </Txt>
    </View>
    {notices.map(({ file, text }) => (
      <View key={file} style={{ gap: space.s }}>
        <Txt as="value" header>
          {file}
        </Txt>
        <Txt as="small" selectable>
          {text}
        </Txt>
      </View>
    ))}
  </>
);
