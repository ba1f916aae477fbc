/*
 * Types for webhook events, bulk sending from a list, public signing links and the contracts of
 * one person. A bulk batch has a short form for lists and a full form with its columns and rows,
 * and each row points to its envelope by id. The event list is the only value that exists at run
 * time. Moments in time are plain strings, null where there may be none yet.
 */
import type { Language } from '#contracts/language.ts';
import type { Open } from '#contracts/open-set.ts';
import type { EnvelopeStatus } from './sign.ts';

/**
 * `as const` keeps the literal names, from which SignWebhookEvent is derived, so an event added
 * here joins the type as well.
 */
export const SIGN_WEBHOOK_EVENTS = [
  'sign.sent',
  'sign.delivered',
  'sign.viewed',
  'sign.signed',
  'sign.completed',
  'sign.declined',
  'sign.voided',
  'sign.expired',
] as const;

export type SignWebhookEvent = (typeof SIGN_WEBHOOK_EVENTS)[number];
export type BulkBatchStatus =
  'draft' | 'queued' | 'running' | 'completed' | 'completed_with_errors' | 'cancelled';

export interface BulkBatchSummary {
  id: string;
  name: string;
  templateName: string;
  roleLabel: string;
  status: BulkBatchStatus;
  createdAt: string;
  /**
   * Each key must be present, so a state without rows counts 0. The full batch counts differently:
   * it has `total` and `waiting` but no `completed`.
   */
  counts: Record<'valid' | 'invalid' | 'sent' | 'failed' | 'completed', number>;
}

export interface BulkColumn {
  /** The header as it was written. */
  column: string;
  target: 'name' | 'email' | 'locale' | 'title' | 'company' | 'field' | 'ignored';
  /** The label of the template's field, for the target "field". */
  field: string | null;
}

export interface BulkBatchRow {
  id: string;
  position: number;
  name: string;
  email: string;
  /**
   * Follows the row itself; the progress of its envelope is told apart in `envelopeStatus`.
   */
  status: 'pending' | 'invalid' | 'sending' | 'sent' | 'failed' | 'skipped';
  /**
   * The type does not tie the error texts to `status`, so readers have to handle null for both.
   */
  errorCode: string | null;
  errorMessage: string | null;
  envelopeId: string | null;
  envelopeStatus: EnvelopeStatus | null;
  /** @ours As the agreement will have them: "1.250" in a list may have meant either. */
  numbers?: { label: string; value: string }[];
}

export interface BulkBatch {
  batch: {
    id: string;
    name: string;
    status: BulkBatchStatus;
    version: number;
    templateName: string;
    roleLabel: string;
    allowEdits: boolean;
    counts: Record<'total' | 'valid' | 'invalid' | 'sent' | 'failed' | 'waiting', number>;
    fixedRecipients: { roleLabel: string; name: string }[];
    columns: BulkColumn[];
    /**
     * These tallies belong to one remind or void action, not to the sending that `counts`
     * describes.
     */
    lastAction: {
      action: 'remind' | 'void';
      at: string;
      done: number;
      skipped: number;
      failed: number;
    } | null;
  };
  rows: BulkBatchRow[];
}

export interface PublicSigningLink {
  id: string;
  version: number;
  name: string;
  intro: string;
  locale: Language;
  templateId: string;
  templateName: string;
  roleLabel: string;
  /** The company's own switch. */
  status: 'active' | 'paused';
  /** What a visitor meets now. */
  state: Open<'active' | 'paused' | 'expired' | 'full' | 'archived'>;
  maxSubmissions: number | null;
  expiresAt: string | null;
  submissions: number;
  completed: number;
  url: string;
  slug: string;
}

export interface PersonContract {
  envelopeId: string;
  title: string;
  reference: string;
  status: EnvelopeStatus;
  /** Only these are shown. */
  personStatus: Open<'completed' | 'active' | 'waiting' | 'declined'>;
  completedAt: string | null;
  sentAt: string | null;
  updatedAt: string;
  signedFileIds: string[];
}
