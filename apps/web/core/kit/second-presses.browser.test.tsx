/*
 * Presses real controls in a browser to see which of several quick presses take effect. `Desk`
 * holds controls that move, change their name or stay as they are once pressed, and writes its
 * whole state into one `output`. Each case in the table runs its presses on a fresh `Desk` and
 * compares that line. The tests after it draw small pages of their own for fields, radio buttons
 * and touch. Where the guard is installed, its remover goes to `onTestFinished`, so that its
 * listeners don't reach into the next test.
 */
import { useState } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { useWritesByTouch } from '#core/browser/use-writes-by-touch.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { expectAnotherTry, guardSecondPresses } from './second-presses.ts';

/**
 * The order counts: once Sara is approved, Omar's button moves up to where hers was.
 */
const WAITING = ['Sara', 'Omar', 'Lina', 'Hana'];

/**
 * The line at the end reads: names approved, tasks left, paused or not, month. Untouched, it is "
 * · 4 · false · 1".
 */
function Desk() {
  const [decided, setDecided] = useState<string[]>([]);
  const [tasks, setTasks] = useState(WAITING);
  const [isPaused, setPaused] = useState(false);
  const [month, setMonth] = useState(1);
  return (
    <main>
      <h1>Desk</h1>
      <ul ref={keepFocusInList}>
        {WAITING.filter((name) => !decided.includes(name)).map((name) => (
          <li key={name}>
            <button type="button" onClick={() => setDecided([...decided, name])}>
              Approve
            </button>
          </li>
        ))}
      </ul>
      {tasks.map((name) => (
        <label key={name}>
          <input type="checkbox" onChange={() => setTasks(tasks.filter((task) => task !== name))} />
          Done
        </label>
      ))}
      <button type="button" onClick={() => setPaused(!isPaused)}>
        {isPaused ? 'Resume' : 'Pause'}
      </button>
      <button type="button" aria-label="Next month" onClick={() => setMonth(month + 1)}>
        {month}
      </button>
      <form
        onSubmit={(event) => {
          event.preventDefault();
          // The form and its button stay as they were, so a second sending would show as month 3.
          setMonth(month + 1);
        }}
      >
        <button type="submit">Add a month</button>
      </form>
      <output>{`${decided} · ${tasks.length} · ${isPaused} · ${month}`}</output>
    </main>
  );
}

/**
 * A locator looks its element up at each use, so after Sara's approval the same call finds Omar's
 * button.
 */
const button = (name: string) => page.getByRole('button', { name }).first();
const byKeys = async (name: string, keys: string) => {
  // Focused by script, so that no mouse press comes before the keys and counts as the first one.
  button(name).element().focus();
  await userEvent.keyboard(keys);
};

test.each([
  {
    press: 'two on "Approve", whose place the next person takes',
    // The second press hits Omar's button. It has the same name but is another element, so it is
    // dropped.
    act: () => button('Approve').dblClick(),
    leaves: 'Sara · 4 · false · 1',
  },
  {
    press: 'the same by keyboard, where the focus goes on by itself',
    act: () => byKeys('Approve', '{Enter}{Enter}'),
    leaves: 'Sara · 4 · false · 1',
  },
  {
    press: 'a key that is held',
    // Holds Enter for four keydowns and then lets go. Those after the first are marked as repeats,
    // which the guard takes for a held key.
    act: () => byKeys('Approve', '{Enter>4/}'),
    leaves: 'Sara · 4 · false · 1',
  },
  {
    press: 'by keyboard, on the next person after going there',
    // The focus has gone on to Omar, and Tab takes it to Lina. Any key but Enter and Space makes
    // the guard forget the latest press, so this Enter counts.
    act: () => byKeys('Approve', '{Enter}{Tab}{Enter}'),
    leaves: 'Sara,Lina · 4 · false · 1',
  },
  {
    press: 'two on the words beside a box',
    // A press on the words stands for the box they belong to. The first box is gone by the second
    // press, which meets the next one.
    act: () => page.getByText('Done').first().dblClick(),
    leaves: ' · 3 · false · 1',
  },
  {
    press: 'two on "Pause"',
    // The element stays but its name turns from "Pause" to "Resume", and that alone makes it
    // another control.
    act: () => button('Pause').dblClick(),
    leaves: ' · 4 · true · 1',
  },
  {
    press: 'three quick ones on a pager',
    // The number in the button changes, but its `aria-label` doesn't, and the label is what the
    // guard compares. All three count: 1 + 3 = 4.
    act: () => button('Next month').tripleClick(),
    leaves: ' · 4 · false · 4',
  },
  {
    press: 'two on what sends a form',
    // Here place and name both stay the same; the second press is dropped because the button
    // submits.
    act: () => button('Add a month').dblClick(),
    leaves: ' · 4 · false · 2',
  },
  {
    press: 'one after the other',
    // Separate clicks each start the browser's click count at 1, and for a mouse the guard relies
    // on that count, however quickly they follow.
    act: async () => {
      await button('Approve').click();
      await button('Approve').click();
      await button('Pause').click();
      await button('Resume').click();
    },
    leaves: 'Sara,Omar · 4 · false · 1',
  },
  {
    press: 'after a lost answer, on the next person and on what undoes it',
    act: async () => {
      for (const name of ['Approve', 'Pause']) {
        await button(name).click();
        expectAnotherTry();
        // The next person's button has the same name, but "Pause" has become "Resume" by now. Both
        // second presses are dropped, which leaves Sara approved and the desk paused.
        await button(name === 'Pause' ? 'Resume' : name).click();
      }
    },
    leaves: 'Sara · 4 · true · 1',
  },
  {
    press: 'after a lost answer, elsewhere',
    // Each press lands farther than 24 pixels from the one before, so the doubt doesn't touch it.
    act: async () => {
      await button('Approve').click();
      expectAnotherTry();
      await button('Pause').click();
      expectAnotherTry();
      await button('Next month').click();
    },
    leaves: 'Sara · 4 · true · 2',
  },
  {
    press: 'after a lost answer, twice on what undoes it',
    act: async () => {
      await button('Pause').click();
      expectAnotherTry();
      await button('Resume').click();
      // The dropped press before this one has ended the doubt, so this one counts and the desk
      // runs again.
      await button('Resume').click();
    },
    leaves: ' · 4 · false · 1',
  },
  {
    press: 'after a lost answer and a look at what became of it, on what undoes it',
    act: async () => {
      await button('Pause').click();
      // Only the next reading of the clock is put back by ten seconds. The doubt then begins so
      // early that it is over when "Resume" is pressed.
      vi.spyOn(performance, 'now').mockReturnValueOnce(performance.now() - 10_000);
      expectAnotherTry();
      await button('Resume').click();
    },
    leaves: ' · 4 · false · 1',
  },
])('presses: $press', async ({ act, leaves }) => {
  onTestFinished(guardSecondPresses(document));
  await render(<Desk />);
  await act();
  // An `output` has the role of a status. The expected line is trimmed because the matcher
  // normalises the spaces of the text it reads.
  await expect.element(page.getByRole('status')).toHaveTextContent(leaves.trim());
});

