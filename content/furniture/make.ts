/*
 * Makes the catalogue's pieces in several child processes, writes their records to one JSON file,
 * then deletes files that no record names. The children draw ids from one shared array, so a slow
 * piece holds up only its own child. A failed piece rejects the whole run before the records are
 * written or anything is deleted.
 */
import { fork } from 'node:child_process';
import { readdir, rm, writeFile } from 'node:fs/promises';
import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';
import { times } from '#content/furniture/kit/lists.ts';
import { publicPath } from '#content/shared/public-folder.ts';
import type { AssetDefinition } from '#rules/office/catalogue/asset-pack.ts';
import { PACK_ADDRESS } from './asset-record.ts';
import { CATALOGUE } from './catalogue.ts';

const MAX_WORKBENCHES = 6;
const WORKBENCH = fileURLToPath(new URL('./workbench.ts', import.meta.url));
/** Modelling makes millions of short-lived points; with room for them it takes a third less time. */
const ROOMY_NURSERY = '--min-semi-space-size=64';
const RECORDS = new URL(
  import.meta.resolve('#rules/office/catalogue/furniture-assets.generated.json'),
);

export async function make(): Promise<void> {
  const waiting = CATALOGUE.map(({ id }) => id);
  const benches = times(Math.min(MAX_WORKBENCHES, availableParallelism()), () =>
    workThrough(waiting),
  );
  // Pieces arrive grouped by child; looking them up by id puts the records back in catalogue
  // order, whichever child was quicker.
  const made = new Map((await Promise.all(benches)).flat().map((asset) => [asset.id, asset]));
  const assets = CATALOGUE.flatMap(({ id }) => made.get(id) ?? []);
  await writeFile(RECORDS, `[\n${assets.map((asset) => JSON.stringify(asset)).join(',\n')}\n]\n`);
  await removeLeftovers(assets);
}

/** Takes pieces off the shared list, one at a time, until it is empty. */
function workThrough(waiting: string[]): Promise<AssetDefinition[]> {
  return new Promise((resolve, reject) => {
    const assets: AssetDefinition[] = [];
    const bench = fork(WORKBENCH, { execArgv: [...process.execArgv, ROOMY_NURSERY] });
    // The piece in hand, undefined once the list is empty. If the child exits while it is still
    // set, the piece was never finished, and the exit handler rejects with its id.
    let id: string | undefined;
    const takeNext = () => {
      id = waiting.shift();
      // Closing the channel lets an idle child end by itself, and that exit resolves the promise.
      if (id) bench.send(id);
      else bench.disconnect();
    };
    bench.on('message', (asset: AssetDefinition) => {
      assets.push(asset);
      takeNext();
    });
    bench.on('error', reject);
    bench.on('exit', () => (id ? reject(new Error(`${id} could not be made`)) : resolve(assets)));
    takeNext();
  });
}

/** Files are overwritten rather than cleared first, so a running office never misses one. */
async function removeLeftovers(assets: readonly AssetDefinition[]): Promise<void> {
  const wanted = new Set(
    assets.flatMap(({ model, thumbnail, lod = [] }) => [
      model,
      thumbnail,
      ...lod.map((level) => level.model),
    ]),
  );
  // Looks exactly one level down, so the pack folder must hold nothing but folders.
  for (const folder of await readdir(publicPath(PACK_ADDRESS))) {
    for (const file of await readdir(publicPath(`${PACK_ADDRESS}/${folder}`))) {
      const address = `${PACK_ADDRESS}/${folder}/${file}`;
      if (!wanted.has(address)) await rm(publicPath(address));
    }
  }
}
