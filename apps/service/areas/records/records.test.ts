/*
 * Tests the record routes through signed-in clients: what each role finds, the life of a
 * department, links into closed collections and single hidden records. Each test starts its own
 * service, so a record made in one does not turn up in the results of another. Expected names and
 * counts rest on the sample data.
 */
import { expect, test } from 'vitest';
import type { CompanyRecord, RecordReference } from '#contracts/records/records.ts';
import type { CursorPage } from '#service/frame/cursor-pages.ts';
import { defineRecordKind } from '#service/records/record-kind.ts';
import { sampleId } from '#service/sample/ids.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

const PLANE = `${COMPANY}/company`;

/**
 * The query is encoded because the cases hold spaces, an @ and Arabic letters. It gives the items
 * of the first page.
 */
async function search(client: TestClient, query: string): Promise<RecordReference[]> {
  const path = `${PLANE}/search?q=${encodeURIComponent(query)}`;
  return (await client.get<CursorPage<RecordReference>>(path)).items;
}

// The order of `finds` counts, and a type that stands twice means two records. The cases vary
// letter case, script and role: 'marina' gives hr three records and the restricted member one.
test.each([
  {
    who: 'owner',
    query: 'bay MARINA',
    finds: ['customers', 'tasks', 'projects', 'deals', 'files', 'sign_envelopes', 'sign_envelopes'],
  },
  { who: 'hr', query: 'marina', finds: ['projects', 'files', 'tasks'] },
  { who: 'restricted', query: 'marina', finds: ['tasks'] },
  { who: 'owner', query: 'احمد', finds: ['customers'] },
  { who: 'owner', query: 'الواحه', finds: ['customers', 'projects', 'deals', 'sign_envelopes'] },
  {
    who: 'owner',
    query: 'saffron cafe',
    finds: ['customers', 'sign_envelopes', 'files', 'sign_envelopes', 'projects', 'deals'],
  },
  { who: 'owner', query: 'hello@rossi', finds: ['customers'] },
  { who: 'owner', query: ' ', finds: [] },
] as const)('$who searching "$query" finds $finds', async ({ who, query, finds }) => {
  const found = await search(await (await startTestService()).signIn(who), query);
  expect(found.map((record) => record.entity_type)).toEqual(finds);
});

test('a record is made, listed first, archived by its version, and tells its story', async () => {
  const service = await startTestService();
  const [hr, employee] = [await service.signIn('hr'), await service.signIn('employee')];
  // The spaces around the name must go, and the id in the body must not be taken over.
  const { id } = await hr.post<CompanyRecord>(`${PLANE}/resources/departments`, {
    name: ' Legal ',
    id: 'mine',
  });
  const record = `${PLANE}/records/departments/${id}`;
  expect(id).not.toBe('mine');
  // With one item a page, the new department must be the first, and a cursor shows that more
  // follow.
  expect(await employee.get(`${PLANE}/records/departments?limit=1`)).toMatchObject({
    items: [{ id, name: 'Legal', version: 1 }],
    nextCursor: expect.any(String),
  });

  // The employee could read the list above, so what is refused here is the right to create and to
  // archive. One body serves both routes.
  for (const path of [`${PLANE}/resources/departments`, `${record}/archive`]) {
    const attempt = employee.post(path, { name: 'Mine', version: 1 });
    await expect(attempt).rejects.toMatchObject({ code: 'FORBIDDEN' });
  }
  const admin = await service.signIn('admin');
  // Version 0 is behind the stored 1. The refusal must leave the record at 1, or the next call
  // would fail as well.
  await expect(admin.post(`${record}/archive`, { version: 0 })).rejects.toMatchObject({
    code: 'VERSION_CONFLICT',
  });
  await admin.post(`${record}/archive`, { version: 1 });
  // An archived record leaves the search, but its timeline can still be read, newest event first.
  expect(await search(hr, 'legal')).toEqual([]);
  expect(await hr.get(`${record}/timeline`)).toMatchObject({
    items: [
      { event_type: 'department.archived', actor_name: 'Omar Farouk' },
      { event_type: 'department.created' },
    ],
  });
});

test('a collection that one may not read shows neither as a list nor in links', async () => {
  const service = await startTestService();
  const [owner, hr] = [await service.signIn('owner'), await service.signIn('hr')];
  // Both roles may open the project itself. For hr the links are left out without an error, while
  // asking for the customers directly is refused.
  const context = `${PLANE}/records/projects/${sampleId('project marina')}/context`;
  expect(await owner.get(context)).toMatchObject({
    links: [{ name: 'Marina Bay Hotels' }, { name: 'Marina Bay lobby redesign' }],
  });
  expect(await hr.get(context)).toEqual({ links: [] });
  await expect(hr.get(`${PLANE}/records/customers`)).rejects.toMatchObject({ code: 'FORBIDDEN' });
  // Even the owner gets 404, which is how a collection without a kind answers.
  await expect(owner.get(`${PLANE}/records/invitations`)).rejects.toMatchObject({ status: 404 });
});

test('a kind can hide single records', async () => {
  const memos = defineRecordKind<CompanyRecord>({
    collection: 'memos',
    noun: 'memo',
    toRead: 'files.read',
    // The admin holds the right in `toRead`, or the timeline below would answer FORBIDDEN instead
    // of 404. What hides the memo is this check alone.
    isVisibleTo: (caller) => caller.member.role === 'owner',
  });
  const service = await startTestService({ name: 'memos', recordKinds: [memos] });
  const { id } = memos.create(service, { name: 'Takeover', status: 'active' });
  const admin = await service.signIn('admin');
  // The owner's hit proves that the memo can be searched, so the admin's empty result comes from
  // the hiding.
  expect(await search(await service.signIn('owner'), 'takeover')).toHaveLength(1);
  expect(await search(admin, 'takeover')).toEqual([]);
  await expect(admin.get(`${PLANE}/records/memos/${id}/timeline`)).rejects.toMatchObject({
    status: 404,
  });
});
