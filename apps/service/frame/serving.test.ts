import { expect, test } from 'vitest';
import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import { startTestService } from '#service/testing/test-service.ts';
import type { Area } from './area.ts';
import { forEveryMember, requires, signedIn } from './route.ts';
import { serving } from './serving.ts';

/**
 * A query arrives as text, so '3' is coerced to 3, and a missing limit becomes 20.
 */
const NoteQuery = z.object({ limit: z.coerce.number().default(20), q: z.string().optional() });

const CALLS = {
  'GET notes': takes(NoteQuery).gives<{ limit: number; q?: string }>(),
  'PUT books/:bookId/notes/:id': takes(z.object({ text: z.string().min(1) })).gives<string[]>(),
  'POST notes/count': gives<{ count: number }>(),
};

async function startWithNotes() {
  let count = 0;
  const notes: Area = {
    name: 'notes',
    mount({ company, api }) {
      const serve = serving(company, CALLS);
      serve('GET notes', forEveryMember, (_c, { input }) => input);
      serve('PUT books/:bookId/notes/:id', [requires('files.update')], (_c, given) => [
        given.bookId,
        given.id,
        given.input.text,
      ]);
      // Counts runs of the handler, not requests, so a repeated key shows as a repeated number.
      serve('POST notes/count', forEveryMember, () => ({ count: ++count }));

      const serveAccount = serving(api, CALLS);
      serveAccount('GET notes', signedIn, (c) => ({ limit: 1, q: c.var.account.name }));
      // @ts-expect-error: the answer has another field
      serveAccount('POST notes/count', signedIn, () => ({ total: 1 }));
      // @ts-expect-error: there is no such right
      requires('suport.update');
    },
  };
  return startTestService(notes);
}

test('ids, query, body and key get from the real client to the handler', async () => {
  const owner = await (await startWithNotes()).signIn('owner');
  const call = owner.calls<typeof CALLS>();
  expect(await call('GET notes')()).toEqual({ limit: 20 });
  // The null must be left out of the query; sent along as text, it would come back as q.
  expect(await call('GET notes')({ limit: 3, q: null })).toEqual({ limit: 3 });
  const save = call('PUT books/:bookId/notes/:id');
  // The slash and the question mark must be escaped on the way, and an id that looks like a
  // placeholder must not be filled in again.
  expect(await save('a/b', ':id?', { text: 'Hi' })).toEqual(['a/b', ':id?', 'Hi']);
  const count = (key?: string) => call('POST notes/count')(undefined, { key });
  const key = crypto.randomUUID();
  const answers = [await count(key), await count(key), await count()];
  expect(answers.map((answer) => answer.count)).toEqual([1, 1, 2]);
});

// Both send the same wrong body. The guard runs before the schema, so only the owner gets as far
// as the validation.
test.each([
  { who: 'owner', code: 'VALIDATION_ERROR' },
  { who: 'restricted', code: 'FORBIDDEN' },
] as const)('a wrong body from the $who is $code', async ({ who, code }) => {
  const member = await (await startWithNotes()).signIn(who);
  const save = member.calls<typeof CALLS>()('PUT books/:bookId/notes/:id');
  // @ts-expect-error: the body has another field
  await expect(save('a', 'b', { words: 'Hi' })).rejects.toMatchObject({ code });
});
