/*
 * Tests the VR keyboard by pressing its drawn keys and reading the text, the answers and the
 * places of the keys. `press` goes through `onCanvas`, while a few steps call the panel directly,
 * as closing it does. The language preference is shared by the tests and set back before each.
 */
import { beforeEach, expect, test } from 'vitest';
import { usePreferences } from '#core/preferences/preferences.ts';
import { onCanvas } from '#xr/panels/testing/on-canvas.ts';
import { XrKeyboardPanel } from './keyboard-panel.ts';

const speak = (language: 'en' | 'ar') => usePreferences.setState({ language });

beforeEach(() => speak('en'));

function press(keyboard: XrKeyboardPanel, ...ids: string[]): void {
  // `onCanvas` is called again for each id, because a press can change which keys there are and
  // what they do.
  for (const id of ids) onCanvas(keyboard).press(id);
}

test('typing, with one capital, up to the longest length, and taking back whole characters', async () => {
  const keyboard = new XrKeyboardPanel();
  const typing = keyboard.begin({ title: '', language: 'en', initial: '👋', maxLength: 5 });
  press(keyboard, 'shift', 'key:h', 'key:i', 'space');
  expect(keyboard.value).toBe('👋Hi ');
  // Four of five characters are taken, with the emoji counted as one, so only the dot still fits.
  keyboard.type('.com');
  expect(keyboard.value).toBe('👋Hi .');
  press(keyboard, 'backspace', 'backspace', 'backspace', 'backspace', 'backspace', 'key:q');
  expect(keyboard.value).toBe('q');
  press(keyboard, 'done');
  expect(await typing).toBe('q');
  expect(keyboard.value).toBe('');
});

test('a second request, closing and cancelling answer with nothing', async () => {
  const keyboard = new XrKeyboardPanel();
  // Each `begin` first finishes the request before it, so the first two are answered here and the
  // third by the cancel key.
  const requests = [1, 2, 3].map(() => keyboard.begin({ title: '', language: 'en', initial: 'x' }));
  press(keyboard, 'cancel');
  requests.push(keyboard.begin({ title: '', language: 'en', initial: 'x' }));
  keyboard.onClose();
  expect(await Promise.all(requests)).toEqual([null, null, null, null]);
});

test('what was not finished is there again, also on a new keyboard, unless it was cancelled', () => {
  const unfinished = new Map<string, string>();
  const open = (keptAs: string) => {
    const keyboard = new XrKeyboardPanel(unfinished);
    void keyboard.begin({ title: '', language: 'en', initial: 'old', keptAs });
    return keyboard;
  };
  const first = open('to Sara');
  press(first, 'key:e', 'key:r');
  first.onClose();
  // The text for Sara was kept on closing as "old" plus "er". Nothing was kept for Omar, so his
  // keyboard starts with the initial text.
  expect([open('to Omar').value, open('to Sara').value]).toEqual(['old', 'older']);
  // Cancelling empties the value before it finishes, and an empty value deletes the kept text.
  press(open('to Sara'), 'cancel');
  expect(open('to Sara').value).toBe('old');
});

test.each(['en', 'ar'] as const)(
  'keys follow their script, in a panel that is "%s"',
  (language) => {
    const keyboard = new XrKeyboardPanel();
    const order = (...ids: string[]) => {
      const { hits } = onCanvas(keyboard);
      // A missing key gives NaN, which leaves the ids in the order given. The calls below name
      // them in the wrong order, so a missing key fails the test.
      const x = (id: string) => hits.find((hit) => hit.id === `key:${id}`)?.rect.x ?? Number.NaN;
      return ids.toSorted((one, other) => x(one) - x(other)).join('');
    };
    speak(language);
    void keyboard.begin({ title: '', language: 'en' });
    expect([order('w', 'q'), order('2', '1')]).toEqual(['qw', '12']);
    press(keyboard, 'language');
    expect([order('ض', 'ص'), order('2', '1')]).toEqual(['صض', '12']);
    expect(onCanvas(keyboard).hits.some(({ id }) => id === 'shift')).toBe(false);
  },
);

test('addresses and passwords are typed in Latin letters, whatever the language', () => {
  const keyboard = new XrKeyboardPanel();
  void keyboard.begin({ title: '', language: 'ar', kind: 'email' });
  // The symbols key is pressed before the underscore, which the English layout does not have.
  press(keyboard, 'key:a', 'key:@', 'key:b', 'key:.com', 'symbols', 'key:_');
  expect(keyboard.value).toBe('a@b.com_');
  expect(onCanvas(keyboard).hits.some(({ id }) => id === 'language')).toBe(false);
});
