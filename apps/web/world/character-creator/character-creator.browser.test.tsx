/*
 * Drives the whole creator in a browser through a host source whose save and close are mocks, and
 * checks saving, undo, keyboard use, outfits, a missing wardrobe and the timing of portrait
 * updates. openCreator renders a new creator with the casual look and empties the shared set of
 * portrayed looks. A stub in place of the portrait fills that set, and the spied wardrobe module
 * lets one test make loading fail.
 */
import '#core/kit/styles/base.css';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import { loadWardrobeCatalog } from '#world/avatar/wardrobe.ts';
import { CharacterCreator } from './character-creator.tsx';
import type { CreatorSource } from './creator-source.ts';

/**
 * Hoisted because vi.mock factories are moved above the module's ordinary code. The set compares
 * by identity, so rendering again with the same recipe object adds nothing and its size counts the
 * looks handed over.
 */
const portrayed = vi.hoisted(() => new Set<CharacterRecipe>());

// The portrait has its own tests, and drawing it in software would slow every key press.
vi.mock('./portrait/portrait-preview.tsx', () => ({
  PortraitPreview({ appearance }: { appearance: CharacterRecipe }) {
    portrayed.add(appearance);
    return null;
  },
}));

vi.mock('#world/avatar/wardrobe.ts', { spy: true });

const button = (name: string) => page.getByRole('button', { name, exact: true });
const tab = (name: string) => page.getByRole('tab', { name });
const tile = (name: string) => page.getByRole('radio', { name, exact: true });
const expectChosen = (name: string) => expect.element(tile(name)).toBeChecked();
const expectText = (text: string) => expect.element(page.getByText(text)).toBeVisible();

async function openCreator() {
  const save = vi.fn<CreatorSource['save']>().mockResolvedValue();
  const source = { initial: lookPresetAppearance('casual'), title: 'Guide', save, close: vi.fn() };
  portrayed.clear();
  await render(<CharacterCreator source={source} />);
  return source;
}

test('a refused save keeps what was chosen, and an accepted one is the new baseline', async () => {
  const { save, close } = await openCreator();
  save.mockRejectedValueOnce(new Error('This character is locked.'));
  await tile('Gulf man').click();
  // Escape with unsaved changes brings up the question about leaving, and the 'Save' clicked next
  // belongs to it. The toolbar's own button reads 'Save appearance'.
  await userEvent.keyboard('{Escape}');
  await button('Save').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('This character is locked.');
  await expectChosen('Gulf man');
  await expectText('Unsaved changes');

  await button('Save appearance').click();
  await expectText('No changes');
  expect(save).toHaveBeenLastCalledWith({ ...lookPresetAppearance('gulf'), outfitId: null });
  expect(page.getByRole('alert').query()).toBeNull();
  // The saved look is the baseline now, so stepping back to the casual one counts as a change.
  await button('Undo (Ctrl+Z)').click();
  await expectText('Unsaved changes');
  expect(close).not.toHaveBeenCalled();
});

test('with the keyboard alone: choose, undo, redo, and think again about leaving', async () => {
  const { close } = await openCreator();
  await userEvent.keyboard('{Tab}{Enter}');
  tile('Light').element().focus();
  await userEvent.keyboard('{ArrowRight}{ArrowRight}');
  await expectChosen('Tan');
  // Ctrl+Z steps from Tan to Medium. The second press has Alt held as well and must not count, or
  // the tone would go back beyond Medium.
  await userEvent.keyboard('{Control>}z{Alt>}z{/Alt}{/Control}');
  await expectChosen('Medium');
  await userEvent.keyboard('{Control>}{Shift>}z{/Shift}{/Control}');
  await expectChosen('Tan');
  // On an Arabic layout the Z key yields another letter as its key, so the shortcut has to
  // recognise the physical code KeyZ.
  const onArabicKeyboard = { key: 'ئ', code: 'KeyZ', ctrlKey: true, bubbles: true };
  document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', onArabicKeyboard));
  await expectChosen('Medium');

  await userEvent.keyboard('{Tab}{End}{Control>}z{/Control}');
  await expectText('190 cm');
  await userEvent.keyboard('{Escape}');
  await expect.element(button('Keep editing')).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('slider')).toHaveFocus();
  expect(close).not.toHaveBeenCalled();
  // Escape asks again with the focus on 'Keep editing'; Tab moves to 'Discard changes' and Enter
  // leaves.
  await userEvent.keyboard('{Escape}{Tab}{Enter}');
  expect(close).toHaveBeenCalledOnce();
});

test('a complete outfit locks the pieces until one switches back to them', async () => {
  const { save } = await openCreator();
  await button('Clothes').click();
  await tab('Complete outfits').click();
  await tile('Velkari green suit').click();
  await tab('Tops').click();
  expect(page.getByRole('radiogroup').query()).toBeNull();
  await button('Switch to separate pieces').click();
  await expectChosen('Hoodie');
  expect(tile('None').query()).toBeNull();

  await expect.element(page.getByLabelText('Custom colour')).toHaveValue('#d9993c');
  await button('#20bd8b').click();
  await expect.element(button('#20bd8b')).toHaveAttribute('aria-pressed', 'true');
  await tab('Bottoms').click();
  await tile('Trousers').click();
  await button('Save appearance').click();
  expect(save.mock.lastCall?.[0]).toMatchObject({
    outfitId: null,
    wardrobe: { top: 'top-hoodie', bottom: 'bottom-trousers' },
    colors: { top: '#20bd8b' },
  });
});

test('without the wardrobe the creator says so, and hair can still be changed', async () => {
  vi.mocked(loadWardrobeCatalog).mockRejectedValueOnce(new Error('offline'));
  await openCreator();
  await expect.element(page.getByRole('alert')).toHaveTextContent('wardrobe could not be loaded');
  await button('Clothes').click();
  await expect.element(tab('Tops')).toHaveAttribute('aria-selected', 'true');
  expect(page.getByRole('radiogroup').element()).toBeEmptyDOMElement();
  await button('Hair').click();
  await tile('Bob').click();
  await expectChosen('Bob');
});

test('a choice reaches the portrait without a wait, a drag only once it pauses', async () => {
  await openCreator();
  await button('Body').click();
  // With these timers faked, the pause that ends a drag comes only when the test advances them.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    await tile('Deep').click();
    await userEvent.keyboard('{Tab}{ArrowRight}{ArrowRight}{ArrowRight}');
    // The starting look and the one with the deep skin tone. The three height changes are still
    // held back.
    expect(portrayed.size).toBe(2);
    vi.advanceTimersByTime(120);
  } finally {
    vi.useRealTimers();
  }
  // Three presses raise the height from 0.5 to 0.56 but add a single look: the two heights in
  // between never reached the portrait.
  await expect.poll(() => [...portrayed].map(({ body }) => body.height)).toEqual([0.5, 0.5, 0.56]);
});
