import { View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { Empty } from '../../ui/Empty';
import { FundingButton } from '../../ui/kits/FundingButton';
import { type LegalDocument, type LegalPage, legalDocuments } from './legalDocuments';
import { RiderSettingsFrame } from './settingsKit';
import { settingsTitles } from './settingsPages';

type Props = { page: LegalPage; onBack: () => void; backLabel?: string };

export const RiderLegal = (props: Props) => (
  <RiderLegalView {...props} document={legalDocuments[props.page]} />
);

export function RiderLegalView({ document, ...way }: Props & { document: LegalDocument | null }) {
  const { page, onBack, backLabel = 'Back to Settings' } = way;
  if (document)
    return (
      <RiderSettingsFrame {...way} readOnly title={document.title}>
        <LegalDocumentText document={document} />
      </RiderSettingsFrame>
    );
  return (
    <RiderSettingsFrame
      {...way}
      footer={
        <FundingButton secondary title={backLabel.replace(/^Back to /, 'Return to ')} onPress={onBack} />
      }
    >
      <Empty
        icon="document"
        title="Document not available yet"
        text={`VURO’s ${settingsTitles[page]} is not available in the app yet. Please check back later.`}
      />
    </RiderSettingsFrame>
  );
}

const LegalDocumentText = ({ document }: { document: LegalDocument }) => (
  <>
    <View style={{ gap: space.xs }}>
      <Txt as="caption" muted>
        PUBLISHED DOCUMENT
      </Txt>
      <Txt muted selectable>
        {`Version ${document.version}\nEffective ${document.effectiveDate}`}
      </Txt>
    </View>
    {document.sections.map(({ heading, paragraphs }) => (
      <View key={heading} style={{ gap: space.s }}>
        <Txt as="heading" header selectable>
          {heading}
        </Txt>
        {paragraphs.map((text) => (
          <Txt key={text} selectable>
            {text}
          </Txt>
        ))}
      </View>
    ))}
  </>
);
