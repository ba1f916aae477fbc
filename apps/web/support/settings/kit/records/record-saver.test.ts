/*
 * Tests `recordSaver` against small services kept in memory. The first group loses, drops or
 * refuses requests and checks that saving again leaves one record with the last name. The last
 * group puts a colleague's newer version in the store before the save, and checks what is merged
 * and what is rejected.
 */
import { expect, test } from 'vitest';
import { ApiError } from '#core/service/api-error.ts';
import { withRetryKey } from '#core/service/retry-keys.ts';
import { recordSaver } from './record-saver.ts';

/**
 * With a lost answer the write has happened, with the other two it has not. The caller sees the
 * same network error for a lost answer as for a request that never arrived.
 */
type Trouble = 'answer lost' | 'never arrives' | 'refused';

/** Keeps versions, and answers a repeated key as it did the first time. */
function serviceWith(
  troubles: Trouble[],
  records: { id: string; version: number; name: string }[],
  edited = records[0] ?? null,
) {
  // By retry key. A repeat finds its answer here, so it skips the version check and writes nothing
  // a second time.
  const answers = new Map<string, (typeof records)[number]>();
  async function write(id: string, name: string, version: number, key: string) {
    // Each write uses up one trouble, in order; once they are used up, writes succeed.
    const trouble = troubles.shift();
    if (trouble === 'never arrives') throw new TypeError('Failed to fetch');
    if (trouble === 'refused') throw new ApiError('SHORTCUT_TAKEN', '', 409);
    const answer = answers.get(key) ?? { id, name, version: version + 1 };
    if (!answers.has(key)) {
      // Ids are positions in `records`. A new one has no entry yet and counts as version 0, which
      // is what `create` sends.
      if ((records[Number(id)]?.version ?? 0) !== version)
        throw new ApiError('VERSION_CONFLICT', '', 409);
      records[Number(id)] = answer;
      answers.set(key, answer);
    }
    // Only a lost answer gets this far with a trouble, after the record has been stored.
    if (trouble) throw new TypeError('Failed to fetch');
    return answer;
  }
  return recordSaver<{ name: string }>(
    {
      // A copy, because `write` changes `records` in place and a list already handed out must stay
      // as it was.
      list: async () => [...records],
      create: ({ name }) =>
        withRetryKey('records', name, (key) => write(String(records.length), name, 0, key)),
      update: (id, { name, version }) =>
        withRetryKey(`records/${id}`, `${version} ${name}`, (key) => write(id, name, version, key)),
    },
    edited,
    [...records],
  );
}

// In the second case "First" is stored as version 1 but its answer is lost. The next save repeats
// "First", finds the record in the list and updates it to "Edited" as version 2. In the last case
// the repeat is refused, so "Edited" is simply created.
test.each<{ troubles: Trouble[]; second: string; isNew: boolean }>([
  { troubles: ['answer lost'], second: 'First', isNew: true },
  { troubles: ['answer lost'], second: 'Edited', isNew: true },
  { troubles: ['answer lost'], second: 'Edited', isNew: false },
  { troubles: ['never arrives'], second: 'Edited', isNew: true },
  { troubles: ['never arrives', 'refused'], second: 'Edited', isNew: true },
])(
  'after $troubles, "$second" ends as one record (new: $isNew)',
  async ({ troubles, second, isNew }) => {
    const records = isNew ? [] : [{ id: '0', version: 1, name: 'Old' }];
    // Copied, since the service shifts entries off the array and the table's row should stay
    // whole.
    const save = serviceWith([...troubles], records);
    await expect(save({ name: 'First' })).rejects.toThrow();
    await save({ name: second });
    expect(records.map(({ name }) => name)).toEqual([second]);
  },
);

test('a new record that was made without an answer is not taken for one like it', async () => {
  const records = [{ id: '0', version: 1, name: 'Same' }];
  // Null has to be passed: left out, the parameter would default to the first record and the save
  // would edit that one.
  const save = serviceWith(['answer lost'], records, null);
  await expect(save({ name: 'Same' })).rejects.toThrow();
  await save({ name: 'Edited' });
  expect(records.map(({ name }) => name)).toEqual(['Same', 'Edited']);
});

test.each([
  { theirs: { note: 'Theirs' }, saved: { name: 'Mine', note: 'Theirs' } },
  { theirs: { name: 'Theirs' }, saved: null },
  // Noor was taken out here and Sami there; each has added somebody.
  { theirs: { people: ['noor', 'omar'] }, saved: { people: ['omar', 'layla'] } },
])('beside a colleague who made it $theirs, saving gives $saved', async ({ theirs, saved }) => {
  const seen = { id: '0', version: 1, name: 'Old', note: '', people: ['noor', 'sami'] };
  // Already one version ahead of `seen`, so the first update conflicts and the saver has to list
  // and merge.
  let stored = { ...seen, ...theirs, version: 2 };
  const save = recordSaver<{ name: string; note: string; people: string[] }>(
    {
      list: async () => [stored],
      // Fails the test if a record that exists is ever created anew.
      create: () => expect.unreachable(),
      async update(_id, { version, ...body }) {
        if (version !== stored.version) throw new ApiError('VERSION_CONFLICT', '', 409);
        stored = { ...stored, ...body, version: version + 1 };
        return stored;
      },
    },
    seen,
  );
  // Against `seen`, the name and the people are changed and the note is not, so a colleague's note
  // can be taken over while a colleague's name collides.
  const saving = save({ name: 'Mine', note: '', people: ['sami', 'layla'] });
  if (saved) await saving;
  else await expect(saving).rejects.toThrow();
  expect(stored).toMatchObject(saved ?? theirs);
});
