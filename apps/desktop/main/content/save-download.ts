import { createHash } from 'node:crypto';
import { writeFile } from 'node:fs/promises';

const GLB_MAGIC = 'glTF';
const NAMES_GLB = /\.glb(?:$|\?)/i;

/** Streams an answer to the disk. Rejects one that is cut short, or a page in place of a model. */
export async function saveDownload(key: string, answer: Response, path: string) {
  const digest = createHash('sha256');
  let size = 0;
  let beginning = '';
  async function* measured() {
    for await (const chunk of answer.body ?? []) {
      digest.update(chunk);
      size += chunk.length;
      beginning += String.fromCharCode(...chunk.subarray(0, GLB_MAGIC.length - beginning.length));
      yield chunk;
    }
  }
  await writeFile(path, measured());

  const declared = answer.headers.get('content-length');
  const isCutShort = declared !== null && Number(declared) !== size;
  const isNoModel = NAMES_GLB.test(key) && beginning !== GLB_MAGIC;
  if (isCutShort || isNoModel) throw new Error('incomplete or invalid download');
  return { size, sha256: digest.digest('hex') };
}