test('after a lost answer, Enter in the same field sends again, though its button is a new one', async () => {
  onTestFinished(guardSecondPresses(document));
  const send = vi.fn();
  function Line() {
    const [tries, setTries] = useState(0);
    return (
      <form
        onSubmit={(event) => {
          event.preventDefault();
          send();
          // A new key makes React replace the button, so the guard sees another element at the
          // second Enter.
          setTries(tries + 1);
        }}
      >
        <input aria-label="Line" />
        <button key={tries} type="submit">
          Add
        </button>
      </form>
    );
  }
  await render(<Line />);
  await page.getByLabelText('Line').click();
  await userEvent.keyboard('{Enter}');
  expectAnotherTry();
  // Sooner, it would be the second press of a double one.
  await new Promise((done) => setTimeout(done, 600));
  // Presses by key are exempt from the doubt after a lost answer, and the wait is longer than the
  // 500 ms in which they would make a double press.
  await userEvent.keyboard('{Enter}');
  expect(send).toHaveBeenCalledTimes(2);
});

test('Enter sends at once what an arrow has just chosen', async () => {
  onTestFinished(guardSecondPresses(document));
  const send = vi.fn();
  await render(
    <form
      onSubmit={(event) => {
        event.preventDefault();
        send(new FormData(event.currentTarget).get('look'));
      }}
    >
      <input type="radio" name="look" value="formal" defaultChecked />
      <input type="radio" name="look" value="casual" />
      <button type="submit">Next</button>
    </form>,
  );
  page.getByRole('radio').first().element().focus();
  // The arrow chooses "casual", which is itself a click. Enter follows at once but is a different
  // key, so the guard doesn't take it for a second press.
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect(send).toHaveBeenCalledWith('casual');
});

test('on a phone, what comes back once a line is written takes no press from what it covers', async () => {
  // Every media query now matches. The `EventTarget` lets subscribers add and remove their
  // listeners as on a real list.
  vi.spyOn(window, 'matchMedia').mockReturnValue(
    Object.assign(new EventTarget(), { matches: true }) as MediaQueryList,
  );
  const Bubble = () =>
    !useWritesByTouch() && <div style={{ position: 'fixed', inset: 0 }}>Messages</div>;
  const send = vi.fn();
  await render(
    <main>
      <input aria-label="Line" />
      <button type="button" onClick={send}>
        Send
      </button>
      <Bubble />
    </main>,
  );
  page.getByLabelText('Line').element().focus();
  const bubble = page.getByText('Messages');
  // The layer covers the whole window, so "Send" can be pressed only once it has gone.
  await expect.element(bubble).not.toBeInTheDocument();
  // The press takes the focus from the field, which brings the layer back; the click has to reach
  // the button all the same.
  await button('Send').click();
  await expect.element(bubble).toBeVisible();
  expect(send).toHaveBeenCalledOnce();
});
