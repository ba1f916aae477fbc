import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { IMPORT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import {
  ANSWER_MEANINGS,
  IMPORT_TARGETS,
  type ImportJob,
  type ImportTarget,
} from './contact-imports.ts';

const Upload = z.object({
  base64: z.string(),
  fileName: z.string().trim().min(1).max(IMPORT_LENGTHS.fileName),
});

const Target = z.union([
  z.enum(IMPORT_TARGETS),
  z.custom<ImportTarget>((target) => typeof target === 'string' && /^attr:\w+$/.test(target)),
]);

/** Who in the file wants marketing mail: the member says it, nobody guesses. */
const WantsMail = z.object({
  /** Without one, the only meaning is that of each row. */
  column: z.string().optional(),
  /** In the order of the column's answers. */
  meanings: z.array(z.enum(ANSWER_MEANINGS)).min(1),
});
export type WantsMail = z.output<typeof WantsMail>;

const Commit = z.object({
  mapping: z.record(z.string(), Target),
  listId: z.string().nullable(),
  updateExisting: z.enum(['update', 'skip']),
  source: z.literal('import'),
  consentSource: z.string().trim().max(IMPORT_LENGTHS.consentSource).optional(),
  wantsMail: WantsMail.optional().meta({ ours: true }),
});

export type ImportOptions = z.output<typeof Commit>;

/** The file travels as CSV, whatever it was. */
export const CONTACT_IMPORT_CALLS = {
  'POST mail/imports': takes(Upload).gives<ImportJob>(),
  'POST mail/imports/:id/commit': takes(Commit).gives<Unread>(),
  'GET mail/imports/:id': gives<ImportJob>(),
};

export type ContactImportCalls = typeof CONTACT_IMPORT_CALLS;
