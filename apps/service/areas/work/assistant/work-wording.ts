/*
 * Holds the English and Arabic words for the states of work, and turns tasks and projects into
 * citations and tasks into a table. The table takes its status words from the same set of texts
 * that is exported here.
 */
import type { Named, WorkTask } from '#contracts/work/work.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { cite, type Wording } from '#service/records/assistant-help.ts';

export const STATE_WORDS = defineTexts({
  open: ['Open', 'مفتوحة'],
  in_progress: ['In progress', 'قيد التنفيذ'],
  blocked: ['Blocked', 'متعثّرة'],
  completed: ['Done', 'منجزة'],
  cancelled: ['Cancelled', 'ملغاة'],
  called_off: ['Called off', 'توقف العمل عليها'],
  on_track: ['On track', 'على المسار'],
  at_risk: ['At risk', 'معرّض للتأخير'],
  off_track: ['Off track', 'خارج المسار'],
});

export const citeTask = (task: Named) => cite('tasks', task);
export const citeProject = (project: Named) => cite('projects', project);

/** Says who does each of them, unless all are the asker's own. */
export function taskTable(
  tasks: readonly WorkTask[],
  { language, say, date, names, table }: Wording,
  { areOwn = false } = {},
): string {
  return table(tasks, {
    // Headings are object keys, so two columns whose headings read the same in one language would
    // collapse into one.
    [say('Task', 'المهمة')]: ({ name }) => name,
    ...(!areOwn && {
      // With areOwn set, this spreads false, which adds no key and so no column. A task that
      // nobody holds shows a dash.
      [say('Assigned to', 'المكلَّف')]: ({ assignees }) => names(assignees) || '—',
    }),
    [say('Status', 'الحالة')]: ({ status }) => STATE_WORDS.text(language, status),
    [say('Due', 'الاستحقاق')]: ({ due_on }) => date(due_on),
  });
}
