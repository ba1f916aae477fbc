/*
 * Checks the administration of the public office through its calls: settings and their versions,
 * the availability of members, muting and banning, and areas that lose their room. Each test
 * starts a fresh service with the sample company. Where no call can bring about a state, such as a
 * walk-in or a newly published office, the test writes it straight to the store in a transaction.
 */
import { expect, test } from 'vitest';
import type { OfficeAdminCalls } from '#contracts/visitors/office-admin-calls.ts';
import type { VisitorCalls } from '#contracts/visitors/visitor-calls.ts';
import { visitsOf } from '#service/areas/guests/visits.ts';
import { isBanned } from '#service/areas/visitors/bans.ts';
import { walkInsOf } from '#service/areas/visitors/office-visitors.ts';
import { findConflicts } from '#service/areas/worlds/places-in-use.ts';
import { publishedWorld, publishWorld, worldsOf } from '#service/areas/worlds/worlds.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import { SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { startTestService } from '#service/testing/test-service.ts';

/**
 * The sample visit that is active when the service starts.
 */
const INSIDE = sampleId('visit 1');

async function start() {
  const service = await startTestService();
  const as = async (key: 'owner' | 'sales') =>
    (await service.signIn(key)).calls<OfficeAdminCalls & VisitorCalls>();
  return { service, as, visitors: await as('owner') };
}

test('settings keep their version through a voice pause, and refuse what cannot work', async () => {
  const { visitors } = await start();
  // The address is derived and the pause has its own call, so neither goes back with the form. The
  // version stays among the settings.
  const {
    address,
    visitorVoicePausedAt: _,
    ...settings
  } = (await visitors('GET visitors/office')()).settings;
  expect(address).toMatch(/\/visit\/sample$/);
  const hours = settings.hours && { ...settings.hours, timezone: 'Mars/Olympus' };
  // Refused changes leave the version as it was, so the same settings can still be saved below.
  for (const fault of [
    { worldId: null },
    { hours },
    { roomIds: ['attic'] },
    { supportWidgetId: crypto.randomUUID() },
  ]) {
    await expect(
      visitors('PUT visitors/office/settings')({ ...settings, ...fault }),
    ).rejects.toMatchObject({
      status: 400,
    });
  }
  await visitors('POST visitors/office/voice-pause')({ paused: true, reason: 'Noise' });
  // The version was read before the pause and is still accepted. The pause itself survives the
  // save, although the form does not mention it.
  const saved = await visitors('PUT visitors/office/settings')({ ...settings, maxConcurrent: 3 });
  expect(saved).toMatchObject({ maxConcurrent: 3, visitorVoicePausedAt: expect.any(String) });
  // This time the version is old, because the save above has raised it.
  await expect(visitors('PUT visitors/office/settings')(settings)).rejects.toMatchObject({
    code: 'VERSION_CONFLICT',
  });
});

test('members say themselves whether visitors may come to their desk', async () => {
  const { service, visitors } = await start();
  const sales = await service.signIn('sales');
  const own = sales.calls<OfficeAdminCalls>();
  // The member sets this without naming an account, and the manager's list then shows it for that
  // account alone.
  await own('PUT office/me')({ availability: 'do_not_disturb' });
  expect(await own('GET office/me')()).toEqual({ availability: 'do_not_disturb' });
  const { staff } = await visitors('GET visitors/office')();
  const away = staff.filter(({ availability }) => availability === 'do_not_disturb');
  expect(away.map(({ userId }) => userId)).toEqual([samplePerson('sales').accountId]);
});

test('only a walk-in is banned, by a manager, and the ban runs out', async () => {
  const { service, as, visitors } = await start();
  const ban = { ban: true, hours: 24, reason: '' };
  // The visit is no walk-in yet, so a ban is refused as bad input.
  await expect(
    visitors('POST visitors/office/visits/:id/remove')(INSIDE, ban),
  ).rejects.toMatchObject({ status: 400 });
  // This record makes the same visit a walk-in. Its visitor key is what the ban is looked up by at
  // the end.
  await service.store.transaction(() =>
    walkInsOf(service).save({ id: INSIDE, visitorKey: 'key', arrivedAt: timestamp(service.clock) }),
  );
  // Now the visit could be banned, but the sales member may not do it.
  await expect(
    (await as('sales'))('POST visitors/office/visits/:id/remove')(INSIDE, ban),
  ).rejects.toMatchObject({ status: 403 });
  await visitors('POST visitors/office/visits/:id/mute')(INSIDE, { muted: true });
  // The refused attempts have left the visitor inside, and the mute shows in the activity.
  expect((await visitors('GET visitors/office/activity')()).visitors).toMatchObject([
    { walkIn: true, muted: true },
  ]);

  await visitors('POST visitors/office/visits/:id/remove')(INSIDE, ban);
  expect(visitsOf(service).get(INSIDE).status).toBe('revoked');
  // The visit is revoked by now, and a visitor who has left can be neither muted nor unmuted.
  await expect(
    visitors('POST visitors/office/visits/:id/mute')(INSIDE, { muted: false }),
  ).rejects.toMatchObject({ status: 409 });
  expect((await visitors('GET visitors/office/bans')()).bans[0]).not.toHaveProperty('visitorKey');
  expect(isBanned(service, 'key')).toBe(true);
  // The ban was for 24 hours, so one day later it no longer holds.
  await service.clock.advance(DAY_MS);
  expect(isBanned(service, 'key')).toBe(false);
});

test('an area is saved once; publishing warns of it, and it can be disabled once it is missing', async () => {
  const { service, visitors } = await start();
  const area = {
    worldId: SAMPLE_OFFICE_ID,
    areaType: 'room',
    areaId: 'cafe',
    kind: 'demo',
  } as const;
  const { id } = await visitors('PUT visitors/zones')(area);
  // Saving the same room again changes the area that exists, hence the same id, and gives it a
  // label.
  expect(await visitors('PUT visitors/zones')({ ...area, label: 'Café' })).toMatchObject({
    id,
    missingSince: null,
  });

  const { snapshot } = publishedWorld(service, SAMPLE_OFFICE_ID);
  // The draft drops two things in use: the room of the saved area and a seat that is somebody's
  // desk.
  const draft = {
    ...snapshot,
    rooms: snapshot.rooms.filter((room) => room.id !== 'cafe'),
    entities: snapshot.entities.filter((seat) => seat.id !== 'customer-team-seat-1'),
  };
  const labels = findConflicts(service, SAMPLE_OFFICE_ID, draft).map(({ label }) => label);
  // Each conflict is named by its user's label: the holder of the desk, and the label from the
  // second save.
  expect(labels).toEqual(['Priya Nair', 'Café']);
  await service.store.transaction(() =>
    publishWorld(service, worldsOf(service).get(SAMPLE_OFFICE_ID), draft),
  );
  await visitors('POST visitors/zones/:id/delete')(id);
  const listed = (await visitors('GET visitors/zones')()).zones.filter(
    ({ areaId }) => areaId === 'cafe',
  );
  // The area stays in the list after the delete call, disabled and with the time since which its
  // room has been missing.
  expect(listed).toMatchObject([{ enabled: false, missingSince: expect.any(String) }]);
});
