import type { z } from 'zod';
import { countListEntries } from '#rules/office/basic-schemas.ts';
import {
  documentFieldsSchema,
  type WorldDocument,
  wallFieldsSchema,
  wallListOf,
} from '#rules/office/world-document.ts';
import { findDocumentFaults, findWallFaults } from './document-rules.ts';

const MAX_ITEMISED_ENTRIES = 60_000;

/** What it returns shares nothing with its input. Values from outside go to `validateWorld`. */
export const worldDocumentSchema = documentFieldsSchema
  .extend({ walls: wallListOf(wallFieldsSchema.superRefine(report(findWallFaults))) })
  .superRefine(report(findDocumentFaults));

/** The library runs such a rule only on a record without type errors. */
function report<T>(findFaults: (value: T) => Iterable<string>) {
  return (value: T, context: z.RefinementCtx): void => {
    for (const message of findFaults(value)) context.addIssue({ code: 'custom', message });
  };
}

export interface WorldIssue {
  path: readonly PropertyKey[];
  message: string;
}

export type WorldValidation =
  { ok: true; document: WorldDocument } | { ok: false; issues: readonly WorldIssue[] };

/** The document in normal form (defaults filled in, unknown fields gone), or its issues in order. */
export function validateWorld(value: unknown): WorldValidation {
  // Listing the issues of millions of junk entries would take gigabytes; a yes or no stops early.
  if (countListEntries(value) > MAX_ITEMISED_ENTRIES && !worldDocumentSchema.validate(value)) {
    return {
      ok: false,
      issues: [{ path: [], message: 'Too many entries, and not all are valid' }],
    };
  }
  const result = worldDocumentSchema.safeParse(value);
  if (result.success) return { ok: true, document: result.data };
  return { ok: false, issues: result.error.issues.map(({ path, message }) => ({ path, message })) };
}
