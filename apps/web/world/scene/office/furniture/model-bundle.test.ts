/*
 * Checks that packing and unpacking preserve an empty model, a non-ASCII path and models
 * containing byte 10, which also ends the index.
 */
import { expect, test } from 'vitest';
import { packModels, unpackModels } from './model-bundle.ts';

test('models leave their bundle as they went in', () => {
  const models = new Map([
    ['/chair.glb', new Uint8Array([1, 10, 255])],
    ['/empty.glb', new Uint8Array()],
    ['/مكتب.glb', new Uint8Array([10, 10])],
  ]);
  expect(unpackModels(packModels(models))).toEqual(models);
  expect(unpackModels(packModels(new Map()))).toEqual(new Map());
});
