import { fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expectSuccess } from '#core/service/api-error.ts';
import type { Figure } from '#tests/support/figures/figure.ts';

const RECEIVER = new URL('../support/figures/upload-receiver.ts', import.meta.url);
const UPLOAD_BYTES = 100 * 1024 * 1024;

/** What a 100 MiB upload adds to the service's memory, beside a bare server that pipes it to disk. */
export async function measure(): Promise<Figure[]> {
  const baseline = await addedMegabytes('bare');
  return [{ name: 'service.upload', value: await addedMegabytes('service'), unit: 'MB', baseline }];
}

async function addedMegabytes(kind: 'service' | 'bare'): Promise<number> {
  const folder = await mkdtemp(join(tmpdir(), 'velkari-'));
  const receiver = fork(RECEIVER, [folder, kind]);
  const nextNumber = async (): Promise<number> => (await once(receiver, 'message'))[0];
  try {
    const address = `http://localhost:${await nextNumber()}/api/v1/upload`;
    const peakAfter = async (size: number) => {
      await expectSuccess(await fetch(address, { method: 'POST', body: new Uint8Array(size) }));
      receiver.send('peak');
      return nextNumber();
    };
    // The first leaves the start behind, the second shows the process at rest.
    await peakAfter(1);
    const atRest = await peakAfter(1);
    return ((await peakAfter(UPLOAD_BYTES)) - atRest) / 1e6;
  } finally {
    receiver.kill();
    await rm(folder, { recursive: true, force: true });
  }
}
