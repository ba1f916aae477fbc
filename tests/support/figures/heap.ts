/*
 * Takes a heap snapshot over DevTools, joins its chunks into one JSON text and sums the sizes of
 * the nodes that hold data.
 */
import type { CDPSession } from 'playwright';

/**
 * The last branch also takes in types such as `concatenated string`.
 */
const DATA_TYPE = /^(object|array|closure|.*string)$/;

interface HeapSnapshot {
  snapshot: { meta: { node_fields: string[]; node_types: [string[]] } };
  nodes: number[];
  strings: string[];
}

/** Objects, texts and buffers; not machine code, which grows for as long as the compiler learns. */
export async function keptDataBytes(devtools: CDPSession): Promise<number> {
  const chunks: string[] = [];
  const collect = ({ chunk }: { chunk: string }) => chunks.push(chunk);
  devtools.on('HeapProfiler.addHeapSnapshotChunk', collect);
  await devtools.send('HeapProfiler.takeHeapSnapshot');
  devtools.off('HeapProfiler.addHeapSnapshotChunk', collect);

  const { snapshot, nodes, strings }: HeapSnapshot = JSON.parse(chunks.join(''));
  const { node_fields: fields, node_types: types } = snapshot.meta;
  let bytes = 0;
  // Nodes lie flat in one array, `fields.length` numbers each; a name is an index into `strings`,
  // a type one into `types[0]`.
  for (let at = 0; at < nodes.length; at += fields.length) {
    const read = (field: string) => nodes[at + fields.indexOf(field)] ?? 0;
    const isBuffer = strings[read('name')] === 'system / JSArrayBufferData';
    if (isBuffer || DATA_TYPE.test(types[0][read('type')] ?? '')) bytes += read('self_size');
  }
  return bytes;
}
