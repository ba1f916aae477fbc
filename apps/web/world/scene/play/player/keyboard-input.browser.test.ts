/*
 * Dispatches DOM key events and checks three results: which key names `KeyboardInput` reports,
 * which keys count as held for walking, and whether the browser's own action was prevented.
 * `listen` sets up a canvas, a text field and an input whose window listeners are removed when the
 * test ends. Events bubble from their target to the window, so the target decides whether a key
 * belongs to the office or to what has the focus.
 */
import { expect, onTestFinished, test } from 'vitest';
import { KeyboardInput } from './keyboard-input.ts';

function listen() {
  const canvas = document.createElement('canvas');
  const field = document.createElement('input');
  document.body.append(canvas, field);
  const reported: string[] = [];
  const input = new KeyboardInput(
    canvas,
    (key) => reported.push(key),
    () => {},
  );
  onTestFinished(() => {
    input.dispose();
    document.body.replaceChildren();
  });
  /** True when the browser may still do its own thing. */
  const send = (type: string, init: KeyboardEventInit, target: Element = canvas) =>
    target.dispatchEvent(new KeyboardEvent(type, { ...init, bubbles: true, cancelable: true }));
  return { input, field, reported, send };
}

// What a row leaves out is expected not to happen: no report, no walking, no claim. A repeated W
// is held but not reported, while a repeated Ctrl+S is reported, because shortcuts return before
// the check for repeats. Cmd+A is reported but never held, or it would walk left.
test.each([
  { what: 'W', key: { key: 'W' }, reports: ['w'], forward: 1 },
  { what: 'a repeated W', key: { key: 'w', repeat: true }, forward: 1 },
  { what: 'W on an Arabic layout', key: { key: 'ص', code: 'KeyW' }, reports: ['w'], forward: 1 },
  { what: 'W on a French layout', key: { key: 'w', code: 'KeyZ' }, reports: ['w'], forward: 1 },
  { what: 'Down', key: { key: 'ArrowDown' }, reports: ['arrowdown'], forward: -1, claimed: true },
  {
    what: 'Ctrl+S held',
    key: { key: 's', ctrlKey: true, repeat: true },
    reports: ['s'],
    claimed: true,
  },
  { what: 'Cmd+A', key: { key: 'a', metaKey: true }, reports: ['a'] },
  { what: 'W in a field', key: { key: 'w' }, inField: true },
  { what: 'Ctrl+Z in a field', key: { key: 'z', ctrlKey: true }, inField: true },
  { what: 'Escape in a field', key: { key: 'Escape' }, inField: true, reports: ['escape'] },
  {
    what: 'Cmd+K in a field',
    key: { key: 'k', metaKey: true },
    inField: true,
    reports: ['k'],
    claimed: true,
  },
])('$what', ({ key, inField, reports = [], forward = 0, claimed = false }) => {
  const { input, field, reported, send } = listen();
  // `dispatchEvent` returns false once a listener has called `preventDefault`, which is how a
  // claimed key shows.
  expect(send('keydown', key, inField ? field : undefined)).toBe(!claimed);
  expect(reported).toEqual(reports);
  expect(input.axis()).toEqual({ x: 0, z: forward });
});

test('no key stays held: not one released in a field, in another window or behind a dialog', () => {
  const { input, field, send } = listen();
  const endings = [
    () => send('keyup', { key: 'D' }, field),
    () => send('keyup', { key: 'Meta' }),
    () => window.dispatchEvent(new Event('blur')),
    () => input.setActive(false),
  ];
  for (const end of endings) {
    send('keydown', { key: 'd' });
    input.setActive(true);
    expect(input.axis().x).toBe(1);
    end();
    expect(input.axis().x).toBe(0);
  }
  // The last ending left the input inactive, so Shift is still reported but not held.
  send('keydown', { key: 'Shift' });
  expect(input.running).toBe(false);
});

test('what has the focus beside the office keeps the keys that it uses', () => {
  const { input, send } = listen();
  const button = document.body.appendChild(document.createElement('button'));
  expect(send('keydown', { key: ' ' }, button)).toBe(true);
  // The button's listener runs before the one on the window, which then finds `defaultPrevented`
  // set and ignores the key.
  button.addEventListener('keydown', (event) => event.preventDefault());
  send('keydown', { key: 'ArrowUp' }, button);
  expect(input.axis().z).toBe(0);

  const messages = document.body.appendChild(document.createElement('div'));
  // A paragraph of 50 px in a box of 20 px overflows, and both that and the `overflow` style are
  // needed to count as a scroller.
  messages.style.cssText = 'overflow: auto; height: 20px';
  messages.innerHTML = '<p style="height: 50px">Good morning</p>';
  for (const key of ['ArrowUp', ' ']) {
    expect(send('keydown', { key }, messages.querySelector('p') ?? messages)).toBe(true);
  }
  // With the focus on the body, the last place pressed decides who gets the arrow keys.
  messages.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  expect(send('keydown', { key: 'ArrowUp' }, document.body)).toBe(true);
  expect(input.axis().z).toBe(0);
  // The removed box is still the last place pressed, but without layout it no longer scrolls, so
  // the arrow walks again.
  messages.remove();
  send('keydown', { key: 'ArrowUp' }, document.body);
  expect(input.axis().z).toBe(1);
});

test('under a dialog only Escape and Ctrl+K are heard', () => {
  const { input, reported, send } = listen();
  // `ariaModal` is reflected as the `aria-modal` attribute, by which the input looks for a dialog.
  document.body.append(Object.assign(document.createElement('div'), { ariaModal: 'true' }));
  for (const key of ['w', 'Delete', 'Escape']) send('keydown', { key });
  send('keydown', { key: 'k', ctrlKey: true });
  expect([reported, input.axis().z]).toEqual([['escape', 'k'], 0]);
});
