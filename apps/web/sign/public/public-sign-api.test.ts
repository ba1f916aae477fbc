/*
 * Checks, with a fetcher that answers 204 without a body, that logging out resolves to undefined.
 */
import { expect, test } from 'vitest';
import { SignPublicClient } from './public-sign-api.ts';

test('a signer leaves although the answer is empty', async () => {
  const client = new SignPublicClient('/', async () => new Response(null, { status: 204 }));
  await expect(client.logout('session')).resolves.toBeUndefined();
});
