/*
 * Declares the calls to the design assistant. A page reads its status and capabilities, then sends
 * the current document with an intent and gets a `DesignProposal`. That proposal is either
 * applied, which returns the resulting document, or rejected, each by its id.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { LANGUAGES } from '#contracts/language.ts';
import type { AiDesignerCapabilities, AiDesignerStatus, DesignProposal } from './ai-designer.ts';
import { EmailDocument } from './email-document.ts';

/**
 * The whole document travels along with the `baseVersion` it belongs to. `intent` is trimmed
 * before it is measured, so blanks alone fail.
 */
const DesignRequest = z.object({
  /** The template whose design is being edited. */
  documentId: z.string(),
  document: EmailDocument,
  baseVersion: z.int(),
  requestId: z.string(),
  /** A section, a column or a block; empty for the whole mail. */
  selectedNodeIds: z.array(z.string()).max(1),
  intent: z.string().trim().min(2).max(4000),
  language: z.enum(['auto', 'en', 'ar']),
  mode: z.enum(['edit', 'create', 'variations']),
  subject: z.string(),
  preheader: z.string(),
});
export type DesignRequest = z.infer<typeof DesignRequest>;

/**
 * A missing `subject` or `preheader` has to be handled by the caller; only the document is
 * certain.
 */
interface AppliedDesign {
  document: EmailDocument;
  subject?: string | undefined;
  preheader?: string | undefined;
}

export const AI_DESIGNER_CALLS = {
  'GET mail/ai/status': gives<AiDesignerStatus>(),
  'GET mail/ai/capabilities': takes(
    z.object({ lang: z.enum(LANGUAGES).default('en').meta({ ours: true }) }),
  ).gives<AiDesignerCapabilities>(),
  'POST mail/ai/propose': takes(DesignRequest).gives<DesignProposal>(),
  'POST mail/ai/proposals/:id/apply': takes(
    z.object({ baseVersion: z.int(), document: EmailDocument }),
  ).gives<AppliedDesign>(),
  'POST mail/ai/proposals/:id/reject': gives<Unread>(),
};
export type AiDesignerCalls = typeof AI_DESIGNER_CALLS;
