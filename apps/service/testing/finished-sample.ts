import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import { createService } from '#service/service.ts';

/** Its records lie around the time at which it was made: later, an appointment might have begun. */
const FRESH_FOR_MS = 5 * MINUTE_MS;

interface FinishedSample {
  madeAt: number;
  files: { path: string; content: Buffer }[];
}

let finished: Promise<FinishedSample> | undefined;

/** Fills a data directory with the sample company: ten times as fast as making it anew. */
export async function copySampleTo(directory: string): Promise<void> {
  const isFresh = finished && Math.abs(Date.now() - (await finished).madeAt) < FRESH_FOR_MS;
  if (!isFresh) finished = makeSample();
  for (const { path, content } of (await finished)?.files ?? []) {
    fs.mkdirSync(dirname(join(directory, path)), { recursive: true });
    fs.writeFileSync(join(directory, path), content);
  }
}

async function makeSample(): Promise<FinishedSample> {
  const madeAt = Date.now();
  const directory = fs.mkdtempSync(join(tmpdir(), 'velkari-sample-'));
  try {
    const dataFile = join(directory, 'service.sqlite');
    const options = { dataFile, origin: 'http://localhost', samplePassword: SAMPLE_PASSWORD };
    await (await createService(options)).dispose();
    const entries = fs.readdirSync(directory, { recursive: true, encoding: 'utf8' });
    const paths = entries.filter((path) => fs.statSync(join(directory, path)).isFile());
    const files = paths.map((path) => ({ path, content: fs.readFileSync(join(directory, path)) }));
    return { madeAt, files };
  } finally {
    fs.rmSync(directory, { recursive: true });
  }
}
