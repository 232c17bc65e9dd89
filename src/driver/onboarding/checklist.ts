import type { IconName } from '../../ui/Icon';
import type { DocumentStep } from './steps';

export type ChecklistEntry = {
  step: DocumentStep;
  icon: IconName;
  title: string;
  /** What to have at hand before the step is opened. */
  needs: string;
  items: readonly string[];
  optional?: boolean;
};

/** The documents of an application, in the order in which they are asked for. */
export const checklistSections: readonly { title: string; rows: readonly ChecklistEntry[] }[] = [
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

/** Where an item of the application is seen to. */
export const stepOfItem = (id: string): DocumentStep | undefined =>
  checklistSections.flatMap(({ rows }) => rows).find(({ items }) => items.includes(id))?.step;

/** An item's id in words. */
export const itemName = (id: string) => id.replaceAll('_', ' ').replace('prdp', '(PrDP)');
