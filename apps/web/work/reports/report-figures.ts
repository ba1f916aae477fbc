/*
 * Works out the figures drawn from a work report and turns the same report into a CSV file to
 * save. The export runs from `exportWorkReportCsv` to `workReportCsv`, which gathers rows of raw
 * cells and only at the end passes each cell through `quoted`.
 */
import type { Language } from '#contracts/language.ts';
import { BYTE_ORDER_MARK, withoutFormula } from '#contracts/spreadsheet-text.ts';
import type { WorkReport } from '#contracts/work/work.ts';
import { saveFile } from '#core/browser/files.ts';
import { WORLD_TEXTS } from '#core/texts/dictionary.ts';

export type Delivery = WorkReport['delivery'][number];

export function onTimeRate({ tasks }: WorkReport): number | null {
  return tasks.completed_in_range > 0 ? tasks.completed_on_time / tasks.completed_in_range : null;
}

export function isHeldUp({ tasks }: Delivery): boolean {
  return tasks.overdue > 0 || tasks.blocked > 0;
}

export function isAtRisk(project: Delivery): boolean {
  // A project without an update, or without a health in it, counts as on track.
  return isHeldUp(project) || (project.last_update?.health ?? 'on_track') !== 'on_track';
}

export function exportWorkReportCsv(report: WorkReport, language: Language): void {
  const file = new Blob([workReportCsv(report, language)], { type: 'text/csv;charset=utf-8' });
  saveFile(`work-report-${report.from}-${report.to}.csv`, file);
}

export function workReportCsv(
  { from, to, tasks, delivery }: WorkReport,
  language: Language,
): string {
  const t = WORLD_TEXTS[language];
  const rows = [
    [t.period, from, to],
    [t.tasksCompleted, tasks.completed_in_range],
    [t.createdInPeriod, tasks.created_in_range],
    [t.overdue, tasks.overdue],
    [t.taskBlocked, tasks.blocked],
    [],
    [t.project, t.tasks, t.taskCompleted, t.taskBlocked, t.overdue, t.progress, t.dueOn],
    ...delivery.map(deliveryRow),
  ];
  // The empty row joins to an empty string, which leaves a blank line between the totals and the
  // table of projects.
  return BYTE_ORDER_MARK + rows.map((row) => row.map(quoted).join(',')).join('\n');
}

function deliveryRow({ name, tasks, progress, due_on }: Delivery) {
  // 0.666 becomes `67%`, while null gives an empty cell, so that unknown progress is not read as
  // 0%.
  const percent = progress === null ? '' : `${Math.round(progress * 100)}%`;
  return [name, tasks.total, tasks.completed, tasks.blocked, tasks.overdue, percent, due_on ?? ''];
}

function quoted(cell: string | number): string {
  // The formula guard runs on the bare text, so what it adds lands inside the quotes. Inner quotes
  // are then doubled, as CSV asks: `"X"` within a name becomes `""X""`.
  return `"${withoutFormula(String(cell)).replaceAll('"', '""')}"`;
}
