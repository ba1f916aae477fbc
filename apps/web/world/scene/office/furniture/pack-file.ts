/** What the files of our own pack consist of. `content/furniture/output/glb.ts` writes them. */
export interface PackFile {
  nodes: Array<{ name: string; mesh: number; scale?: [number, number, number] }>;
  meshes: Array<{ primitives: Primitive[] }>;
  materials: MaterialNotes[];
  accessors: Accessor[];
  bufferViews: Array<{ byteOffset: number; byteLength: number; byteStride?: number }>;
  /**
   * A texture leads to its image by `source`, and the image to its encoded bytes by `bufferView`.
   */
  textures?: Array<{ source: number }>;
  images?: Array<{ name: string; mimeType: string; bufferView: number }>;
  binary: Uint8Array;
}

export interface Primitive {
  /**
   * These numbers, like `indices`, are places in `accessors`; `material` is a place in
   * `materials`.
   */
  attributes: { POSITION: number; NORMAL: number; COLOR_0?: number; TEXCOORD_0?: number };
  indices: number;
  material: number;
}

export interface MaterialNotes {
  name: string;
  pbrMetallicRoughness: {
    baseColorFactor?: readonly [number, number, number, number];
    baseColorTexture?: { index: number };
    roughnessFactor: number;
    metallicFactor: number;
  };
  normalTexture?: { index: number; scale: number };
  emissiveFactor?: readonly number[];
  alphaMode?: 'BLEND';
  doubleSided?: boolean;
}

/**
 * `byteOffset` counts from the start of the buffer view, not of the file.
 */
interface Accessor {
  bufferView: number;
  byteOffset: number;
  componentType: number;
  normalized?: boolean;
  count: number;
  type: 'SCALAR' | 'VEC2' | 'VEC3';
  min?: readonly number[];
  max?: readonly number[];
}

/**
 * Byte positions in the heading of a binary glTF file, whose numbers are little-endian.
 */
const FILE_LENGTH_AT = 8;
const JSON_LENGTH_AT = 12;
const JSON_AT = 20;
/** Its length and its kind stand before the binary part as well. */
const BINARY_HEADING = 8;

export function readPackFile(bytes: Uint8Array): PackFile {
  // Starts at `byteOffset` because the bytes may be a window into a larger buffer. Fewer than 20
  // bytes throw a `RangeError` here already.
  const heading = new DataView(bytes.buffer, bytes.byteOffset, JSON_AT);
  // Asked before anything is made of it: half a model would stay on show.
  if (heading.getUint32(FILE_LENGTH_AT, true) !== bytes.length) {
    throw new Error('The model file is incomplete');
  }
  const length = heading.getUint32(JSON_LENGTH_AT, true);
  const json = new TextDecoder().decode(bytes.subarray(JSON_AT, JSON_AT + length));
  // With 1000 bytes of JSON the binary part starts at 20 + 1000 + 8 = 1028. It is a view, not a
  // copy, so it keeps the whole download in memory.
  return { ...JSON.parse(json), binary: bytes.subarray(JSON_AT + length + BINARY_HEADING) };
}

/**
 * Shares the file's memory: whoever goes on to use `.buffer` gets all of it and must add the
 * view's `byteOffset`.
 */
export function bytesOf({ bufferViews, binary }: PackFile, view: number): Uint8Array {
  const { byteOffset, byteLength } = itemAt(bufferViews, view);
  return binary.subarray(byteOffset, byteOffset + byteLength);
}

/**
 * A missing list fails in the same way as an index beyond its end.
 */
export function itemAt<Item>(items: readonly Item[] | undefined, index: number): Item {
  const item = items?.[index];
  if (item === undefined) throw new Error(`The model file refers to a part ${index} that it lacks`);
  return item;
}
