/*
 * Paints one task as a row: a coloured bar at the left, the name above two chips and a caption,
 * and at the right a button for the next step. Positions are reckoned from the row's rectangle, so
 * the caller decides where it lands. The button calls the given `move` with the status that
 * `nextTaskStep` names; nothing is changed or remembered here.
 */
import type { TaskStatus, WorkTask } from '#contracts/work/work.ts';
import { joinParts } from '#world/page/labels.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { type PanelColour, panelColours } from '#xr/panels/theme.ts';
import { drawChip } from '#xr/panels/widgets/badges.ts';
import { nextTaskStep } from './task-steps.ts';

export const TASK_HEIGHT = 116;
const BUTTON = { w: 190, h: 64 };

const PRIORITY_COLOURS: Readonly<Partial<Record<string, PanelColour>>> = {
  urgent: 'danger',
  high: 'warning',
  low: 'faint',
};

export function drawTask(
  painter: PanelPainter,
  { t, time }: PanelContext,
  { name, status, priority, due_on, overdue, project_name, id }: WorkTask,
  row: Rect,
  { isBusy, move }: { isBusy: boolean; move(status: TaskStatus): void },
): void {
  const { danger, muted } = panelColours;
  // A priority missing from the table above is drawn in the muted colour.
  const priorityColour = panelColours[PRIORITY_COLOURS[priority] ?? 'muted'];
  const middle = row.y + row.h / 2;
  painter.box({ x: row.x + 8, y: row.y + 14, w: 6, h: row.h - 28 }, priorityColour, 3);
  const x = row.x + 32;
  // Text stops 226 before the row's right edge and the button begins 202 before it, which leaves a
  // gap of 24.
  const maxWidth = row.w - BUTTON.w - 68;
  painter.text(name, x, middle - 22, { size: TYPE_SCALE.item, weight: 600, maxWidth });

  let end = x;
  // `end` travels along the lower line: what `drawChip` returns, plus a gap, is where the next
  // piece starts.
  end += drawChip(painter, end, middle + 24, t(`status_${status}`)) + 8;
  end += drawChip(painter, end, middle + 24, t(`priority_${priority}`), priorityColour) + 14;
  // At noon it is the same day wherever clocks are changed.
  const due = due_on ? time(`${due_on}T12:00:00`, 'day') : t('noDue');
  painter.text(joinParts(due, project_name), end, middle + 24, {
    size: TYPE_SCALE.caption,
    color: overdue ? danger : muted,
    maxWidth: x + maxWidth - end,
  });

  const step = nextTaskStep(status);
  // A task without a next step keeps its texts but gets no button.
  if (!step) return;
  const button = { x: row.x + row.w - BUTTON.w - 12, y: middle - 32, ...BUTTON };
  painter.button(`move:${id}`, button, t(step.label), () => move(step.status), {
    variant: step.status === 'completed' ? 'primary' : 'secondary',
    size: 24,
    disabled: isBusy,
  });
}
