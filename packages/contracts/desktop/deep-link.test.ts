/*
 * Checks which desktop links and routes are let through, and where an accepted link leads. Links
 * go through `parseDeepLink` and then `deepLinkPath`; routes go through `sanitizeRoute` alone.
 */
import { expect, test } from 'vitest';
import { deepLinkPath, parseDeepLink, sanitizeRoute } from './deep-link.ts';

/**
 * Exactly the shortest length allowed for a state and for a code, so it serves as both.
 */
const STATE = 's'.repeat(32);
/**
 * Fills the ignored query, so that only the total length decides: 2048 passes, 2049 does not.
 */
const padded = (length: number) => 'velkari://world/acme?x='.padEnd(length, 'x');

test.each([
  ['velkari://world/acme', '/acme'],
  ['velkari://world//acme/w%31/?room=ignored', '/acme/w1'],
  ['velkari://room/acme/r7', '/acme?room=r7'],
  ['velkari://room/acme/w1/r7', '/acme/w1?room=r7'],
  ['velkari://person/acme/P_1', '/acme?person=P_1'],
  ['velkari://meeting/acme/m3', '/app/acme/meetings?meeting=m3'],
  [padded(2048), '/acme'],
  [`velkari://auth/callback?state=${STATE}&code=${STATE}`, null],
  [`velkari://auth/callback?state=${STATE}&error=denied`, null],
])('%s is a link to %s', (raw, path) => {
  const link = parseDeepLink(raw);
  // The word "refused" keeps a link that failed to parse apart from a sign-in link, which parses
  // but has no path.
  expect(link ? deepLinkPath(link) : 'refused').toBe(path);
});

// Each row breaks one rule, such as the 81st letter of a company or an id too many.
test.each([
  padded(2049),
  'https://world/acme',
  'velkari://user@world/acme',
  'velkari://world:81/acme',
  'velkari://world/other/../acme',
  'velkari://world/acme/%2E',
  'velkari://world/acme?x=/..',
  'velkari://world/acme?x=\\',
  'velkari://world/acme%2Fapi',
  'velkari://world/acme/%E0',
  'velkari://world/Acme',
  'velkari://world/acme-',
  `velkari://world/${'a'.repeat(81)}`,
  'velkari://world/acme/w1/more',
  'velkari://room/acme',
  'velkari://room/acme/w1/r7/more',
  'velkari://meeting/acme',
  'velkari://settings/acme',
  `velkari://auth/callback?state=short&code=${STATE}`,
  'not a link',
  null,
])('%s is refused', (raw) => {
  expect(parseDeepLink(raw)).toBeNull();
});

// The slash counts towards the limit of 512. "/apiary" shows that a barred word must be a whole
// segment.
test.each([
  ['/', true],
  ['/app/x/work?tab=1', true],
  ['/apiary', true],
  [`/${'x'.repeat(511)}`, true],
  [`/${'x'.repeat(512)}`, false],
  ['//evil.example', false],
  ['/\\evil.example', false],
  ['/\t/evil.example', false],
  ['/api/v1', false],
  ['/Login', false],
  ['/oauth?x=1', false],
  ['app/x', false],
  [7, false],
])('the route %j is accepted: %s', (route, isAccepted) => {
  expect(sanitizeRoute(route)).toBe(isAccepted ? route : null);
});
