/*
 * Loads the tables of calls from the contracts and looks for calls that do not say what the sender
 * had before them. `namesWhatWasSeen` is the measure for both searches: one goes through the
 * presses that `FINAL` matches, the other through the PUT calls. Their findings must equal the
 * lists of exceptions exactly, so a new blind call fails the test, and so does an exception that
 * is no longer needed. A small table made up here shows that the search can tell the cases apart.
 */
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
  // Sorted on both sides, because the findings come in the order of files and tables, not of the
  // list.
  const blind = (await callTables()).flatMap(blindCalls);
  expect(blind.sort()).toEqual(Object.keys(NEED_NONE).sort());
});

/** By the reason why nothing of somebody else's can get lost. */
const REPLACE_NOTHING_UNSEEN = {
  'one thing, chosen by a press': [
    'PUT company/automation/recipes/:key',
    'PUT company/finance/currencies',
    'PUT guest-policy',
    'PUT mail/settings/onboarding',
    'PUT mailboxes/:mailboxId/folders/:folderId/special-use',
    'PUT members/:id/role',
    'PUT notification-policies',
    'PUT support/agents/:userId/photo',
    'PUT support/widgets/:id/assets/:kind',
  ],
  'only its owner changes it': [
    'PUT ailune/briefing',
    'PUT communications/conversations/:id/draft',
    'PUT notification-preferences',
    'PUT office/me',
    'PUT product/me/appearance',
    'PUT product/me/context',
    'PUT product/me/onboarding',
    'PUT product/me/profile',
    'PUT product/sign/public/fields/:id',
    'PUT support/visitor-alerts',
  ],
  'it names the version in one of two forms': ['PUT mail/contacts/:id'],
  'the page compares with the newest before it sends': [
    'PUT sign/envelopes/:id/recipients/:recipientId/identity',
  ],
  'no page changes a link': ['PUT guest-links/:id/policy'],
};

test('whoever replaces a record names what they had before them', async () => {
  // Here the method alone decides; `FINAL` is not asked, so the last word of the path does not
  // matter.
  const puts = (await callTables())
    .flatMap((table) => Object.entries(table))
    .filter(([route]) => route.startsWith('PUT '));
  const blind = puts.flatMap(([route, call]) => (namesWhatWasSeen(call) ? [] : [route]));
  expect(blind.sort()).toEqual(Object.values(REPLACE_NOTHING_UNSEEN).flat().sort());
});

test('a blind call is found, and its neighbours are not', () => {
  // A body that has lost its version. The first route below is to be found; the others escape by a
  // version in the body, by `seeing`, and by an ending that `FINAL` does not match: `send-later`
  // is not `send`.
  const blind = takes(Versioned.omit({ version: true })).gives();
  const table = {
    'POST notes/:id/send': blind,
    'POST notes/:id/publish': takes(Versioned).gives(),
    'POST notes/:id/discard': seeing({ version: Versioned.shape.version }, blind),
    'POST notes/:id/send-later': blind,
  };
  expect(blindCalls(table)).toEqual(['POST notes/:id/send']);
});

async function callTables(): Promise<CallTable[]> {
  const folder = join(PROJECT_ROOT, 'packages/contracts');
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' });
  // The modules are really imported, since the check needs the schemas as objects. One that fails
  // to load fails the test and is not passed over.
  const modules: Record<string, CallTable>[] = await Promise.all(
    files.filter((name) => name.endsWith('-calls.ts')).map((name) => import(join(folder, name))),
  );
  // A table counts by the ending of its exported name; one named otherwise would go unchecked.
  return modules
    .flatMap((tables) => Object.entries(tables))
    .flatMap(([name, table]) => (name.endsWith('_CALLS') ? [table] : []));
}

function blindCalls(table: CallTable): string[] {
  return Object.entries(table).flatMap(([route, call]) =>
    FINAL.test(route) && !namesWhatWasSeen(call) ? [route] : [],
  );
}

function namesWhatWasSeen({ schema, seen }: Call): boolean {
  // The version must be a field of the body itself. A union of two forms is no `ZodObject`, so a
  // version inside one of them is not noticed and the call needs an entry among the exceptions. An
  // optional version is enough, as only the key is looked for.
  return !!seen || (schema instanceof ZodObject && 'version' in schema.shape);
}
