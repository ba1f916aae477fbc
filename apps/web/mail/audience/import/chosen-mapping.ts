import type { ImportJob, ImportTarget } from '#contracts/mail/audience/contact-imports.ts';
import type { Automation } from '#contracts/mail/automations/automations.ts';

export type Mapping = Readonly<Record<string, ImportTarget>>;

const SAMPLE_ROWS = 3;

/** What the service suggests. Columns that it says nothing of are skipped. */
export function initialMapping({ columns, suggestedMapping }: ImportJob): Mapping {
  return Object.fromEntries(
    columns.map((column) => [column, suggestedMapping?.[column] ?? 'skip']),
  );
}

/** Without an address nobody can be found, and of two only one could hold. */
export function hasOneEmail(mapping: Mapping): boolean {
  return Object.values(mapping).filter((target) => target === 'email').length === 1;
}

/** Of these nothing is kept. */
export function skippedColumns(mapping: Mapping): string[] {
  return Object.keys(mapping).filter((column) => mapping[column] === 'skip');
}

/** For those who join the list, or whose details are updated. */
export function mayStart(
  { status, trigger }: Pick<Automation, 'status' | 'trigger'>,
  choices: { mapping: Mapping; listId: string; updateExisting: 'update' | 'skip' },
): boolean {
  if (status !== 'active') return false;
  if (trigger.type === 'list_joined') return trigger.listId === choices.listId;
  if (trigger.type !== 'attribute_changed' || choices.updateExisting === 'skip') return false;
  return Object.values(choices.mapping).includes(`attr:${trigger.key}`);
}

export function samplesOf({ columns, preview }: ImportJob, place: number): string {
  const cellOf = (row: ImportJob['preview'][number]) =>
    Array.isArray(row) ? row[place] : row[columns[place] ?? ''];
  const values = preview.slice(0, SAMPLE_ROWS).map((row) => cellOf(row)?.trim());
  return values.filter(Boolean).join(' · ') || '—';
}
