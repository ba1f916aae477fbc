/*
 * Shows the wearer's tasks in four tabs and lets them move a task on or add a quick one. `data`
 * holds the last loaded work; `draw` picks the list of the current section from it and gives each
 * row a callback that leads to `move`. Both `move` and `quick` call the service, turn the result
 * or the failure into `message`, and then reload, so the lists come from the service and are not
 * patched here. Changes set `dirty` to ask for a new drawing.
 */
import type { MyWork, TaskStatus, WorkTask } from '#contracts/work/work.ts';
import { MAX_WORK_NAME_LENGTH } from '#contracts/work/work-limits.ts';
import { drawOutcome, type Outcome } from '#xr/apps/parts/outcome.ts';
import { areaBelow, drawRows } from '#xr/apps/parts/rows.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { AsyncSlot, errorText } from '#xr/panels/slot/async-slot.ts';
import { drawSlotState } from '#xr/panels/slot/draw-slot-state.ts';
import { drawTabs } from '#xr/panels/widgets/tabs.ts';
import { xrData } from '#xr/xr-data.ts';
import { drawTask, TASK_HEIGHT } from './task-row.ts';

/**
 * Each name is at once a text key, a key of `counts` and the key of a list in `MyWork`, so a new
 * section needs all three. The order is that of the tabs.
 */
const SECTIONS = ['today', 'overdue', 'blocked', 'upcoming'] as const;
const QUICK_BUTTON = { w: 240, h: 60 };
const MESSAGE_ROOM = 40;

/** The wearer's own tasks, each with the one step that comes next. */
export class XrWorkPanel extends XrPanel {
  readonly id = 'work';
  override height = 820;
  readonly data = new AsyncSlot<MyWork>(() => {
    this.dirty = true;
  });
  section: (typeof SECTIONS)[number] = 'today';
  /** The tasks that are being moved. */
  readonly busy = new Set<string>();
  message: Outcome | null = null;
  /** A quick task that could not be made: the keyboard opens with it again. */
  unsaved = '';

  override onOpen(ctx: PanelContext): void {
    void this.reload(ctx);
  }

  /**
   * Without an organisation nothing is loaded. Reloads after opening or after a change are quiet;
   * the retry button passes `false`.
   */
  async reload({ org }: PanelContext, quiet = true): Promise<void> {
    if (org) await this.data.load(() => xrData.myWork(org), quiet);
  }

  async move(ctx: PanelContext, task: WorkTask, status: TaskStatus): Promise<void> {
    const { org, t } = ctx;
    if (!org) return;
    // Entered before the first wait, so that the next drawing already disables this task's button.
    // Other tasks stay movable, since the set holds ids.
    this.busy.add(task.id);
    this.dirty = true;
    try {
      await xrData.moveTask(org, task, status, t('moveReason'));
      this.message = { text: `${task.name} · ${t(`status_${status}`)}` };
      ctx.actions.haptic(0.5);
    } catch (failure) {
      this.message = { text: errorText(failure), isError: true };
    }
    // Also after a refusal: a colleague may have changed the task meanwhile. Until its new version is
    // here, another step would only be refused.
    await this.reload(ctx);
    this.busy.delete(task.id);
    this.dirty = true;
  }

  async quick(ctx: PanelContext): Promise<void> {
    const { org, me, t } = ctx;
    if (!org || !me) return;
    const title = t('newTask');
    const maxLength = MAX_WORK_NAME_LENGTH;
    const request = { title, initial: this.unsaved, maxLength, keptAs: 'task' };
    const text = await ctx.actions.keyboard(request);
    // Trimming serves the check alone; the text is sent as typed. Returning here leaves an earlier
    // `unsaved` text in place for the next try.
    if (!text?.trim()) return;
    // Kept before the request goes out, so a failure needs no extra step to preserve it; success
    // empties it below.
    this.unsaved = text;
    try {
      const { name } = await xrData.createQuickTask(org, text, me.userId, true);
      this.message = { text: `${t('created')}: ${name}` };
      this.unsaved = '';
      // The new task is due today, so this is the section where the wearer will find it.
      this.#show('today');
    } catch (failure) {
      this.message = { text: errorText(failure), isError: true };
    }
    void this.reload(ctx);
    this.dirty = true;
  }

  draw(painter: PanelPainter, ctx: PanelContext): void {
    const { t, actions } = ctx;
    painter.background();
    const onClose = () => actions.closePanel(this.id);
    const top = painter.header(t('myWork'), { onClose, flush: true });
    // Undefined until the work has been loaded; the tabs then get no number.
    const counts = this.data.data?.counts;
    const tabs = SECTIONS.map((value) => ({ value, label: t(value), count: counts?.[value] }));
    const w = this.width - QUICK_BUTTON.w - 80;
    const tabsHeight = drawTabs(painter, 'tab', top, tabs, this.section, (tab) => this.#show(tab), {
      w,
    });
    const button = { x: this.width - QUICK_BUTTON.w - 32, y: top, ...QUICK_BUTTON };
    painter.button('quick', button, t('quickTask'), () => void this.quick(ctx), {
      variant: 'primary',
      glyph: 'plus',
      size: 24,
    });

    if (this.message) drawOutcome(painter, this.message, { x: 40, y: this.height - 36 });
    // A message takes 40 from the bottom of the list, so that rows do not run beneath it.
    const area = areaBelow(painter, top + tabsHeight, this.message ? MESSAGE_ROOM : 0);
    const isEmpty = (work: MyWork) => work[this.section].length === 0;
    const retry = () => void this.reload(ctx, false);
    // A falsy result ends the drawing here. Past this line the work is loaded and its current
    // section has tasks, which is why `data.data` is read without a check.
    if (!drawSlotState(painter, ctx, area, this.data, isEmpty, t('noTasks'), retry, 'check'))
      return;
    const tasks = this.data.data[this.section];
    drawRows(painter, this, area, tasks, TASK_HEIGHT, (task, row) =>
      drawTask(painter, ctx, task, row, {
        isBusy: this.busy.has(task.id),
        move: (status) => void this.move(ctx, task, status),
      }),
    );
  }

  /**
   * The scroll position belongs to the section left behind; in a shorter list it could point past
   * the end.
   */
  #show(section: XrWorkPanel['section']): void {
    this.section = section;
    this.scroll = 0;
    this.dirty = true;
  }
}
