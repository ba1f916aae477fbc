import { z } from 'zod';
import { EmailDocument } from './email-document.ts';

/** What is drawn: the document in the builder, the HTML in code mode. */
export const DesignInput = z.object({
  mode: z.enum(['builder', 'code']),
  document: EmailDocument.nullish(),
  html: z.string().max(1_000_000).nullish(),
  subject: z.string().max(500).nullish(),
  preheader: z.string().max(500).nullish(),
  direction: z.enum(['ltr', 'rtl']).nullish(),
});
export type DesignInput = z.infer<typeof DesignInput>;

export const PreviewOptions = z.object({
  /** Fills the tags with what is known of this contact. */
  contactId: z.string().max(100).nullish(),
  withoutImages: z.boolean().optional(),
  /** Leaves the tags as they stand, for a design that becomes code. */
  keepTokens: z.boolean().optional(),
});
export type PreviewOptions = z.infer<typeof PreviewOptions>;

export interface RemovedItem {
  /** A kind of unsafe content, as "script". */
  what: string;
  count: number;
}

export interface PreviewResult {
  html: string;
  /** Tags that nothing filled. */
  missing: string[];
  warnings: string[];
  removed: RemovedItem[];
}

export interface HtmlImportCheck {
  html: string;
  warnings: string[];
  removed: RemovedItem[];
  /** Whether the builder can turn it into sections and blocks. */
  convertible: boolean;
}
