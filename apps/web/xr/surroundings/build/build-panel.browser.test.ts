/*
 * Draws the build panel on a canvas and checks the result through its reported problems and hit
 * regions. The tests press regions by id and draw again to see the effect. The language is a
 * shared preference, so each test sets the one it needs before drawing.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { usePreferences } from '#core/preferences/preferences.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { loadXrFonts } from '#xr/panels/panel-fonts.ts';
import { onCanvas } from '#xr/panels/testing/on-canvas.ts';
import { BUILD_PANELS, buildPanel, WITH_SELECTION } from '#xr/surroundings/testing/build-panels.ts';

// The layout depends on measured text, so the fonts must be there before the first drawing.
beforeAll(loadXrFonts);

test.each(['en', 'ar'] as const)('in "%s" nothing is cut or covered', (language) => {
  usePreferences.setState({ language });
  const problems = BUILD_PANELS.flatMap((panel) => onCanvas(panel).problems);
  expect(problems).toEqual([]);
});

test('a category narrows the choice, and a tile starts placing', () => {
  usePreferences.setState({ language: 'en' });
  const startPlacing = vi.fn();
  const panel = buildPanel({ startPlacing });
  const tilesOf = ({ hits }: ReturnType<typeof onCanvas>) =>
    hits.map(({ id }) => id).filter((id) => id.startsWith('asset:'));
  const all = tilesOf(onCanvas(panel));
  panel.scroll = 500;
  onCanvas(panel).press('cat:seating');
  expect([panel.scroll, panel.dirty]).toEqual([0, true]);
  const [first = ''] = tilesOf(onCanvas(panel));
  // The first seating tile was not in view before the press, so finding it now shows that the list
  // was really narrowed.
  expect(all).not.toContain(first);
  onCanvas(panel).press(first);
  expect(assetRegistry.get(startPlacing.mock.lastCall?.[0])?.category).toBe('seating');
});

test('what turns left stays on the left', () => {
  // In Arabic the order of the buttons could be mirrored, so the positions are compared in both
  // languages.
  for (const language of ['en', 'ar'] as const) {
    usePreferences.setState({ language });
    const { hits } = onCanvas(buildPanel(WITH_SELECTION));
    const x = (id: string) => hits.find((hit) => hit.id === id)?.rect.x ?? 0;
    expect(x('piece:left')).toBeLessThan(x('piece:right'));
  }
});
