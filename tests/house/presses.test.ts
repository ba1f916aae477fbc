import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { ZodObject } from 'zod';
import { type Call, type CallTable, seeing, takes } from '#contracts/calls.ts';
import { Versioned } from '#contracts/fields.ts';
import { PROJECT_ROOT } from '#scripts/settings.ts';

/** What these do is seldom taken back, and goes by what somebody had before them. */
const FINAL =
  /^(POST|DELETE) .*\/(send|schedule|publish|confirm|actions?|discard|decide|decision|resolve|payments)$/;

/** With the reason why nothing else can have come in between. */
const NEED_NONE = {
  'POST ailune/approvals/:id/decision': 'what waits for approval never changes',
  'POST auth/email/confirm': 'the code belongs to one address',
  'POST communications/guest/meeting/action': 'a guest can only leave',
  'POST communications/meetings/:id/action': 'it names whom it lets in, mutes or removes',
  'POST guest-visits/:id/decide': 'a visitor who asks again waits under a new id',
  'POST mailboxes/:mailboxId/drafts/:draftId/send': 'the page saves first, with the version',
  'POST support/knowledge-gaps/:id/resolve': 'a question stays as it was asked',
  'POST xr/pairing/decide': 'it names the code that the headset shows',
};

test('whatever sends, decides or discards names what was on the screen', async () => {
  const folder = join(PROJECT_ROOT, 'packages/contracts');
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' });
  const blind: string[] = [];
  for (const file of files.filter((name) => name.endsWith('-calls.ts'))) {
    const tables: Record<string, CallTable> = await import(join(folder, file));
    for (const [name, table] of Object.entries(tables)) {
      if (name.endsWith('_CALLS')) blind.push(...blindCalls(table));
    }
  }
  expect(blind.sort()).toEqual(Object.keys(NEED_NONE).sort());
});

test('a blind call is found, and its neighbours are not', () => {
  const blind = takes(Versioned.omit({ version: true })).gives();
  const table = {
    'POST notes/:id/send': blind,
    'POST notes/:id/publish': takes(Versioned).gives(),
    'POST notes/:id/discard': seeing({ version: Versioned.shape.version }, blind),
    'POST notes/:id/send-later': blind,
  };
  expect(blindCalls(table)).toEqual(['POST notes/:id/send']);
});

function blindCalls(table: CallTable): string[] {
  return Object.entries(table).flatMap(([route, call]) =>
    FINAL.test(route) && !namesWhatWasSeen(call) ? [route] : [],
  );
}

function namesWhatWasSeen({ schema, seen }: Call): boolean {
  return !!seen || (schema instanceof ZodObject && 'version' in schema.shape);
}
