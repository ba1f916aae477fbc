/*
 * Plays a user who presses save again after trouble, against a small service held in memory. Each
 * case lists what befalls the requests in turn and what was typed at each press. However the
 * answers went missing, one record must be added, with the last name typed.
 */
import { expect, test } from 'vitest';
import { ApiError } from '#core/service/api-error.ts';
import { withRetryKey } from '#core/service/retry-keys.ts';
import { findAdded, NewRecord } from './new-record.ts';

type Trouble = 'none' | 'answer lost' | 'never arrives' | 'refused';

interface Row {
  id: string;
  version: number;
  name: string;
}

/** Keeps versions, and answers a repeated key as it did the first time. */
function newRecordIn(records: Row[], troubles: Trouble[]) {
  const newRecord = new NewRecord<{ name: string }, void>();
  const answers = new Set<string>();
  // A copy, because `write` changes `records` in place and `findAdded` needs the rows from before
  // the first save.
  const before = [...records];
  async function write(id: string, name: string, version: number, key: string) {
    // Once the list is used up this is undefined, and the request goes well.
    const trouble = troubles.shift();
    if (trouble === 'never arrives') throw new TypeError('Failed to fetch');
    if (trouble === 'refused') throw new ApiError('SHORTCUT_TAKEN', '', 409);
    if (!answers.has(key)) {
      // A row that does not exist counts as version 0, which is what a first save sends.
      if ((records[Number(id)]?.version ?? 0) !== version)
        throw new ApiError('VERSION_CONFLICT', '', 409);
      records[Number(id)] = { id, name, version: version + 1 };
      answers.add(key);
    }
    // Thrown after the row is written: the caller sees the same failure as for 'never arrives',
    // but the record exists.
    if (trouble === 'answer lost') throw new TypeError('Failed to fetch');
  }
  return (name: string) =>
    newRecord.save(
      { name },
      ({ name }, { id, version } = { id: String(records.length), version: 0 }) =>
        withRetryKey(`records/${version && id}`, `${version} ${name}`, (key) =>
          write(id, name, version, key),
        ),
      findAdded(before, async () => records),
    );
}

test.each<{ troubles: Trouble[]; typed: string[] }>([
  { troubles: ['answer lost'], typed: ['First', 'First'] },
  { troubles: ['answer lost'], typed: ['First', 'Edited'] },
  { troubles: ['never arrives'], typed: ['First', 'Edited'] },
  { troubles: ['never arrives', 'refused'], typed: ['First', 'Edited'] },
  { troubles: ['answer lost', 'never arrives'], typed: ['First', 'Edited', 'Edited'] },
  // By then the record is found, and its change has trouble, too.
  { troubles: ['answer lost', 'none', 'answer lost'], typed: ['First', 'Second', 'Edited'] },
  { troubles: ['answer lost', 'none', 'refused'], typed: ['First', 'Second', 'Edited'] },
])('after $troubles, $typed end as one record', async ({ troubles, typed }) => {
  // Of the same name, and somebody else's.
  const records = [{ id: '0', version: 1, name: 'First' }];
  const save = newRecordIn(records, [...troubles]);
  // One save can use up two troubles. With 'answer lost', 'none', 'answer lost', the first press
  // writes 'First' as version 1; the second repeats it, finds the row and writes 'Second' as
  // version 2; the third finds version 2 and writes 'Edited'.
  for (const name of typed.slice(0, -1)) await expect(save(name)).rejects.toThrow();
  await save(typed.at(-1) ?? '');
  expect(records.map(({ name }) => name)).toEqual(['First', typed.at(-1)]);
});
