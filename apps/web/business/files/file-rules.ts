/*
 * Holds the rules on files that need no React: sorting a file into a kind, filtering and ordering
 * lists, judging an upload and wording a file's age. The functions keep no state and leave their
 * inputs unchanged, so components can call them during a render.
 */
import { DAY_MS, MINUTE_MS, SECOND_MS } from '#contracts/durations.ts';
import type { CompanyFile } from '#contracts/files/files.ts';
import type { Language } from '#contracts/language.ts';
import { fitsSizeLimit, MAX_FILE_BYTES } from '#contracts/uploads.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { formatDistance } from '#rules/texts/relative-time.ts';

/**
 * Inclusive: 20 files pass and 21 are too many.
 */
export const MAX_FILES_PER_UPLOAD = 20;

/** In the order of the filter. */
export const FILE_KINDS = ['pdf', 'doc', 'sheet', 'image', 'media', 'archive', 'other'] as const;
export type FileKind = (typeof FILE_KINDS)[number];

/** The first that fits counts: a spreadsheet's type says "document" too. */
const KIND_SIGNS: readonly { kind: FileKind; type: RegExp; extensions?: string[] }[] = [
  { kind: 'pdf', type: /^application\/pdf$/, extensions: ['pdf'] },
  { kind: 'image', type: /^image\// },
  { kind: 'media', type: /^(audio|video)\// },
  { kind: 'sheet', type: /spreadsheet|excel|csv/, extensions: ['xlsx', 'xls', 'csv', 'ods'] },
  { kind: 'archive', type: /zip|compressed|tar|rar|7z/, extensions: ['zip', 'rar', '7z', 'gz'] },
  {
    kind: 'doc',
    type: /word|document|presentation|powerpoint|rtf|^text\//,
    extensions: ['doc', 'docx', 'ppt', 'pptx', 'txt', 'md', 'odt'],
  },
];

export function fileKind(file: Pick<CompanyFile, 'name' | 'mime_type'>): FileKind {
  // The patterns are in lower case, so the type is lowered before the test. A missing type becomes
  // an empty text, which fits no pattern and leaves the choice to the extension.
  const mimeType = (file.mime_type ?? '').toLowerCase();
  // Without a dot, `lastIndexOf` gives -1 and the slice starts at 0, so a file named "zip" has the
  // extension "zip". Of "notes.pdf.bak" only "bak" counts.
  const extension = file.name.slice(file.name.lastIndexOf('.') + 1).toLowerCase();
  // Type and extension are tried together, entry by entry, so an early extension beats a later
  // type: "a.pdf" sent as text/plain is a pdf. "call.txt" sent as audio/ogg is media, because that
  // entry stands before the one for documents.
  const signs = KIND_SIGNS.find(
    ({ type, extensions }) => type.test(mimeType) || extensions?.includes(extension),
  );
  return signs?.kind ?? 'other';
}

export function isConfidential(file: CompanyFile): boolean {
  // Whatever is not marked internal counts, so restricted files and values unknown here are
  // treated as confidential too.
  return file.classification !== 'internal';
}

export interface FileFilter {
  kind: FileKind | 'all';
  confidentialOnly: boolean;
}

export function fitsFileFilter(file: CompanyFile, filter: FileFilter): boolean {
  const isOfKind = filter.kind === 'all' || fileKind(file) === filter.kind;
  // Both conditions must hold; with `confidentialOnly` off, the second one lets every file
  // through.
  return isOfKind && (!filter.confidentialOnly || isConfidential(file));
}

export function lastChangedFirst(files: readonly CompanyFile[]): CompanyFile[] {
  // Sorts a copy. The times are compared as text, which matches their order in time as long as
  // they share one format and offset.
  return files.toSorted((one, other) => other.updated_at.localeCompare(one.updated_at));
}

export type UploadProblem = 'tooMany' | 'wrongSize';

export function findUploadProblem(files: readonly { size: number }[]): UploadProblem | null {
  // The count is checked before the sizes, so 21 empty files are "tooMany" and not "wrongSize".
  if (files.length > MAX_FILES_PER_UPLOAD) return 'tooMany';
  return unfitFiles(files).length > 0 ? 'wrongSize' : null;
}

/** Empty, or too large. */
export function unfitFiles<F extends { size: number }>(files: readonly F[]): F[] {
  return files.filter((file) => !fitsSizeLimit(file, MAX_FILE_BYTES));
}

/** "5 minutes ago", "yesterday"; from a week on, the date. */
export function fileAge(time: string, language: Language, justNow: string, now = Date.now()) {
  // Negative for the past. Rounding to whole seconds comes before the limits are compared, so 59.6
  // seconds ago becomes 60 and reads as a minute, not as just now.
  const fromNow = Math.round((Date.parse(time) - now) / SECOND_MS) * SECOND_MS;
  // An unreadable time makes the whole sum NaN, and NaN would fail both comparisons below and
  // reach the date format.
  if (Number.isNaN(fromNow)) return '—';
  if (Math.abs(fromNow) < MINUTE_MS) return justNow;
  // Exactly seven days is already shown as a date, and the same limit holds for times to come.
  if (Math.abs(fromNow) < 7 * DAY_MS) return formatDistance(fromNow, language);
  return formatDateTime(time, language, { day: 'numeric', month: 'short', year: 'numeric' });
}
