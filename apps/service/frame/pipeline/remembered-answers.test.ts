/*
 * Starts two services in turn on one data directory and sends each the same request with the same
 * `Idempotency-Key`. In between, once the first is disposed, it searches the SQLite files for the
 * key and the answer's secret.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { Area } from '#service/frame/area.ts';
import { randomSecret } from '#service/frame/secrets.ts';
import { startServiceIn, temporaryDirectory } from '#service/testing/data-directory.ts';
import { TestClient } from '#service/testing/test-client.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';

const secretsArea: Area = {
  name: 'secrets',
  // Each run of the handler makes a new secret, so a second run would show in the answer.
  mount: ({ company }) => void company.post('/secret', (c) => c.json({ secret: randomSecret() })),
};

test('a key repeated after a restart gets its first answer, which the file does not show', async () => {
  const directory = temporaryDirectory();
  const request = { method: 'POST', headers: { 'Idempotency-Key': randomSecret() } };
  const first = await startServiceIn(directory, secretsArea);
  const { headers } = await signInTo(first, 'owner');
  const ask = async (client: TestClient) => {
    for (const [name, value] of headers) client.headers.set(name, value);
    return (await client.send(`${COMPANY}/secret`, request)).json();
  };
  const { secret } = await ask(new TestClient(first));
  await first.dispose();

  for (const file of readdirSync(directory).filter((name) => name.includes('.sqlite'))) {
    // Latin-1 maps every byte to one character, so ASCII text can be found within binary data.
    const stored = readFileSync(join(directory, file), 'latin1');
    expect([secret, request.headers['Idempotency-Key']].some((text) => stored.includes(text))).toBe(
      false,
    );
  }
  const second = await startServiceIn(directory, secretsArea);
  expect(await ask(new TestClient(second))).toEqual({ secret: expect.stringContaining(secret) });
});
