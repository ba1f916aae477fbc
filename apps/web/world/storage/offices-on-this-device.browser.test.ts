/*
 * Exercises the office repository on the browser's real IndexedDB. One half aborts transactions
 * part of the way through a save and compares the whole store before and after. The other half
 * switches the signed-in person and checks whose offices each new repository can see.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { type KeyValueStore, openKeyValueStore } from '#core/browser/key-value-store.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { personWith } from '#core/session/testing/people.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import { OfficeRepository } from './offices-on-this-device.ts';

/**
 * Taken before any spy is installed, so the replacement can still do the real write.
 */
const { put } = IDBObjectStore.prototype;

afterEach(() => vi.restoreAllMocks());

/** As a full disk or a closed tab does it: the transaction ends with some of its values written. */
function cutOffAfter(values: number): void {
  let left = values;
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
    this: IDBObjectStore,
    value,
    key,
  ) {
    const request = put.call(this, value, key);
    // Aborting from the success event of the chosen write rolls back every value of its
    // transaction. With more values allowed than the save writes, the count never reaches zero and
    // the save completes.
    if (--left === 0) request.addEventListener('success', () => this.transaction.abort());
    return request;
  });
}

async function contentsOf(store: KeyValueStore) {
  return Promise.all((await store.keys()).map(async (key) => [key, await store.get(key)]));
}

test.each(['saveDraft', 'publishWorld'] as const)(
  "%s, cut off after any value, fails and leaves the browser's database as it was",
  async (save) => {
    const store = openKeyValueStore(`cut-off-${crypto.randomUUID()}`);
    const repository = new OfficeRepository(store);
    await repository.saveDraft(createTestOffice({ name: 'Stored' }));
    await repository.publishWorld(createTestOffice({ name: 'Stored' }));
    const before = await contentsOf(store);
    const isSaved = (values: number) => {
      cutOffAfter(values);
      return repository[save](createTestOffice({ name: 'Changed' })).then(
        () => true,
        () => false,
      );
    };

    // Allows one more value each round until a save succeeds; every failed round must leave the
    // contents equal to `before`. Ending above 2 proves that at least two different cut-off points
    // were tried.
    let values = 1;
    for (; !(await isSaved(values)); values++) expect(await contentsOf(store)).toEqual(before);
    expect(values).toBeGreaterThan(2);
    expect((await repository.loadWorld()).name).toBe('Changed');
  },
);

/**
 * The session is set before the repository is built, because the constructor's default argument
 * opens the store at that moment. The person is signed out again when the test finishes.
 */
function officesOf(id: string): OfficeRepository {
  onTestFinished(() => useSessionStore.setState({ me: null }));
  const me = personWith([]);
  useSessionStore.setState({ me: { ...me, user: { ...me.user, id } } });
  return new OfficeRepository();
}

test('what was built before signing in goes along, and is gone for whoever signs in next', async () => {
  await new OfficeRepository().saveDraft(createTestOffice({ name: 'Tried out' }));
  const [lina, yusuf] = [crypto.randomUUID(), crypto.randomUUID()];
  // Other test files leave offices in the same browser.
  const brought = (await officesOf(lina).listWorlds()).map(({ name }) => name);
  expect(brought).toContain('Tried out');
  // Lina's list has to be read first: she is the one who signs in next after the office was built,
  // and Yusuf comes after her.
  expect(await officesOf(yusuf).listWorlds()).toEqual([]);
});

test('whoever signs in next on the device finds none of the offices, and their owner all again', async () => {
  const [layla, yusuf] = [crypto.randomUUID(), crypto.randomUUID()];
  const draft = createTestOffice({ name: 'Half built' });
  await officesOf(layla).saveDraft(draft);
  expect(await officesOf(yusuf).takeUpDraft(draft.worldId)).toBeUndefined();
  // A new repository remembers no drafts, so the office can only come from storage.
  expect(await officesOf(layla).listWorlds()).toMatchObject([{ name: 'Half built' }]);
});
