import { useState } from 'react';
import { View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import type { IconName } from '../../ui/Icon';
import { ChecklistRow, InfoBox, PrimaryButton } from './kit';
import type { OnboardingState } from './onboardingState';
import { noteToAnswer } from './reviewNotes';
import { ScreenShell } from './ScreenShell';
import { combineStatus, type DocumentStep } from './steps';

type Row = {
  step: DocumentStep;
  icon: IconName;
  title: string;
  /** What to have at hand before the step is opened. */
  needs: string;
  items: readonly string[];
  optional?: boolean;
};

const sections: readonly { title: string; rows: readonly Row[] }[] = [
  {
    title: 'Driver Information',
    rows: [
      {
        step: 'IDENTITY',
        icon: 'idCard',
        title: 'Identity Document / Passport',
        needs: 'Every page of it, photographed or as a PDF',
        items: ['identity_document'],
      },
      {
        step: 'LICENCE',
        icon: 'idCard',
        title: 'Driver’s Licence Card',
        needs: 'With PrDP',
        items: ['driver_licence_prdp'],
      },
      {
        step: 'BACKGROUND',
        icon: 'shield',
        title: 'Background Check / Criminal Record',
        needs: 'Your report from HURU or PostNet',
        items: ['background_check'],
      },
    ],
  },
  {
    title: 'Vehicle Information',
    rows: [
      {
        step: 'VEHICLE',
        icon: 'car',
        title: 'Vehicle Specifications',
        needs: 'Its details, and a photo of each side',
        items: ['vehicle_specifications', 'vehicle_photos'],
      },
      {
        step: 'OPERATING',
        icon: 'document',
        title: 'Operating Licence or Receipt',
        needs: 'The licence, or proof that you applied for it',
        items: ['operating_licence_or_receipt'],
        optional: true,
      },
      {
        step: 'INSPECTION',
        icon: 'shield',
        title: 'Vehicle Safety / Roadworthy',
        needs: 'Your DEKRA report and the day it was issued',
        items: ['vehicle_safety_roadworthy'],
      },
      {
        step: 'INSURANCE',
        icon: 'shield',
        title: 'Commercial E-Hailing Insurance',
        needs: 'Your policy, or a letter from the insurer',
        items: ['commercial_ehailing_insurance'],
        optional: true,
      },
    ],
  },
];

type Props = { state: OnboardingState; onOpen: (step: DocumentStep) => void; onNext: () => void };

/** The documents of the application: what has been sent, what is missing, and what a reviewer sent back. */
export function ComplianceScreen({ state, onOpen, onNext }: Props) {
  const [error, setError] = useState('');
  const itemsOf = (row: Row) => row.items.map((item) => state.checklist?.[item]);
  const next = () =>
    state.computed?.compliance_complete
      ? onNext()
      : setError(
          'Complete the required saved submissions before continuing. Optional items can be added later.',
        );
  return (
    <ScreenShell
      title="Compliance Documents"
      subtitle="Tap each category to capture your paperwork."
      error={error}
      footer={<PrimaryButton title="Next: Payout & Invoicing" onPress={next} />}
    >
      {sections.map(({ title, rows }) => (
        <View key={title}>
          <Txt as="heading" header>
            {title}
          </Txt>
          {rows.map((row, at) => (
            <ChecklistRow
              key={row.step}
              icon={row.icon}
              title={row.title}
              subtitle={row.needs}
              optional={row.optional}
              status={combineStatus(...itemsOf(row).map((item) => item?.status))}
              note={itemsOf(row).map(noteToAnswer).find(Boolean)}
              last={at === rows.length - 1}
              onPress={() => onOpen(row.step)}
            />
          ))}
        </View>
      ))}
      <InfoBox>Uploaded does not mean approved. Every document is reviewed manually.</InfoBox>
      <InfoBox>
        Next you need a proof of address and your bank details. Then come five short safety cards and six
        questions about them.
      </InfoBox>
      <Txt as="small" muted center>
        Progress is saved as you go.
      </Txt>
    </ScreenShell>
  );
}
