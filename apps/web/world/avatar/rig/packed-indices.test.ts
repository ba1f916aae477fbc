/*
 * Sends a list through the text packing and back; its last step, -65535, takes four characters.
 */
import { expect, test } from 'vitest';
import { packIndices, unpackIndices } from './packed-indices.ts';

test('indices come back as they were, over steps of any size and sign', () => {
  const indices = [0, 0, 15, 31, 15, 32, 544, 31, 65_535, 0];
  expect(unpackIndices(packIndices(indices))).toEqual(indices);
});
