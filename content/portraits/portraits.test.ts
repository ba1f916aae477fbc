/*
 * Checks the thumbnail files on disk against the creator's list, so it passes only once the
 * pictures have been made.
 */
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { publicPath } from '#content/shared/public-folder.ts';
import { CHARACTER_THUMBNAILS } from '#world/avatar/thumbnails.ts';

/** Of the red channel; the bare ground stays far below it. */
const LEAST_SPREAD = 25;

test('every thumbnail that the creator names is there, at its size, with somebody in it', async () => {
  const thumbnails = [...CHARACTER_THUMBNAILS.values()].flatMap((byId) => [...byId.values()]);
  for (const { path, width, height } of thumbnails) {
    const picture = sharp(publicPath(path));
    expect(await picture.metadata(), path).toMatchObject({ format: 'webp', width, height });
    // A tile of one flat colour has a spread of 0 and fails; a missing channel gives undefined,
    // which fails too.
    expect((await picture.stats()).channels[0]?.stdev, path).toBeGreaterThan(LEAST_SPREAD);
  }
});
