/*
 * Draws the build window on a canvas for several controller states and checks what comes out:
 * problems of layout, the areas that can be pressed and where they lie. Each call of onCanvas
 * draws the panel anew, so a test has to draw again after a press to see its effect. The language
 * is a shared preference, which every test sets for itself.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { usePreferences } from '#core/preferences/preferences.ts';
import { assetRegistry } from '#world/model/catalogue/asset-registry.ts';
import { onCanvas } from '#xr/panels/testing/on-canvas.ts';
import { loadXrFonts } from '#xr/rules/panel-fonts.ts';
import { BuildPanel } from './build-panel.ts';
import type { XrBuildController } from './xr-build-controller.ts';

type State = { [Name in keyof XrBuildController]?: unknown };

/** The window of a controller in this state. */
function panelOf(state: State = {}): BuildPanel {
  const panel = new BuildPanel();
  panel.controller = {
    busy: () => false,
    publishing: () => false,
    dirty: () => true,
    canUndo: () => true,
    canRedo: () => false,
    selected: () => null,
    placing: () => undefined,
    ...state,
  } as unknown as XrBuildController;
  return panel;
}

/**
 * A function, as the controller's "placing" is one too: the sofa is looked up when the panel asks
 * for it.
 */
const SOFA = () => assetRegistry.get('VK-SF-001');
const STATES: Record<string, State> = {
  'at rest': {},
  'with a selection': {
    selected: () => ({ name: 'Height-adjustable executive desk with drawers' }),
  },
  'while placing': { placing: SOFA },
  'while publishing': { publishing: () => true, dirty: () => false },
};

// Text has other widths in a fallback font, so the check for cut text needs the real ones first.
beforeAll(loadXrFonts);

test.each(['en', 'ar'] as const)('in "%s" nothing is cut or covered', (language) => {
  usePreferences.setState({ language });
  const problems = Object.values(STATES).flatMap((state) => onCanvas(panelOf(state)).problems);
  expect(problems).toEqual([]);
});

test('a category narrows the choice, and a tile starts placing', () => {
  usePreferences.setState({ language: 'en' });
  const startPlacing = vi.fn();
  const panel = panelOf({ startPlacing });
  const tilesOf = ({ hits }: ReturnType<typeof onCanvas>) =>
    hits.map(({ id }) => id).filter((id) => id.startsWith('asset:'));
  const all = tilesOf(onCanvas(panel));
  // Any place but the top will do, to show that choosing a category scrolls back to 0.
  panel.scroll = 500;
  onCanvas(panel).press('cat:seating');
  expect([panel.scroll, panel.dirty]).toEqual([0, true]);
  // This tile was missing from the first drawing, so the category brought in new ones and did not
  // merely drop some.
  const [first = ''] = tilesOf(onCanvas(panel));
  expect(all).not.toContain(first);
  onCanvas(panel).press(first);
  expect(assetRegistry.get(startPlacing.mock.lastCall?.[0])?.category).toBe('seating');
});

test('what turns left stays on the left', () => {
  // Arabic is laid out from right to left, which would swap the two buttons if they followed the
  // text.
  for (const language of ['en', 'ar'] as const) {
    usePreferences.setState({ language });
    const { hits } = onCanvas(panelOf(STATES['with a selection']));
    const x = (id: string) => hits.find((hit) => hit.id === id)?.rect.x ?? 0;
    expect(x('piece:left')).toBeLessThan(x('piece:right'));
  }
});
