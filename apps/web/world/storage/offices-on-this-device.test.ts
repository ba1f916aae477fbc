/*
 * Tests the office repository against an in-memory store whose entries can be read, corrupted or
 * made to fail after a number of writes. Templates come from a stubbed `fetch`, so an office's
 * name tells where it was loaded from. The cases cover which office opens, how drafts and versions
 * are kept, and that a failed operation leaves the stored office as it was.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { logger } from '#core/kit/logger.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import { bareOffice } from '#rules/office/testing/fixtures.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { OfficeRepository } from './offices-on-this-device.ts';
import { MemoryStore } from './testing/memory-store.ts';

const office = (worldId: string, name: string, fields: Partial<WorldDocument> = {}) =>
  bareOffice({ worldId, name, ...fields });

/**
 * Each call gives an empty store, and a second repository built on the same store plays the part
 * of another tab.
 */
function start() {
  const store = new MemoryStore();
  return { store, repository: new OfficeRepository(store) };
}

beforeEach(() => {
  vi.spyOn(logger, 'warn').mockImplementation(() => {});
  // Each template is a furnished office named after its path.
  vi.stubGlobal('fetch', async (path: string) =>
    path.includes('cafe')
      ? new Response(null, { status: 404 })
      : Response.json(createTestOffice({ name: path })),
  );
});

const DEFAULT_TEMPLATE = '/worlds/templates/vk-courtyard-studio.json';

test('only known templates are fetched', async () => {
  const { repository } = start();
  expect((await repository.loadTemplate('gulf-majlis')).name).toBe(
    '/worlds/templates/gulf-majlis.json',
  );
  // An unknown id falls back to the default template and never becomes part of the requested path.
  expect((await repository.loadTemplate('../../api/v1/me')).name).toBe(DEFAULT_TEMPLATE);
  await expect(repository.loadTemplate('cafe')).rejects.toThrow('Office download failed (404)');
  // A request that gets no response at all has its own message, separate from the one that carries
  // a status.
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')));
  await expect(repository.loadTemplate('empty')).rejects.toThrow('Check your connection');
});

test.each(['saveDraft', 'publishWorld'] as const)(
  '%s keeps the edits of another tab as a backup, once',
  async (keep) => {
    const { store, repository: first } = start();
    const second = new OfficeRepository(store);
    const names = async () => (await first.listWorlds()).map(({ name }) => name).sort();
    await first.saveDraft(office('a', 'Begun'));
    // Makes the second tab remember `Begun` as its draft. Without this it would have nothing to
    // compare with, and its save would replace the other tab's draft without a backup.
    await second.takeUpDraft('a');
    await first.saveDraft(office('a', 'First tab'));
    expect(await names()).toEqual(['First tab']);

    // The store now holds `First tab` while this repository remembers `Begun`, so the stored draft
    // is copied first. The next save finds its own text there and makes no further copy.
    await second[keep](office('a', 'Second tab'));
    await second[keep](office('a', 'Second tab, later'));
    expect(await names()).toEqual(['First tab · Unpublished draft', 'Second tab, later']);
  },
);

test('the office to open is the current one, the published one, the demo or the template', async () => {
  const { store, repository } = start();
  const opened = async () => (await repository.loadWorld()).name;
  expect(await opened()).toBe(DEFAULT_TEMPLATE);
  store.entries.set('kari:demo:world:v1', JSON.stringify(office('demo', 'Demo')));
  expect(await opened()).toBe('Demo');
  await repository.publishWorld(office('a', 'Published'));
  await repository.saveDraft(office('a', 'Draft'));
  expect(await opened()).toBe('Draft');
  // Points the current office at an id with nothing stored. Loading then follows the published
  // pointer and reads the publication itself, although a newer draft of that office exists.
  await repository.activate('gone');
  expect(await opened()).toBe('Published');

  await repository.saveDraft(office('b', 'Soon corrupt'));
  // The current pointer leads to this broken draft. Its parse error skips the remaining fallbacks,
  // so the default template opens even though a readable publication is still stored.
  store.entries.set('kari:draft:b', '{');
  expect(await opened()).toBe(DEFAULT_TEMPLATE);
  await expect(repository.loadDraft()).rejects.toThrow('Invalid JSON');
});

test('the list has one row per office, counted from its draft, newest first', async () => {
  const { store, repository } = start();
  // Only `Date` is faked, which leaves real timers running for asynchronous work.
  vi.useFakeTimers({ now: new Date('2026-01-01T00:00:00Z'), toFake: ['Date'] });
  store.entries.set('kari:demo:world:v1', JSON.stringify(office('a', 'Demo')));
  store.entries.set('kari:draft:bad', '{}');
  store.entries.set('kari:published:undated', JSON.stringify(office('undated', 'Undated')));
  await repository.publishWorld(office('a', 'Published'));
  await repository.saveDraft(createTestOffice({ worldId: 'a', name: 'Zebra' }));
  await repository.saveDraft(office('b', 'apple'));
  vi.setSystemTime(new Date('2026-01-02T00:00:00Z'));
  // A name of blanks is trimmed to nothing, so the copy is called `apple · Copy`. Its later date
  // puts it at the top of the list.
  await repository.saveCopy(office('b', 'apple'), '  ', true);
  // The demo shares its id with office `a` and gets no row of its own. `apple` and `Zebra` have
  // the same time, and `apple` comes first although a capital letter has the lower character code.
  expect(await repository.listWorlds()).toMatchObject([
    { name: 'apple · Copy', backup: true, savedAt: '2026-01-02T00:00:00.000Z' },
    { name: 'apple', backup: false, hasDraft: true, hasPublished: false },
    { name: 'Zebra', hasDraft: true, hasPublished: true, rooms: 2, walls: 4, objects: 10 },
    { name: 'Undated', hasDraft: false, hasPublished: true, savedAt: undefined },
  ]);
  expect(vi.mocked(logger.warn).mock.calls.map(([line]) => line)).toEqual([
    'An unreadable saved office was skipped: kari:draft:bad',
  ]);
  // Copying leaves the current pointer on the source office, not on the copy.
  expect((await repository.loadWorld()).worldId).toBe('b');
});

