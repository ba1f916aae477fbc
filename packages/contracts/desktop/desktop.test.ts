/*
 * Checks how versions are ordered, what an update answer means for an installed 1.4.0, and how
 * stored settings are cleaned. The ordering test compares each version with the whole list; the
 * two update tables then fix single decisions that depend on such comparisons.
 */
import { expect, test } from 'vitest';
import { DEFAULT_DESKTOP_SETTINGS, sanitizeDesktopSettings } from './desktop.ts';
import { acceptableUpdate, compareVersions, updateRequirement } from './desktop-updates.ts';

test('versions sort from nonsense over pre-releases to releases', () => {
  const preReleases = ['1', 'alpha', 'alpha.1', 'beta.2', 'beta.10', 'rc.1'];
  // The order of this list is the expectation. "1000000.0.0" stands below "0.0.1", so a part that
  // large counts as nonsense, and "beta.2" before "beta.10" demands comparison by number, not as
  // text.
  const rising = [
    '1000000.0.0',
    '0.0.1',
    ...preReleases.map((tag) => `1.2.3-${tag}`),
    '1.2.3',
    '1.10.0',
  ];
  for (const [low, one] of rising.entries()) {
    // The result must be exactly -1, 0 or 1: the entry at index 2 against the one at 5 gives
    // Math.sign(-3), which is -1.
    const ranks = rising.map((other) => compareVersions(one, other));
    expect(ranks, one).toEqual(rising.map((_, high) => Math.sign(low - high)));
  }
  expect(compareVersions(' v1.2.3 ', '1.2.3+build.7')).toBe(0);
});

test.each([
  [{ minimumVersion: '1.4.0' }, 'none'],
  [{ minimumVersion: '1.4.1' }, 'mandatory'],
  [{ minimumVersion: '1.0.0', latestVersion: '1.5.0' }, 'optional'],
  [{ minimumVersion: '1.0.0', apiCompatibility: 2 }, 'incompatible-api'],
])('for 1.4.0 the answer %o makes an update %s', (answer, requirement) => {
  expect(updateRequirement('1.4.0', { apiCompatibility: 1, ...answer })).toBe(requirement);
});

test.each([
  ['1.4.1', 'stable', true],
  ['1.4.0', 'beta', false],
  ['1.3.9', 'beta', false],
  ['2.0.0-beta.1', 'stable', false],
  ['2.0.0-beta.1', 'beta', true],
  ['newest', 'beta', false],
] as const)('1.4.0 takes %s on the channel %s: %s', (offered, channel, isTaken) => {
  expect(acceptableUpdate('1.4.0', offered, channel)).toBe(isTaken);
});

test('a bad setting falls back to its default and takes no good one along', () => {
  // Only graphics holds an allowed value, and the unknown key must vanish.
  const stored = {
    closeBehavior: 'vanish',
    launchAtLogin: 'yes',
    renderer: 'x',
    graphics: 'low',
    a: 1,
  };
  expect(sanitizeDesktopSettings(stored)).toEqual({ ...DEFAULT_DESKTOP_SETTINGS, graphics: 'low' });
  // typeof null is "object", so null reaches the spread, which makes an empty object of it.
  expect(sanitizeDesktopSettings(null)).toEqual(DEFAULT_DESKTOP_SETTINGS);
});
