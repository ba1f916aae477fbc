import { writePublicFile } from '#content/shared/public-folder.ts';
import { CATALOGUE } from './catalogue.ts';
import { produce } from './produce.ts';

// One of the processes that make the pack: it is sent a piece's id and answers with its record.
process.on('message', async (id) => {
  const piece = CATALOGUE.find((candidate) => candidate.id === id);
  if (!piece) throw new Error(`The catalogue has no piece ${id}`);
  const { asset, files } = await produce(piece);
  for (const [address, bytes] of files) await writePublicFile(address, bytes);
  process.send?.(asset);
});