// The first publication has no predecessor, so 2 becomes 3. Twelve more count from 4 to 15 and
// ignore the 7 in each document; of the thirteen records the oldest, 3, is dropped.
test('versions count on from the last publication, and twelve are kept', async () => {
  const { repository } = start();
  await repository.publishWorld(office('a', 'A', { version: 2 }));
  for (let again = 0; again < 12; again++)
    await repository.publishWorld(office('a', 'A', { version: 7 }));
  const versions = (await repository.versions('a')).map(({ version }) => version);
  expect([versions.length, versions[0], versions.at(-1)]).toEqual([12, 15, 4]);
  expect(await repository.getWorldVersion()).toBe(15);
});

// The baseline is the bare office `First`, which gives 0 objects. The stub answers the `empty`
// template with a furnished office, which gives 10 and shows that the template was used.
test.each([
  { mode: 'initial', objects: 0 },
  { mode: 'empty', objects: 10 },
] as const)(
  'a reset to $mode keeps the identity and leaves a backup',
  async ({ mode, objects }) => {
    const { repository } = start();
    const identity = { worldId: 'a', name: 'Now', version: 4, metadata: { own: 1 } };
    const now = createTestOffice({
      ...identity,
      entities: createTestOffice().entities.slice(0, 3),
    });
    await repository.saveDraft(office('a', 'First'));
    // A later save does not replace the baseline. With three entities, this office can be told
    // apart from both possible results when its backup is checked.
    await repository.saveDraft(now);
    await repository.resetWorld(now, mode);
    expect(await repository.loadWorld()).toMatchObject({
      ...identity,
      entities: { length: objects },
    });
    expect(await repository.listWorlds()).toContainEqual(
      expect.objectContaining({ name: 'Now · Before reset', backup: true, objects: 3 }),
    );
  },
);

// The starting office is loaded before the backup is saved, so a failed download rejects while the
// store is still untouched.
test('a reset whose template is missing writes nothing', async () => {
  const { store, repository } = start();
  await expect(
    repository.resetWorld(office('a', 'A', { metadata: { templateId: 'cafe' } }), 'initial'),
  ).rejects.toThrow('404');
  expect(store.entries.size).toBe(0);
});

describe('nothing stored is lost', () => {
  // Version 2 matches what publishing version 1 produces, so the loaded office can be compared
  // with this one directly.
  const stored = createTestOffice({ worldId: 'a', name: 'Stored', version: 2 });
  const changed = office('a', 'Changed');

  test.each<[string, (repository: OfficeRepository) => Promise<unknown>]>([
    ['a save', (repository) => repository.saveDraft(changed)],
    ['a publication', (repository) => repository.publishWorld(changed)],
    ['a copy', (repository) => repository.saveCopy(changed, 'Copy')],
    ['a reset', (repository) => repository.resetWorld(changed, 'empty')],
  ])('when %s is cut off at any of its writes', async (_, act) => {
    // Raises the number of permitted writes until the action succeeds, so each of its writes is
    // the failing one in some round. At least one round must fail for the case to count.
    for (let writes = 0; ; writes++) {
      const { store, repository } = start();
      await repository.publishWorld({ ...stored, version: 1 });
      const before = new Map(store.entries);
      // Set after the setup publication, so only the writes of the action under test are counted.
      store.writesLeft = writes;
      const failure = await act(repository).then(() => undefined, String);
      if (!failure) return expect(writes).toBeGreaterThan(0);

      expect(failure).toBe('Error: Cut off');
      expect(await repository.loadWorld()).toEqual(stored);
      // Only the slots of office `a` are compared, since a finished backup or baseline may rightly
      // remain when a later write fails.
      for (const slot of ['draft', 'published', 'versions', 'saved-at']) {
        expect(store.entries.get(`kari:${slot}:a`)).toEqual(before.get(`kari:${slot}:a`));
      }
    }
  });

  // The text is built and its size checked before the first write, so a rejected document cannot
  // displace the readable one.
  test.each([
    ['invalid', { floors: [] }],
    ['too large to be read back', { name: 'x'.repeat(10_000_000) }],
  ])('to an office that is %s', async (_, fields) => {
    const { repository } = start();
    await repository.saveDraft(stored);
    await expect(repository.saveDraft({ ...stored, ...fields })).rejects.toThrow();
    await expect(repository.publishWorld({ ...stored, ...fields })).rejects.toThrow();
    expect(await repository.loadWorld()).toEqual(stored);
  });
});
