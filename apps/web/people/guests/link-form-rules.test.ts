/*
 * Checks how a draft becomes a request and how validity periods are worded. The drafts start from
 * `firstDraft`, so the tests also depend on the defaults for new links.
 */
import { expect, test } from 'vitest';
import { linkRequest, type SavedArea, validityLabel } from './link-form-rules.ts';
import { firstDraft } from './new-link-defaults.ts';

// Grouped and Arabic digits count as numbers, while a letter O, a fraction or an exponent is
// refused rather than read as unlimited.
test.each([
  ['', null],
  [' 10,000 ', 10_000],
  ['١٥', 15],
  ['1O', 'invalid'],
  ['0', 'invalid'],
  ['2.5', 'invalid'],
  ['1e3', 'invalid'],
  ['10001', 'invalid'],
])('a limit typed as "%s" is sent as %s', (maxUses, sent) => {
  // The limit is read in the advanced view alone, hence `isAdvanced`.
  const request = linkRequest({ ...firstDraft(), isAdvanced: true, maxUses }, null);
  expect(request === 'invalid' ? request : request.maxUses).toBe(sent);
});

test('the simple view sends nothing of the advanced one', () => {
  const draft = { ...firstDraft(), maxUses: 'many', roomId: 'lobby', displayName: ' ' };
  expect(linkRequest(draft, null)).toEqual({
    preset: 'workspace_visitor',
    expiresInHours: 24,
    approvalRequired: true,
  });
});

// Area c is not ticked, so neither its floor nor seat s3 may appear; s1 belongs to both ticked
// areas and must come once.
test('ticked areas are sent by type, their seats once', () => {
  const area = (id: string, areaType: SavedArea['areaType'], ...seatIds: string[]): SavedArea => ({
    id,
    areaType,
    seatIds,
    areaId: `${id}-place`,
    worldId: 'hq',
    kind: 'lobby',
    label: '',
    enabled: true,
  });
  const areas = [area('a', 'room', 's1'), area('b', 'zone', 's1', 's2'), area('c', 'floor', 's3')];
  const request = linkRequest(
    { ...firstDraft(), zoneIds: ['a', 'b'], length: 'custom', customHours: 3 },
    areas,
  );
  expect(request).toMatchObject({
    visitor: {
      visitMinutes: 180,
      floorIds: [],
      roomIds: ['a-place'],
      zoneIds: ['b-place'],
      seatIds: ['s1', 's2'],
    },
  });
});

// Covers the Arabic dual, the few and many forms, and the week.
test.each([
  [2, '2 hours', 'ساعتان'],
  [8, '8 hours', '8 ساعات'],
  [24, '1 day', 'يوم واحد'],
  [168, '1 week', 'أسبوع'],
  [288, '12 days', '12 يوماً'],
])('%i hours read %s and %s', (hours, ...labels) => {
  expect([validityLabel(hours, 'en'), validityLabel(hours, 'ar')]).toEqual(labels);
});
