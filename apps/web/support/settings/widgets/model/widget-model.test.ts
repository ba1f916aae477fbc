/*
 * Runs the widget model from default settings through validation to the preview, without rendering
 * anything. withLauncher builds named settings with a few launcher fields changed, and the tests
 * then check the colours shown, the steps flagged, the preview config and which addresses may be
 * framed.
 */
import { expect, test } from 'vitest';
import type { LauncherAppearance } from '#contracts/support/widget.ts';
import { formatContrastRatio, launcherContrast } from './launcher-contrast.ts';
import { buildPreviewConfig, previewTarget } from './preview-config.ts';
import { addPageRule, addStarter } from './starters.ts';
import { validateWidgetSettings, widgetStepProblems } from './widget-problems.ts';
import { defaultLauncher, defaultStarters, defaultWidgetSettings } from './widget-settings.ts';

const withLauncher = (more: Partial<LauncherAppearance>) => ({
  ...defaultWidgetSettings(),
  name: 'Shop',
  appearance: { launcher: { ...defaultLauncher(), ...more } },
});

// A failing foreground is replaced, a missing one is chosen automatically, and a background that
// is no hex colour falls back. toMatchObject compares only the fields a row lists.
test.each([
  [{ foreground: '#0f7a52' }, { level: 'fail', replaced: true, foreground: '#ffffff' }],
  [{ background: '#ffee00' }, { level: 'aa', automatic: true, foreground: '#000000' }],
  [{ background: 'red' }, { background: '#0f7a52' }],
])('the launcher %o is shown as %o', (colours, shown) => {
  expect(launcherContrast(withLauncher(colours))).toMatchObject(shown);
});

test('a ratio is never rounded up', () => {
  // Ordinary rounding would turn 2.99 into 3.0 and make it look as if it reached a 3:1 minimum.
  expect([2.99, 21].map(formatContrastRatio)).toEqual(['2.9', '21.0']);
});

test('what is unfinished marks its step and stays out of the preview; the unknown travels along', () => {
  const settings = withLauncher({
    mobile: { ...defaultLauncher().mobile, offsetX: 12.5 },
    glow: 1,
  });
  // The baseline has no problem, so each flag below comes from the changes made here. It needs the
  // name from withLauncher, since the default name is empty.
  expect(validateWidgetSettings(withLauncher({})).any).toBe(false);
  settings.privacyUrl = 'http://shop.example';
  settings.experience.starters = addStarter(defaultStarters());
  // The two rules become page-1, whose match is valid once trimmed, and page-2, whose '/a*' is
  // invalid. The id 'gone' belongs to no starter and must drop out.
  settings.experience.contexts = addPageRule(addPageRule([])).map((rule, index) => ({
    ...rule,
    match: index ? '/a*' : ' /pricing ',
    starterIds: ['gone', 'help'],
  }));

  const steps = Object.entries(widgetStepProblems(validateWidgetSettings(settings)));
  expect(steps.filter(([, flag]) => flag).map(([step]) => step)).toEqual([
    'launcher',
    'experience',
    'privacy',
  ]);
  const config = buildPreviewConfig(settings, null, null);
  expect(config).not.toHaveProperty('allowedDomains');
  // 12.5 is not a whole number, so the preview shows 16 instead, while the unknown `glow` passes
  // through.
  expect(config).toMatchObject({
    privacyUrl: null,
    appearance: { launcher: { glow: 1, mobile: { offsetX: 16 } } },
    experience: {
      starters: defaultStarters(),
      contexts: [{ id: 'page-1', match: '/pricing', starterIds: ['help'] }],
    },
  });
});

// The stated origin must match the address, and plain http passes only for the loopback row. The
// last row has a matching origin of 'null', so the comparison alone would not refuse it.
test.each([
  ['https://chat.example/preview', 'https://chat.example', true],
  ['http://127.0.0.1:9/preview', 'http://127.0.0.1:9', true],
  ['https://other.example/preview', 'https://chat.example', false],
  ['http://chat.example/preview', 'http://chat.example', false],
  ['javascript:alert(1)', 'null', false],
])('%s, said to be of %s, is framed: %s', (url, origin, isFramed) => {
  expect(previewTarget({ url, origin }) !== null).toBe(isFramed);
});
