import { expect, test } from 'vitest';
import { ApiError } from '#core/service/api-error.ts';
import { withRetryKey } from '#core/service/retry-keys.ts';
import { recordSaver } from './record-saver.ts';

type Trouble = 'answer lost' | 'never arrives' | 'refused';

/** Keeps versions, and answers a repeated key as it did the first time. */
function serviceWith(
  troubles: Trouble[],
  records: { id: string; version: number; name: string }[],
) {
  const answers = new Map<string, (typeof records)[number]>();
  async function write(id: string, name: string, version: number, key: string) {
    const trouble = troubles.shift();
    if (trouble === 'never arrives') throw new TypeError('Failed to fetch');
    if (trouble === 'refused') throw new ApiError('SHORTCUT_TAKEN', '', 409);
    const answer = answers.get(key) ?? { id, name, version: version + 1 };
    if (!answers.has(key)) {
      if ((records[Number(id)]?.version ?? 0) !== version)
        throw new ApiError('VERSION_CONFLICT', '', 409);
      records[Number(id)] = answer;
      answers.set(key, answer);
    }
    if (trouble) throw new TypeError('Failed to fetch');
    return answer;
  }
  return recordSaver<{ name: string }>(
    {
      create: ({ name }) =>
        withRetryKey('records', name, (key) => write(String(records.length), name, 0, key)),
      update: (id, { name, version }) =>
        withRetryKey(`records/${id}`, `${version} ${name}`, (key) => write(id, name, version, key)),
    },
    records[0] ?? null,
  );
}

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
    const save = serviceWith([...troubles], records);
    await expect(save({ name: 'First' })).rejects.toThrow();
    await save({ name: second });
    expect(records.map(({ name }) => name)).toEqual([second]);
  },
);
