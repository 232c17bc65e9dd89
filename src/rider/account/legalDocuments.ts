export type LegalDocument = {
  title: string;
  /** Version and date are shown as they stand here. */
  version: string;
  effectiveDate: string;
  sections: readonly { heading: string; paragraphs: readonly string[] }[];
};

/** What VURO has published for riders. Until a text stands here, its page says that it isn't available yet. */
export const legalDocuments = {
  accessibility: null,
  terms: null,
  privacy: null,
} as const satisfies Record<string, LegalDocument | null>;
export type LegalPage = keyof typeof legalDocuments;
