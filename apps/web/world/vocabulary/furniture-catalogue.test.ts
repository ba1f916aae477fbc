/*
 * Pins down the search scores and the rounding of footprints.
 */
import { expect, test } from 'vitest';
import { assetMatchScore, footprintLabel } from './furniture-catalogue.ts';

/**
 * The tag guards the query "bus": cut to "bu", it would match "bulky".
 */
const chair = { id: 'c', name: 'Office chair', tags: ['bulky'], category: 'seating' };
const lamp = { id: 'l', name: 'Floor lamp', nameAr: 'مِصباح أرضيّ', tags: [], category: 'lighting' };

test.each([
  [' ,. ', chair, 1],
  ['Chairs', chair, 2],
  ['bus', chair, 0],
  ['الكراسي', chair, 1],
  ['مصباح ارضى', lamp, 2],
  ['إضاءة', lamp, 1],
  ['اضاءه', lamp, 1],
  ['floor-pendant', lamp, 1],
  ['desk lamp', lamp, 0],
  ['constructor', { ...lamp, category: 'constructor' }, 1],
])('"%s" scores as expected', (query, asset, score) => {
  expect(assetMatchScore(asset, query)).toBe(score);
});

test('a footprint has at most two decimals', () => {
  // 1.005 * 100 is slightly below 100.5 in floating point, so it rounds to 100 and gives 1, not
  // 1.01.
  expect(footprintLabel({ dimensions: { width: 0.755, depth: 1.005 } })).toBe('0.76 × 1 m');
});
