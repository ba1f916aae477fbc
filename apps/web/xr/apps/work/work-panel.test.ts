/*
 * Checks the work panel's rules without drawing it: calls to `xrData` are replaced by spies, and
 * `move` and `quick` are called directly with a context whose keyboard answers at once. What
 * counts afterwards is the panel's own state, namely its message, its section and the ids in
 * `busy`, and how often the tasks were loaded.
 */
import { expect, test, vi } from 'vitest';
import type { MyWork, WorkTask } from '#contracts/work/work.ts';
import { pendingAnswer } from '#core/async/testing/pending-answer.ts';
import { ApiError } from '#core/service/api-error.ts';
import { testPanelContext } from '#xr/panels/testing/on-canvas.ts';
import { xrData } from '#xr/xr-data.ts';
import { nextTaskStep } from './task-steps.ts';
import { XrWorkPanel } from './work-panel.ts';

const task = { id: 't', name: 'Order marble', version: 3, status: 'in_progress' } as WorkTask;

/**
 * `null` stands for a keyboard that gives no text back; the tests of `move` never get to it.
 */
function typing(text: string | null) {
  return testPanelContext({ actions: { keyboard: async () => text } });
}

test('each task has one next step, a cancelled one none', () => {
  // The last two have no entry in the table of steps, so a status unknown to this code is treated
  // like a cancelled one.
  const statuses = ['open', 'in_progress', 'blocked', 'completed', 'cancelled', 'new to us'];
  expect(statuses.map((status) => nextTaskStep(status)?.status)).toEqual([
    'in_progress',
    'completed',
    'completed',
    'open',
    undefined,
    undefined,
  ]);
});

test('a step that the service refuses is told, and the tasks are looked up anew', async () => {
  const reload = vi.spyOn(xrData, 'myWork').mockResolvedValue({} as MyWork);
  const move = vi.spyOn(xrData, 'moveTask');
  move.mockRejectedValueOnce(new ApiError('VERSION_CONFLICT', 'Changed', 409));
  const panel = new XrWorkPanel();
  await panel.move(typing(null), task, 'completed');
  expect(panel).toMatchObject({ busy: new Set(), message: { isError: true } });
  expect(reload).toHaveBeenCalledTimes(1);

  move.mockResolvedValueOnce(task);
  await panel.move(typing(null), task, 'completed');
  expect(panel.message).toEqual({ text: 'Order marble · Done' });
  // The count runs on from the refused move, so two means one reload after the refusal and one
  // after the success.
  expect(reload).toHaveBeenCalledTimes(2);
});

test('a task takes no second step before its new version is here', async () => {
  // The reload hangs until `resolve` is called below, which holds `move` between its message and
  // the release of the task.
  const tasks = pendingAnswer<MyWork>();
  vi.spyOn(xrData, 'myWork').mockReturnValue(tasks.promise);
  vi.spyOn(xrData, 'moveTask').mockResolvedValue(task);
  const panel = new XrWorkPanel();
  const moving = panel.move(typing(null), task, 'completed');
  // The message is set after `moveTask` has answered and before the reload ends, so its appearance
  // marks the moment to look at `busy`.
  await expect.poll(() => panel.message).not.toBeNull();
  expect(panel.busy).toEqual(new Set(['t']));
  tasks.resolve({} as MyWork);
  await moving;
  expect(panel.busy).toEqual(new Set());
});

test('a quick task is due today and shown there; blanks make none', async () => {
  vi.spyOn(xrData, 'myWork').mockResolvedValue({} as MyWork);
  const create = vi.spyOn(xrData, 'createQuickTask').mockResolvedValue(task);
  // Starting elsewhere than in the default section makes the switch to `today` visible.
  const panel = Object.assign(new XrWorkPanel(), { section: 'blocked' as const });
  await panel.quick(typing('   '));
  await panel.quick(typing(null));
  expect([create.mock.calls, panel.message]).toEqual([[], null]);
  await panel.quick(typing('Call Marina'));
  expect(create).toHaveBeenCalledWith('sample', 'Call Marina', 'me', true);
  expect(panel).toMatchObject({ section: 'today', message: { text: 'Created: Order marble' } });
});

test('what could not be saved is on the keyboard again', async () => {
  vi.spyOn(xrData, 'createQuickTask').mockRejectedValue(new TypeError('offline'));
  const keyboard = vi.fn(async () => 'Call Marina');
  const context = testPanelContext({ actions: { keyboard } });
  const panel = new XrWorkPanel();
  await panel.quick(context);
  await panel.quick(context);
  // The first failure stores the text in `unsaved`, and the second call hands it to the keyboard
  // as `initial`.
  expect(keyboard).toHaveBeenLastCalledWith(expect.objectContaining({ initial: 'Call Marina' }));
});
