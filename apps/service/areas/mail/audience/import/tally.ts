import {
  IMPORT_COUNTS,
  type ImportCount,
  type ImportJob,
  type ImportNote,
} from '#contracts/mail/audience/contact-imports.ts';

/** Enough to see what is wrong with a file. */
const EXAMPLES = 5;
const EXAMPLE_LENGTH = 80;

/** Goes on counting where the last turn of an import ended. */
export function resumeTally(job: Pick<ImportJob, 'totals' | 'notes'>) {
  const none = Object.fromEntries(IMPORT_COUNTS.map((count) => [count, 0]));
  const totals = { ...none, ...job.totals } as Record<ImportCount, number>;
  // That mail reaches nobody is worth a line too.
  const nobody: ImportNote = { about: 'reached', count: 0, examples: [] };
  const notes = structuredClone(job.notes ?? [nobody]);
  return {
    totals,
    notes,
    note(about: ImportNote['about'], example: string, column?: string) {
      const known = notes.find((one) => one.about === about && one.column === column);
      const note: ImportNote = known ?? { about, column, count: 0, examples: [] };
      if (!known) notes.push(note);
      note.count++;
      const examples = new Set([...note.examples, example.slice(0, EXAMPLE_LENGTH)]);
      note.examples = [...examples].slice(0, EXAMPLES);
    },
  };
}
