// Forked by the bench: takes one order for each walker, and answers with the delay of their steps.
import { once } from 'node:events';
import { setTimeout as sleep } from 'node:timers/promises';
import type { ServerFrame } from '#contracts/office/live.ts';
import { STEP_MS, Walker, type WalkerOrder } from './walker.ts';

/** They all come in by one door, and have spread over the hall when the measuring begins. */
const SPREADING_MS = 6000;
const MEASURING_MS = 8000;
const GOLDEN_ANGLE = 2.39996;
/** A step is marked with the time at which it was due, scaled to pass for a rotation. */
const MS_PER_MARK = 10_000;

const orders: WalkerOrder[] = (await once(process, 'message'))[0];
const walkers: Walker[] = [];
for (const [index, order] of orders.entries()) {
  walkers.push(await Walker.enter(order, index * GOLDEN_ANGLE));
}
for (const walker of walkers) await walker.joinVoice();

const startedAt = performance.now();
const elapsedMs = () => performance.now() - startedAt;
const delays: number[] = [];
let newestSeenMs = 0;
walkers.at(-1)?.live.on('message', (data) => noteDelays(JSON.parse(String(data))));

await Promise.all(walkers.map((walker, index) => walk(walker, (index / walkers.length) * STEP_MS)));
do {
  if (walkers.some(({ isCutOff }) => isCutOff)) throw new Error('A walker was cut off.');
  await sleep(STEP_MS);
} while (newestSeenMs < SPREADING_MS + MEASURING_MS);
process.send?.(delays.sort((a, b) => a - b)[Math.floor(delays.length * 0.95)]);

async function walk(walker: Walker, firstStepMs: number): Promise<void> {
  const endMs = SPREADING_MS + MEASURING_MS + 2 * STEP_MS;
  for (let step = 1, dueMs = firstStepMs; dueMs < endMs; step++, dueMs += STEP_MS) {
    if (dueMs > elapsedMs()) await sleep(dueMs - elapsedMs());
    walker.step(step, dueMs / MS_PER_MARK);
  }
}

function noteDelays({ type, payload }: ServerFrame): void {
  if (type !== 'player.movements') return;
  for (const { rotation = 0 } of payload.players) {
    const dueMs = rotation * MS_PER_MARK;
    if (dueMs > SPREADING_MS) delays.push(elapsedMs() - dueMs);
    newestSeenMs = Math.max(newestSeenMs, dueMs);
  }
}
