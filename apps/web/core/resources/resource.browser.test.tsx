/*
 * Exercises `useResource` together with `ResourceView`, and in one test `useStays`, in a real
 * browser page. Most tests open a small page through `openCompany`, which hands back its pending
 * loads, so that a test decides when each one succeeds or fails. The later form tests draw a
 * `Settings` component of their own and take prepared answers from a queue. What a field still
 * holds is the usual evidence: the text inputs are uncontrolled, so typed text survives just as
 * long as the same element stays mounted. The language setting is shared by all tests and is put
 * back after each.
 */
import { type FormEvent, useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { DAY_MS } from '#contracts/durations.ts';
import { pause } from '#core/async/pause.ts';
import { type PendingAnswer, pendingAnswer } from '#core/async/testing/pending-answer.ts';
import { useAction } from '#core/async/use-action.ts';
import { describeApiError } from '#core/errors/errors.tsx';
import { RadioGroup } from '#core/kit/forms/field-groups.tsx';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { ApiError } from '#core/service/api-error.ts';
import { noticingDoubt } from '#core/service/retry-keys.ts';
import { lookAgainAfter } from './look-again.ts';
import { ResourceView } from './resource-view.tsx';
import { useResource } from './use-resource.ts';
import { useStays } from './use-stays.ts';

// The language test switches this shared store to Arabic. Left that way, later tests would look
// for English words that are not shown.
afterEach(() => usePreferences.getState().setSetting('language', 'en'));

/** A page whose loads are answered by hand, in any order. */
async function openCompany(keep: boolean) {
  // Holds one entry for each call of `load`, in order of calling: index 0 is the first load and
  // index 1 the first reload. A test that causes an extra load shifts the numbers after it.
  const loads: PendingAnswer<string>[] = [];
  function load() {
    const answer = pendingAnswer<string>();
    loads.push(answer);
    return answer.promise;
  }
  function Company({ id }: { id: string }) {
    // Made anew each time the page is drawn, which must not load it again.
    const describe: typeof describeApiError = (...failure) => describeApiError(...failure);
    const resource = useResource(load, [id], describe);
    return (
      <>
        <button type="button" onClick={resource.reload}>
          Reload
        </button>
        <button type="button" onClick={() => resource.set((name) => `${name}, renamed`)}>
          Rename
        </button>
        <OverflowMenu label="More" items={[{ key: 'only', label: 'Only' }]} />
        <ResourceView resource={resource} keep={keep}>
          {(name) => <input aria-label={name} />}
        </ResourceView>
      </>
    );
  }
  const screen = await render(<Company id="first" />);
  return {
    loads,
    container: screen.container,
    // Draws the same component with another `id`, so its hooks keep their state and see a changed
    // dependency. A fresh render would start from nothing and prove less.
    switchCompany: () => screen.rerender(<Company id="second" />),
  };
}

// The field's label comes from the loaded name, so finding "New" shows that the second answer
// arrived. With `keep` the same input is merely relabelled and still holds "typed"; without it the
// input is taken away during the reload and comes back empty.
test.each([
  { keep: true, typed: 'typed' },
  { keep: false, typed: '' },
])('with keep $keep, a reload leaves "$typed" in a field', async ({ keep, typed }) => {
  const { loads } = await openCompany(keep);
  loads[0]?.resolve('Old');
  await page.getByLabelText('Old').fill('typed');
  await page.getByText('Reload').click();
  loads[1]?.resolve('New');
  await expect.element(page.getByLabelText('New')).toHaveValue(typed);
});

/**
 * Stands for a change whose outcome is unknown. The rejection passes through `noticingDoubt`
 * before it reaches `lookAgainAfter`, and the mounted resource is then expected to load again
 * quietly.
 */
async function loseAnswer() {
  const lost = noticingDoubt(() => Promise.reject(new TypeError('The answer was lost')));
  await lost.catch(lookAgainAfter);
}

/**
 * The clock is moved before the focus event, so that whatever listens to the event already reads
 * the next day. Called twice, it moves on by two days.
 */
function beginDay() {
  vi.setSystemTime(Date.now() + DAY_MS);
  window.dispatchEvent(new Event('focus'));
}

test.each([
  { name: 'a new day', happen: beginDay },
  { name: 'a change without an answer', happen: loseAnswer },
])(
  '$name loads again, and meanwhile, or when that fails, all stays as it is',
  async ({ happen }) => {
    // Just `Date` is replaced, so the clock can jump a day while timeouts and intervals go on in
    // real time.
    vi.useFakeTimers({ toFake: ['Date'] });
    try {
      // `keep` is off on purpose: an ordinary reload would empty the field here, as the first test
      // shows. A quiet one never enters the loading state once something is shown, so the input
      // stays mounted.
      const { loads } = await openCompany(false);
      // `count` is the total, including the first load, hence 2 and then 3. Waiting for it ensures
      // that `loads[count - 1]` exists before a test answers it.
      const loadAgain = async (count: number) => {
        await happen();
        await expect.poll(() => loads.length).toBe(count);
      };
      loads[0]?.resolve('Monday');
      await page.getByLabelText('Monday').fill('typed');
      await loadAgain(2);
      // A quiet load that fails keeps the former outcome and marks it stale, so "Monday" stays
      // without an error in its place. The field is checked while the third load is still pending.
      loads[1]?.reject(new TypeError('offline'));
      await loadAgain(3);
      await expect.element(page.getByLabelText('Monday')).toHaveValue('typed');
      loads[2]?.resolve('Wednesday');
      await expect.element(page.getByLabelText('Wednesday')).toHaveValue('typed');
    } finally {
      // Runs even when an expectation fails, so that the moved clock does not reach the following
      // tests.
      vi.useRealTimers();
    }
  },
);

test('what an action changed shows at once, and stays when the next reload fails', async () => {
  const { loads } = await openCompany(true);
  // Nothing is loaded yet, so `set` returns without doing anything. The exact label "Old" below
  // proves it: without `exact`, "Old, renamed" would match as well.
  await page.getByText('Rename').click();
  loads[0]?.resolve('Old');
  await page.getByLabelText('Old', { exact: true }).fill('typed');
  await page.getByText('Reload').click();
  // Renames while the reload is under way. `set` writes to the settled outcome, which is also what
  // a failing reload falls back on, so the new name outlives the rejection below.
  await page.getByText('Rename').click();
  await expect.element(page.getByLabelText('Old, renamed')).toHaveValue('typed');
  loads[1]?.reject(new TypeError('offline'));
  await expect.element(page.getByRole('alert')).toBeVisible();
  await expect.element(page.getByLabelText('Old, renamed')).toHaveValue('typed');
});

test('nothing moves under an open menu, also when the answer was on its way before', async () => {
  const { loads } = await openCompany(true);
  loads[0]?.resolve('Old');
  // The reload starts before the menu opens, so the check for an open menu has to come when the
  // answer arrives, not when loading starts.
  await page.getByText('Reload').click();
  await page.getByLabelText('More').click();
  loads[1]?.resolve('New');
  // The hook looks every 100 ms whether a menu is still open. Waiting 200 ms gives "New" time to
  // appear wrongly before "Old" is checked.
  await pause(200, new AbortController().signal);
  await expect.element(page.getByLabelText('Old')).toBeVisible();
  await page.getByText('Only').click();
  await expect.element(page.getByLabelText('New')).toBeVisible();
});

test('another company starts with the loading text, and a late answer of the former is dropped', async () => {
  const { loads, switchCompany } = await openCompany(true);
  loads[0]?.resolve('First');
  await page.getByText('Reload').click();
  await switchCompany();
  // Even with `keep`, a changed `id` is another subject, so the first company's name must not
  // stand in while the second loads.
  await expect.element(page.getByRole('status')).toBeVisible();
  // Load 0 was the first company, load 1 its reload and load 2 the second company. The reload is
  // answered last, when it could overwrite "Second"; its run was aborted by the switch, so the
  // answer is dropped.
  loads[2]?.resolve('Second');
  loads[1]?.resolve('Late');
  await expect.element(page.getByLabelText('Second')).toBeVisible();
});

/**
 * "Inner words" is a marker that no test expects on the page, whereas "r-17" is the reference that
 * must be shown.
 */
const refusal = (code: string, status = 403) => new ApiError(code, 'Inner words', status, 'r-17');

// Both "ODD" rows share one code, so their different wording has to come from the status, 429 or
// 500. A retry is offered for these and for a lost connection, but not where a module, the records
// or a right are withheld.
test.each([
  { failure: refusal('MODULE_UNAVAILABLE'), shows: 'Not available yet', canRetry: false },
  { failure: refusal('FOUNDATION_DISABLED'), shows: 'Paused for now', canRetry: false },
  { failure: refusal('FORBIDDEN'), shows: 'You do not have access', canRetry: false },
  { failure: refusal('ODD', 429), shows: 'Too many attempts', canRetry: true },
  { failure: refusal('ODD', 500), shows: 'Please try again. Reference: r-17', canRetry: true },
  { failure: new TypeError('offline'), shows: 'could not be reached', canRetry: true },
])('a failure shows "$shows"', async ({ failure, shows, canRetry }) => {
  const { loads, container } = await openCompany(true);
  loads[0]?.reject(failure);
  await expect.element(container).toHaveTextContent(shows);
  // `query` looks once without waiting. The awaited text above has to come first, or a missing
  // button could merely mean that the failure is not drawn yet.
  expect(page.getByRole('button', { name: 'Try again' }).query() !== null).toBe(canRetry);
});

test.each([
  { when: 'gets no answer', failure: new TypeError('offline') },
  { when: 'meets a broken gateway', failure: refusal('REQUEST_FAILED', 502) },
])('when a reload $when, keep leaves what was typed', async ({ failure }) => {
  const { loads } = await openCompany(true);
  loads[0]?.resolve('Old');
  await page.getByLabelText('Old').fill('typed');
  // Index 0 presses "Reload" and rejects load 1; index 1 presses "Try again" and rejects load 2.
  // That leaves load 3 for the answer that succeeds.
  for (const [index, button] of ['Reload', 'Try again'].entries()) {
    await page.getByRole('button', { name: button }).click();
    loads[index + 1]?.reject(failure);
    await expect.element(page.getByRole('alert')).toBeVisible();
  }
  await page.getByRole('button', { name: 'Try again' }).click();
  loads[3]?.resolve('New');
  await expect.element(page.getByLabelText('New')).toHaveValue('typed');
});

// Three paths keep the form. A withdrawn `canManage` makes `useResource` hold back the new answer,
// a setting turned off is taken at once but bridged by `useStays`, and a 404 keeps the old data as
// stale while something is entered.
test.each([
  { when: 'a right is withdrawn', now: { canManage: false, isOn: true } },
  { when: 'a setting is turned off', now: { canManage: true, isOn: false } },
  { when: 'the record is gone', now: refusal('NOT_FOUND', 404) },
])('when $when, a form stays until what was typed in it is let go of', async ({ now }) => {
  const answers = [{ canManage: true, isOn: true }, now];
  const load = async () => {
    const answer = answers.shift();
    // An `Error` in the queue is thrown as a failed load. An empty queue also rejects, so an
    // unexpected third load cannot pass for an answer.
    if (!answer || answer instanceof Error) throw answer;
    return answer;
  };
  function Settings() {
    const settings = useResource(load, []);
    const isOn = useStays(settings.data?.isOn === true);
    return (
      <>
        <button type="button" onClick={settings.reload}>
          Reload
        </button>
        <ResourceView resource={settings} keep>
          {({ canManage }) => canManage && isOn && <input aria-label="Name" />}
        </ResourceView>
      </>
    );
  }
  await render(<Settings />);
  const name = page.getByLabelText('Name');
  await name.fill('typed');
  await page.getByText('Reload').click();
  // Longer than both waiting intervals, 100 ms in `useResource` and 500 ms in `useStays`, so the
  // form has outlasted at least one look of either.
  await pause(600, new AbortController().signal);
  await expect.element(name).toHaveValue('typed');
  // Emptying the field counts as giving up the entry, so the next look lets the form go.
  await name.clear();
  await expect.element(name).not.toBeInTheDocument();
});

const SIZES = ['Small', 'Large'].map((value) => ({ value, label: value }));

// What counts as entered is measured against the last save. After "Large" is saved, going back to
// "Small" is a new change although the form began with it, and so is unticking "Urgent".
test.each([
  { what: 'saved', goes: true },
  { what: 'refused', isRefused: true, goes: false },
  { what: 'saved, and then ticked off', later: 'Urgent', goes: false },
  { what: 'saved, and then chosen back', later: 'Small', goes: false },
])('once its right is withdrawn, a form that was $what goes: $goes', async (form) => {
  const { isRefused, later, goes } = form;
  // One answer per load. With `later`, the reload after saving still grants the right, so the form
  // remains to be changed, and the pressed reload withdraws it. Without `later`, the second answer
  // already withdraws it.
  const answers = [{ canManage: true }, { canManage: Boolean(later) }, { canManage: false }];
  function Settings() {
    const settings = useResource(async () => answers.shift(), []);
    const [size, setSize] = useState('Small');
    const { run } = useAction();
    const save = async () => {
      if (isRefused) throw refusal('VALIDATION_ERROR', 422);
    };
    function submit(event: FormEvent) {
      event.preventDefault();
      void run(save, { onDone: settings.reload });
    }
    return (
      <>
        <button type="button" onClick={settings.reload}>
          Reload
        </button>
        <ResourceView resource={settings} keep>
          {(loaded) =>
            loaded?.canManage && (
              <form onSubmit={submit}>
                <input aria-label="Name" />
                <input type="checkbox" aria-label="Urgent" />
                <RadioGroup label="Size" options={SIZES} value={size} onChange={setSize} />
              </form>
            )
          }
        </ResourceView>
      </>
    );
  }
  await render(<Settings />);
  const name = page.getByLabelText('Name');
  await page.getByLabelText('Urgent').click();
  await page.getByLabelText('Large').click();
  await name.fill('typed');
  // Enter in the text field submits the form although it has no button. Browsers allow this with a
  // single text field; a second one would need a submit button.
  await userEvent.keyboard('{Enter}');
  if (later) await page.getByLabelText(later).click();
  await page.getByText('Reload').click();
  await pause(600, new AbortController().signal);
  expect(name.elements()).toHaveLength(goes ? 0 : 1);
});

test('a change of language loads again and words the error anew', async () => {
  const { loads } = await openCompany(false);
  loads[0]?.reject(refusal('ODD'));
  // The language is one of the things a run depends on, so changing it starts load 2. The error is
  // worded when a run fails, hence the second refusal appears in Arabic.
  usePreferences.getState().setSetting('language', 'ar');
  await expect.poll(() => loads.length).toBe(2);
  loads[1]?.reject(refusal('ODD'));
  await expect.element(page.getByRole('alert')).toHaveTextContent('رقم المرجع: r-17');
});
