import { expect, test } from 'vitest';
import { DAY_MS } from '#service/frame/clock.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, clock } = prepareVisits();

test('ten tabs of a support agent share one stream, and none stalls', async () => {
  const first = await newVisitor({ as: 'support' });
  const computer = first.context();
  let streams = 0;
  computer.on('request', (request) => {
    if (request.url().includes('/support/stream')) streams++;
  });
  for (let count = 0; count < 10; count++) {
    const tab = count === 0 ? first : await computer.newPage();
    await tab.goto(url('/app/sample'));
    await tab.getByRole('button', { name: 'Notifications' }).waitFor();
  }
  expect(streams).toBe(1);

  await first.close();
  await expect.poll(() => streams).toBe(2);

  const sessionStatus = async () =>
    (await computer.request.get(url('/api/v1/product/auth/session'))).status();
  expect(await sessionStatus()).toBe(200);
  await clock().advance(400 * DAY_MS);
  expect(await sessionStatus()).toBe(401);
});
