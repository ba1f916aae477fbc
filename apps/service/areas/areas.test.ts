/*
 * Checks two agreements that span all areas, against a started test service with its sample data.
 * The first compares the calls named in the contracts with the routes that are really mounted. The
 * second asks, for each kind of record that others may rely on, whether at least one sample record
 * gets an answer. Both collect what is missing and compare it with an empty list, so a failure
 * names the calls or kinds at fault.
 */
import type { RouterRoute } from 'hono/types';
import { expect, test } from 'vitest';
import type { CallTable } from '#contracts/calls.ts';
import { linkFor } from '#rules/people/area-permissions.ts';
import { permissionsOf } from '#service/directory/members.ts';
import { type RecordToGo, relyingOn } from '#service/records/relying-records.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { attributesOf } from './mail/audience/contacts/attributes.ts';
import { signupFormsOf } from './mail/audience/forms/signup-forms.ts';
import { contactListsOf } from './mail/audience/lists/contact-lists.ts';
import { segmentsOf } from './mail/audience/segments/segments.ts';
import { campaignsOf } from './mail/campaigns/campaigns.ts';
import { sendersOf } from './mail/senders.ts';
import { templatesOf } from './mail/templates/templates.ts';
import { meetingsOf } from './meetings/meetings.ts';
import { businessHoursOf } from './support/setup-records.ts';

/** Where a table's paths begin: on a company's planes, below its records, or outside companies. */
const BEGINNINGS = [
  'organizations/:organizationId/',
  'live/organizations/:organizationId/',
  'organizations/:organizationId/company/',
  'product/',
  '',
].map((path) => `/api/v1/${path}`);

/**
 * Vite expands this pattern, so a new file of calls joins the test without a change here. With
 * eager the modules are loaded already and need no await.
 */
const contracts = import.meta.glob<Record<string, CallTable>>(
  '../../../packages/contracts/**/*-calls.ts',
  { eager: true },
);

test('every call of every table is served', async () => {
  const { routes } = await startTestService();
  // Only exports whose names end in _CALLS are read as tables; their keys are calls such as 'POST
  // company/files'.
  const calls = Object.values(contracts)
    .flatMap((contract) => Object.entries(contract))
    .flatMap(([name, table]) => (name.endsWith('_CALLS') ? Object.keys(table) : []));
  const isServed = (call: string) =>
    BEGINNINGS.some((beginning) => routes.some((route) => serves(route, beginning, call)));
  // Guards the next line, which would also pass if the pattern matched no files and the list were
  // empty.
  expect(calls).toContain('POST company/files');
  expect(calls.filter((call) => !isServed(call))).toEqual([]);
});

test('whoever asks what relies on a record hears it from every area, each with its page', async () => {
  const service = await startTestService();
  const idsIn = (records: { all(): { id: string }[] }) => records.all().map(({ id }) => id);
  // Typed by every kind there is, so a new kind does not compile until its records are named here.
  const records: Record<RecordToGo['kind'], string[]> = {
    'business-hours': idsIn(businessHoursOf(service)),
    'mail-attribute': idsIn(attributesOf(service)),
    'mail-form': idsIn(signupFormsOf(service)),
    'mail-list': idsIn(contactListsOf(service)),
    'mail-segment': idsIn(segmentsOf(service)),
    'mail-sender': idsIn(sendersOf(service)),
    'mail-template': idsIn(templatesOf(service)),
    meeting: idsIn(meetingsOf(service)),
  };
  // The sample's campaigns go to lists alone.
  await service.store.transaction(() => {
    // Makes the scheduled campaign rely on every sample segment, so that asking about a segment
    // can find it.
    const [campaign] = campaignsOf(service).where({ status: 'scheduled' });
    const includeSegments = records['mail-segment'];
    if (campaign)
      campaignsOf(service).save({
        ...campaign,
        audience: { ...campaign.audience, includeSegments },
      });
  });
  const rights = permissionsOf(service, { role: 'owner' });
  const unanswered = Object.entries(records).filter(([kind, ids]) => {
    // The answers of all records of a kind are pooled: one record that is relied on is enough. A
    // kind without sample records has no answers either, and is reported.
    const answers = ids.flatMap((id) => relyingOn(service, { kind, id } as RecordToGo));
    for (const { name, link } of answers) {
      expect(name).not.toBe('');
      // An owner's link must come back unchanged, which shows that it leads to a page the owner
      // may open.
      expect(linkFor(rights, link)).toBe(link);
    }
    return answers.length === 0;
  });
  expect(unanswered.map(([kind]) => kind)).toEqual([]);
});

/** Only the kinds of record share a route: elsewhere a word that meets an id is a missing route. */
function serves(route: RouterRoute, beginning: string, call: string): boolean {
  const [method, path] = call.split(' ');
  // 'company/files' after the first beginning gives
  // '/api/v1/organizations/:organizationId/company/files', which is seven parts, as the leading
  // slash makes an empty first one.
  const [wanted, served] = [(beginning + path).split('/'), route.path.split('/')];
  // Parameters are compared by their names, so ':id' fits only ':id'. The one exception is
  // ':collection', which fits any word.
  const fits = (part: string, index: number) => part === wanted[index] || part === ':collection';
  return route.method === method && served.length === wanted.length && served.every(fits);
}
