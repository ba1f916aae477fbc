/*
 * Checks the administration's page on the security policy in two ways. The first journey reads the
 * policy of the running service after one failed request; the second puts an invented answer in
 * its place, to show values that the first one does not, in Arabic and in the dark theme.
 */
import { expect, test } from 'vitest';
import type { SecurityPolicy } from '#contracts/company/admin.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

const SECURITY_PAGE = '/app/sample/admin/access/security';

test('an administrator reads the security policy, at the second try', async () => {
  const page = await newVisitor({ as: 'admin' });
  // Just one request is cut off, so the click on "Try again" reaches the service.
  await page.route('**/admin/security', (route) => route.abort(), { times: 1 });
  await page.goto(url('/app/sample/admin'));
  await page.getByRole('main').getByRole('link', { name: 'Security', exact: true }).click();
  await expectAddress(page, SECURITY_PAGE);
  await page.getByRole('button', { name: 'Try again' }).click();

  // Polls, because the values appear only after the second request. Their order is part of the
  // check.
  await expect
    .poll(() => page.getByRole('definition').allTextContents())
    .toEqual([
      'At least 8 characters',
      'Not available',
      'Available',
      'Any domain',
      'Not available',
      '30 days',
      '—',
    ]);
  expect(await accessibilityFaults(page)).toEqual([]);
  await page.getByRole('link', { name: 'My security settings' }).click();
  await expectAddress(page, '/app/sample/settings?section=access');
});

test('a stricter policy than the local one reads well in Arabic', async () => {
  const page = await newVisitor({ as: 'admin', language: 'ar', theme: 'dark' });
  // The contract's type keeps this invented answer in step with what the service may send. The
  // null limit is expected to show as a dash below.
  const json: SecurityPolicy = {
    passwordPolicy: { minLength: 12 },
    mfa: 'required',
    googleAvailable: false,
    googleHostedDomains: ['a.example', 'b.example'],
    passkeys: 'available',
    sessions: { productSessionMaxAgeHours: null, idleTimeoutMinutes: 90 },
  };
  await page.route('**/admin/security', (route) => route.fulfill({ json }));
  await page.goto(url(SECURITY_PAGE));

  // The domains are set from left to right within the Arabic page, which keeps the list in its
  // order.
  expect(await page.locator('dd [dir="ltr"]').textContent()).toBe('a.example, b.example');
  expect(await page.getByRole('definition').allTextContents()).toEqual(
    expect.arrayContaining(['إلزامي', '—', '90 دقيقة']),
  );
  expect(await accessibilityFaults(page)).toEqual([]);
});
