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

/** What did not come along, with examples by which it is found in the file. */
export interface ImportGaps {
  rows: Partial<Record<ImportCount, string[]>>;
  /** Values that their column's target cannot hold. */
  cells: { column: string; count: number; examples: string[] }[];
  /** They were taken, but have not agreed to marketing mail, or have left it. */
  unreached: { count: number; examples: string[] };
}

/** A column that tells who wants mail, whatever else it is imported as. */
export interface ConsentColumn {
  column: string;
  /** Either who has agreed, so that only a yes brings mail, or who has left. */
  tells: 'agreed' | 'left';
  /** By its name or its words. Any other answers yes or no, perhaps to something else. */
  isLikely: boolean;
}

export interface ImportJob {
  id: string;
  /** In the file's order; each name stands once. */
  columns: string[];
  suggestedMapping?: Record<string, ImportTarget>;
  /** @ours */
  consentColumns?: ConsentColumn[];
  /** The first rows, by position or by the column's name. */
  preview: (string[] | Record<string, string>)[];
  totalRows?: number;
  status: Open<'uploaded' | 'running' | 'completed' | 'failed'>;
  totals?: Partial<Record<ImportCount, number>> | undefined;
  /** @ours */
  gaps?: ImportGaps | undefined;
  /** The code of what ended it early. */
  error?: string | undefined;
}
