/*
 * Drives the world routes as signed-in clients of a fresh service, one for each test, and reads
 * the answers back to see what a publication has changed. Reading goes through `live/`, publishing
 * does not. A publication names the version its sender has seen, and the sample studio starts at
 * 1. Places in use are saved straight into their collection, without a request.
 */
import { expect, test } from 'vitest';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import type { PublishedWorld } from '#contracts/office/worlds.ts';
import { validateWorld } from '#rules/office/format/world-validation.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import { SAMPLE_COMPANY_ID, SAMPLE_OFFICE_ID } from '#service/sample/ids.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';
import { SAMPLE_STUDIO_ID } from './first-offices.ts';
import { placesInUseOf } from './places-in-use.ts';

const STUDIO = `${COMPANY}/worlds/${SAMPLE_STUDIO_ID}`;

test('the sample company has its two offices, and the headquarters is the default', async () => {
  const member = await (await startTestService()).signIn('restricted');
  // On a list this also checks length and order, so a third office would fail it.
  expect(await member.get(`live/${COMPANY}/worlds`)).toMatchObject([
    { id: SAMPLE_OFFICE_ID, slug: 'hq' },
    { id: SAMPLE_STUDIO_ID, slug: 'studio' },
  ]);
  const { memberships } = await member.get<SignedInUser>('product/me');
  const path = `live/${COMPANY}/worlds/${memberships[0]?.defaultWorldId}/snapshot`;
  const { snapshot } = await member.get<PublishedWorld>(path);
  expect(validateWorld(snapshot)).toMatchObject({ document: { worldId: SAMPLE_OFFICE_ID } });
});

test('a publication takes the identity and the next version of its world, however large', async () => {
  const owner = await (await startTestService()).signIn('owner');
  const metadata = { notes: 'x'.repeat(2_000_000) };
  // The identity in the file must lose: `saveWorld` writes the world's id, the company's id and
  // the new version over it. So 40 becomes 2, one more than the version 1 that the sender has
  // seen.
  const snapshot = createTestOffice({ worldId: 'office-of-a-file', version: 40, metadata });
  expect(await owner.put(`${STUDIO}/snapshot`, { version: 1, snapshot })).toEqual({ version: 2 });
  expect(await owner.get(`live/${STUDIO}/snapshot`)).toEqual({
    version: 2,
    snapshot: {
      ...snapshot,
      ...{ worldId: SAMPLE_STUDIO_ID, companyId: SAMPLE_COMPANY_ID, version: 2 },
      companyTheme: expect.objectContaining({ companyName: 'Cedar & Palm' }),
    },
  });
});

test('a refused publication changes nothing', async () => {
  const service = await startTestService();
  const [owner, manager] = [await service.signIn('owner'), await service.signIn('manager')];
  const before = await owner.get(`live/${STUDIO}/snapshot`);
  const sound = { version: 1, snapshot: createTestOffice({ name: 'Changed' }) };
  const broken = { ...sound.snapshot, spawnPoints: sound.snapshot.spawnPoints.slice(1) };

  // Each row spoils one thing and leaves the rest to the defaults, the owner and the studio. The
  // third claims to have seen version 2 while the studio still stands at 1.
  for (const { who = owner, world = STUDIO, body, code } of [
    { who: manager, body: sound, code: 'FORBIDDEN' },
    { world: `${COMPANY}/worlds/${crypto.randomUUID()}`, body: sound, code: 'NOT_FOUND' },
    { body: { ...sound, version: 2 }, code: 'VERSION_CONFLICT' },
    { body: { ...sound, snapshot: broken }, code: 'VALIDATION_ERROR' },
  ]) {
    await expect(who.put(`${world}/snapshot`, body)).rejects.toMatchObject({ code });
  }
  expect(await owner.get(`live/${STUDIO}/snapshot`)).toEqual(before);
});

test('a place in use is removed only after a confirmation, and is then not named again', async () => {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  // Only `lost` stands in the studio and on the chair that the new plan leaves out. `kept` has a
  // chair that stays, and `elsewhere` has the same chair id in another office, so neither may be
  // named.
  for (const [id, worldId, chair] of [
    ['lost', SAMPLE_STUDIO_ID, 'chair-1'],
    ['kept', SAMPLE_STUDIO_ID, 'chair-2'],
    ['elsewhere', SAMPLE_OFFICE_ID, 'chair-1'],
  ] as const) {
    const part = { list: 'entities', id: chair } as const;
    placesInUseOf(service).save({ id, worldId, kind: 'desk', label: 'Front desk', part });
  }
  const snapshot = createTestOffice();
  snapshot.entities = snapshot.entities.filter(({ id }) => id !== 'chair-1');
  const check = () => owner.post(`${STUDIO}/office-check`, { snapshot });

  expect(await check()).toEqual({ conflicts: [{ kind: 'desk', id: 'lost', label: 'Front desk' }] });
  await expect(owner.put(`${STUDIO}/snapshot`, { version: 1, snapshot })).rejects.toMatchObject({
    code: 'OFFICE_CONFLICT',
  });
  // The refused attempt has not raised the version, so 1 still fits here.
  await owner.put(`${STUDIO}/snapshot`, { version: 1, snapshot, confirmOfficeChanges: true });
  expect(await check()).toEqual({ conflicts: [] });
});
