/*
 * Runs the one-click task actions, the creation dialog and quick add in a browser, with scripted
 * answers in place of the service. `show` renders the content and returns the list of writes,
 * which goes on growing while the test clicks and types. Tests mostly wait for the toast or poll
 * first and compare bodies and keys afterwards, since a click resolves before its request is
 * answered.
 */
import type { ReactNode } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Permission } from '#contracts/accounts/session.ts';
import type { WorkTask } from '#contracts/work/work.ts';
import { ApiError } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { NewTaskDialog } from '#work/dialogs/new-task-dialog.tsx';
import { QuickAddBar } from '#work/quick-add/quick-add-bar.tsx';
import { TaskQuickActions } from '#work/rows/task-list-row.tsx';
import { TaskRow } from '#work/rows/task-row.tsx';
import { InWorkspace } from '#work/testing/in-workspace.tsx';
import { UndoToastHost } from './work-toast.tsx';
import '#core/kit/styles/base.css';

/**
 * A Monday, which is why "Next week" below means May 13.
 */
const TODAY = '2024-05-06';
/**
 * The base of tasks and answers alike: an answer of `{ version: 2 }` is this task with only the
 * version replaced, so its status is still `open`.
 */
const TASK: WorkTask = {
  id: 't',
  name: 'Send deck',
  status: 'open',
  priority: 'normal',
  version: 1,
  due_on: null,
  starts_on: null,
  overdue: false,
  project_id: null,
  project_name: null,
  parent_id: null,
  assignees: [],
  labels: [],
  waiting_on: 0,
  approval_required: false,
  subtasks: { total: 0, done: 0 },
  comments: 0,
  attachments: 0,
};

const button = (name: string) => page.getByRole('button', { name, exact: true });
/** What is only read out stands before it. */
const expectToast = () => expect.element(page.getByRole('status').last());

/** The service gives these answers to the writes, in turn. Returns what it is sent. */
const WEB = { id: 'web', name: 'Web' };

/**
 * An `Error` among the answers is thrown, anything else is laid over `TASK`. Once the answers run
 * out, every further write succeeds with the plain `TASK`.
 */
