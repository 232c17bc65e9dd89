import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Box } from './base/Box';
import { Press } from './base/Press';
import { Txt, useTone } from './base/Txt';
import { radius, shared, space } from './base/tokens';
import { Icon } from './Icon';
import { TextLink } from './TextLink';

export type LegalDocument = {
  intro: string;
  sections: readonly (readonly [heading: string, body: string])[];
};

type Props = {
  document: LegalDocument;
  /** When it was written, in words. */
  prepared: string;
  /** Whether its sections can be looked up. */
  contents: boolean;
};

/** A text that ships with the app. */
export function LegalText({ document: { intro, sections }, prepared, contents }: Props) {
  const { accent, line } = useTone();
  return (
    <>
      <Box border={line}>
        <Icon name="document" size={32} color={accent} />
        <Txt muted>{prepared}</Txt>
      </Box>
      <Box border={line}>
        <Txt>{intro}</Txt>
      </Box>
      {contents ? <Contents sections={sections} /> : null}
      {sections.map(([heading, body]) => (
        <Box key={heading} border={line}>
          <Txt as="heading" header>
            {heading}
          </Txt>
          <Txt selectable>{body}</Txt>
        </Box>
      ))}
    </>
  );
}

function Contents({ sections }: Pick<LegalDocument, 'sections'>) {
  const { accent, line } = useTone();
  const [shown, setShown] = useState(true);
  const [open, setOpen] = useState<string | null>(null);
  const section = sections.find(([heading]) => heading === open);
  return (
    <Box border={line}>
      <Press
        label="Toggle table of contents"
        expanded={shown}
        onPress={() => setShown(!shown)}
        style={styles.toggle}
      >
        <Txt as="heading">Table of Contents</Txt>
        <Txt as="value" color={accent}>
          {shown ? 'Hide' : 'Show'}
        </Txt>
      </Press>
      {shown
        ? sections.map(([heading]) => {
            const on = heading === open;
            return (
              <Press
                key={heading}
                label={`Read section ${heading}`}
                selected={on}
                onPress={() => setOpen(heading)}
                style={[styles.entry, { borderColor: line }, on && { borderColor: accent, ...styles.chosen }]}
              >
                <Txt as={on ? 'value' : 'body'} color={on ? shared.deepAccent : undefined}>
                  {heading}
                </Txt>
              </Press>
            );
          })
        : null}
      {section ? (
        <Box fill={shared.info.fill}>
          <Txt as="heading" header>
            {section[0]}
          </Txt>
          <Txt selectable>{section[1]}</Txt>
          <TextLink title="Close section preview" onPress={() => setOpen(null)} />
        </Box>
      ) : null}
    </Box>
  );
}

const styles = StyleSheet.create({
  toggle: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: space.m,
  },
  entry: { paddingHorizontal: space.m, paddingVertical: space.s, borderWidth: 1, borderRadius: radius.m },
  chosen: { backgroundColor: shared.info.fill },
});
