import type { Open } from '#contracts/open-set.ts';

/** What a column of the file can become. A custom attribute is `attr:` with its key. */
export const IMPORT_TARGETS = [
  'skip',
  'email',
  'first_name',
  'last_name',
  'company',
  'phone',
  'locale',
  'timezone',
  'tags',
] as const;
export type ImportTarget = (typeof IMPORT_TARGETS)[number] | `attr:${string}`;

export const IMPORT_COUNTS = [
  'rows',
  'new',
  'updated',
  'duplicate',
  'invalid',
  'suppressed',
  'failed',
] as const;
export type ImportCount = (typeof IMPORT_COUNTS)[number];

/** What whoever imports a file should know of it, with examples by which it is found there. */
export interface ImportNote {
  /**
   * Rows that were not taken, `cells` that their target cannot hold, whom marketing mail reaches, and
   * how what is `unclear` was read: "3/4/2026" may be in March or April.
   */
  about: 'invalid' | 'duplicate' | 'suppressed' | 'cells' | 'reached' | 'unreached' | 'unclear';
  /** Where the cells stand. */
  column?: string | undefined;
  count: number;
  examples: string[];
}

/** What an answer in the file says of marketing mail, in the eyes of whoever imports it. */
export const ANSWER_MEANINGS = ['wants', 'declines', 'left', 'silent'] as const;
export type AnswerMeaning = (typeof ANSWER_MEANINGS)[number];

/** The different answers of a column, the commonest first. */
export interface ColumnAnswers {
  column: string;
  answers: {
    /** Days count as one answer, and so do the rarer texts. */
    kind: 'text' | 'day' | 'other' | 'empty';
    text?: string;
    count: number;
  }[];
}

export interface ImportJob {
  id: string;
  /** In the file's order; each name stands once. */
  columns: string[];
  suggestedMapping?: Record<string, ImportTarget>;
  /** @ours Where it is missing, nobody is asked who wants marketing mail. */
  columnAnswers?: ColumnAnswers[] | undefined;
  /** The first rows, by position or by the column's name. */
  preview: (string[] | Record<string, string>)[];
  totalRows?: number;
  status: Open<'uploaded' | 'running' | 'completed' | 'failed'>;
  totals?: Partial<Record<ImportCount, number>> | undefined;
  /** @ours */
  notes?: ImportNote[] | undefined;
  /** The code of what ended it early. */
  error?: string | undefined;
}