async function show(content: ReactNode, ...answers: (Partial<WorkTask> | Error)[]) {
  const sent: { path: string; body: object; key: string | null }[] = [];
  const request = vi.spyOn(productApi.http, 'request').mockImplementation(async (path, init) => {
    // A request without `init` counts as a read: it is not recorded and uses up no answer. The
    // project is found only by a search for `web`.
    if (!init) return { scope: 'everyone', items: path.includes('q=web') ? [WEB] : [] };
    const key = new Headers(init.headers).get('Idempotency-Key');
    // Keeps only what follows `company/`, so that paths compare as `tasks` or
    // `records/tasks/t/transition`.
    sent.push({ path: path.replace(/.*company\//, ''), body: JSON.parse(String(init.body)), key });
    const answer = answers.shift();
    if (answer instanceof Error) throw answer;
    return { ...TASK, ...answer };
  });
  onTestFinished(() => request.mockRestore());
  // Two hosts are mounted, yet only the first may draw the toast. If both did, `button('Undo')`
  // would match two elements and the click would fail.
  await render(
    <InWorkspace>
      {content}
      <UndoToastHost />
      <UndoToastHost />
    </InWorkspace>,
  );
  return sent;
}

const row = (onChanged: () => void, task = TASK) => (
  <TaskRow task={task} today={TODAY} onOpen={vi.fn()} onChanged={onChanged} />
);

test('Undo sends the version of the move, and its refusal is shown', async () => {
  const onChanged = vi.fn();
  const sent = await show(
    row(onChanged, { ...TASK, status: 'in_progress' }),
    { version: 2 },
    new ApiError('INVALID_TRANSITION', '', 409),
  );
  await button('More actions').click();
  await page.getByRole('menuitem', { name: 'Blocked' }).click();
  await expectToast().toHaveTextContent('Moved “Send deck” to Blocked');
  await button('Undo').click();
  await expectToast().toHaveTextContent('This step is not possible');
  // The toast held the pressed button and is gone, so the focus has to land on the row again.
  await expect.element(button('More actions')).toHaveFocus();
  expect(sent[1]?.body).toMatchObject({ version: 2, status: 'in_progress' });
  // Once for the move and once for the undo, which reports even when it is refused.
  expect(onChanged).toHaveBeenCalledTimes(2);
});

test('undoing a first date clears it, and can be pressed again after a lost answer', async () => {
  const onChanged = vi.fn();
  const sent = await show(row(onChanged), { version: 2 }, new TypeError('offline'));
  await button('Set date').click();
  await page.getByText('Next week').click();
  await expectToast().toHaveTextContent('May 13');
  // The shortcut is caught for the whole page, so the toast needs no focus.
  await userEvent.keyboard('{Control>}z{/Control}');
  await expectToast().toHaveTextContent('could not be reached');
  // The undo carries version 2 from the first answer; with the row's own version 1 it would be
  // outdated.
  expect(sent.map(({ body }) => body)).toEqual([
    { version: 1, dueOn: '2024-05-13' },
    { version: 2, dueOn: null },
  ]);
  // A date reports only after a successful save, so the failed undo adds no second call.
  expect(onChanged).toHaveBeenCalledOnce();
  // A lost answer is no refusal, so the failure toast offers the same undo again.
  await button('Undo').click();
  await expect.poll(() => sent).toHaveLength(3);
  expect(sent[2]).toEqual(sent[1]);
});

test('a date is picked part by part, and sent once', async () => {
  const sent = await show(row(vi.fn()));
  await button('Set date').click();
  await page.getByText('Pick a date…').click();
  await page.getByLabelText('Due · day').selectOptions('9');
  await page.getByLabelText('Due · month').selectOptions('March');
  await page.getByLabelText('Due · year').selectOptions(String(new Date().getFullYear() + 1));
  await button('Save').click();
  await expectToast().toHaveTextContent('Mar 9');
  // One body after three selections: choosing a part sends nothing until Save is pressed.
  expect(sent.map(({ body }) => body)).toEqual([
    { version: 1, dueOn: `${new Date().getFullYear() + 1}-03-09` },
  ]);
});

test('a move is repeated under its key after a lost answer, and an outdated one offers a reload', async () => {
  const onChanged = vi.fn();
  // A conflict makes the move read the task again and repeat itself if the status is unchanged.
  // The answer to reads has no status here, so the conflict reaches the toast.
  const outdated = new ApiError('VERSION_CONFLICT', '', 409);
  const sent = await show(row(onChanged), new TypeError('offline'), outdated);
  await page.getByRole('checkbox').click();
  await expectToast().toHaveTextContent('could not be reached');
  await page.getByRole('checkbox').click();
  await expectToast().toHaveTextContent('This was changed elsewhere');
  // If the first write had no key, the fallback makes this fail; otherwise two missing keys would
  // pass as equal.
  expect(sent[1]?.key).toBe(sent[0]?.key ?? 'a key');
  expect(onChanged).not.toHaveBeenCalled();
  // Neither move succeeded, so only the reload offer, reached by keyboard, can call `onChanged`.
  await userEvent.keyboard('{Tab}{Tab}{Enter}');
  expect(onChanged).toHaveBeenCalledOnce();
});

test('after a half-done creation, the second press makes no second task', async () => {
  const onCreated = vi.fn();
  const dialog = (
    <NewTaskDialog defaults={{ status: 'in_progress' }} onCreated={onCreated} onClose={vi.fn()} />
  );
  // In turn: the task is made, its move gets no answer, the creation is repeated, and the move
  // succeeds.
  const sent = await show(dialog, {}, new TypeError('offline'), {}, { status: 'in_progress' });
  await userEvent.keyboard('Send deck{Enter}');
  await expect.element(page.getByRole('alert')).toBeVisible();
  await button('Create task').click();
  await expect.poll(() => onCreated.mock.calls).toMatchObject([[{ status: 'in_progress' }]]);
  expect(sent.map(({ path }) => path)).toEqual([
    'tasks',
    'records/tasks/t/transition',
    'tasks',
    'records/tasks/t/transition',
  ]);
  // Equal in path, body and key, which is what marks it as the same creation and not a new one.
  expect(sent[2]).toEqual(sent[0]);
});

test('quick add keeps its line through a lost answer, and is ready for the next', async () => {
  const bar = (
    <QuickAddBar
      today={TODAY}
      people={null}
      defaults={{ projectId: 'p', milestoneId: 'm' }}
      onCreated={vi.fn()}
    />
  );
  const sent = await show(bar, new TypeError('offline'));
  await userEvent.keyboard('qSend deck #web today{Enter}');
  await expectToast().toHaveTextContent('could not be reached');
  await userEvent.keyboard('{Enter}');
  await expectToast().toHaveTextContent('Added');
  // Typed without a click or another `q`, so the field must still have the focus.
  await userEvent.keyboard('Next{Enter}');
  await expect.poll(() => sent.length).toBe(3);
  expect(sent[1]).toEqual(sent[0]);
  // The typed `#web` replaces project `p`, and milestone `m` goes with it. The next line has no
  // project of its own and gets both defaults back.
  expect(sent.slice(1).map(({ body }) => body)).toEqual([
    { name: 'Send deck', priority: 'normal', projectId: 'web', dueOn: TODAY },
    { name: 'Next', priority: 'normal', projectId: 'p', milestoneId: 'm' },
  ]);
});

test('what is pasted into quick add and is too long for a name stands whole in the description', async () => {
  const sent = await show(<QuickAddBar today={TODAY} people={null} onCreated={vi.fn()} />);
  // 348 characters, ending in words that would otherwise be read as a date.
  const pasted = `Ring the mason ${'about the yard, '.repeat(20)}today at 9:30`;
  await userEvent.keyboard('q');
  // Inserts the text in one go, as a paste does, where the keyboard would type it letter by
  // letter.
  document.execCommand('insertText', false, pasted);
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => sent.map(({ body }) => body)).toMatchObject([{ description: pasted }]);
});

test('a line that could not be added waits beside the next, which was being typed', async () => {
  const bar = <QuickAddBar today={TODAY} people={null} onCreated={vi.fn()} />;
  const sent = await show(bar);
  let fail = (_: Error) => {};
  // Holds just the next request open until `fail` is called. Later ones go to the implementation
  // from `show` again, so the failed write never appears in `sent`.
  vi.spyOn(productApi.http, 'request').mockImplementationOnce(
    () => new Promise((_, reject) => (fail = reject)),
  );
  await userEvent.keyboard('qSweep the yard{Enter}Ring');
  fail(new TypeError('offline'));
  await expectToast().toHaveTextContent('could not be reached');
  await userEvent.keyboard(' the mason');
  // Clicking the waiting line swaps it with the one in the field, which then waits as a button
  // itself.
  await button('Sweep the yard').click();
  await expect.element(button('Ring the mason')).toBeVisible();
  await userEvent.keyboard('{Enter}');
  await button('Ring the mason').click();
  await userEvent.keyboard('{Enter}');
  await expect
    .poll(() => sent.map(({ body }) => body))
    .toMatchObject([{ name: 'Sweep the yard' }, { name: 'Ring the mason' }]);
});

// Each row gives the fields, the permissions and the exact buttons in order. Needing approval
// takes away Complete, and without `tasks.update` only Open is left.
test.each<[Partial<WorkTask>, Permission[], string[]]>([
  [{ status: 'open' }, ['tasks.update'], ['Start', 'Complete', 'Open']],
  [{ status: 'open', approval_required: true }, ['tasks.update'], ['Start', 'Open']],
  [{ status: 'in_progress' }, ['tasks.update'], ['Complete', 'Open']],
  [{ status: 'blocked' }, ['tasks.update'], ['Resume', 'Open']],
  [{ status: 'open' }, [], ['Open']],
])('a task with %j offers who holds %j: %j', async (fields, permissions, offered) => {
  const { container } = await render(
    <InWorkspace permissions={permissions}>
      <TaskQuickActions task={{ ...TASK, ...fields }} onMove={vi.fn()} onOpen={vi.fn()} />
    </InWorkspace>,
  );
  // Only enabled buttons count, so one that is drawn but disabled is not an offer.
  expect([...container.querySelectorAll('button:enabled')].map((one) => one.textContent)).toEqual(
    offered,
  );
});
