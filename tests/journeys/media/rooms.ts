/*
 * Tests media rooms by themselves, with no meeting around them. A service side defines a fresh
 * kind of room and hands out grants, two pages join with these, and what one page does is judged
 * by what the other receives. Rights stay with the service, which can change them while people are
 * inside. The tests know the service only through a small interface, so they can run for another
 * form of room. Connections that are refused are tested apart, with no room at all.
 */
import { randomUUID } from 'node:crypto';
import type { Page } from 'playwright';
import { describe, expect, onTestFinished, test } from 'vitest';
import type { RoomOptions } from '#communications/media/media-room.ts';
import type { MediaGrant, MediaPermissions } from '#contracts/communications/media.ts';
import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import { issueGrant } from '#service/areas/media/passes.ts';
import { arrivingAt, expectNoSoundLeaves, expectSound, inPage } from './probes.ts';
import { stage } from './stage.ts';

/** The service's side of one fresh room. A form of `MediaRoom` is tested by giving one of these. */
interface RoomService {
  grant(identity: string): MediaGrant;
  /** Null shows the person out. */
  setRights(identity: string, rights: MediaPermissions | null): void;
}

/**
 * A test withdraws one right by spreading this and overriding it, since `setRights` replaces the
 * whole set.
 */
const ALL = { audio: true, video: true, screen: true, data: true, subscribe: true };

/**
 * The service outlives each test and the subject is the same in each room, so a random kind keeps
 * one test's people and rights from the next.
 */
function localRoomService(): RoomService {
  const rooms = mediaRoomsOf(stage.company);
  const kind = randomUUID();
  const rights = new Map<string, MediaPermissions | null>();
  rooms.define({
    name: kind,
    rightsOf: (_company, pass) => rights.get(pass.identity) ?? undefined,
  });
  return {
    // The rights are set before the grant is issued, so they are there when the page connects with
    // it.
    grant(identity) {
      rights.set(identity, ALL);
      const person = { identity, name: identity, credentialId: identity };
      return issueGrant(stage.company, { kind, subjectId: 'room', ...person });
    },
    setRights(identity, changed) {
      // The map alone tells nobody anything. The review makes the rooms ask `rightsOf` again, and
      // there null becomes undefined, the same answer as for somebody who was given no grant.
      rights.set(identity, changed);
      rooms.reviewAll();
    },
  };
}

const eventsOf = (page: Page) => inPage(page, () => media.roomEvents.map(({ type }) => type));
const publish = (page: Page, source: 'microphone' | 'camera') =>
  page.evaluate(async (kind) => media.room.publish(kind, await media.captureForRoom(kind)), source);

/**
 * Ana is on the owner's page and Ben on the employee's, but in the room they go by these names and
 * not by their accounts.
 */
async function join(
  service: RoomService,
  identity: 'ana' | 'ben',
  audience: RoomOptions['audience'] = 'open',
): Promise<Page> {
  const page = await stage.pageOf(identity === 'ana' ? 'owner' : 'employee');
  const grant = service.grant(identity);
  await page.evaluate((given) => media.joinRoom(given.grant, given.audience), { grant, audience });
  return page;
}

// The hosted form belongs in this list wherever a media-room service can be reached.
describe.each([{ form: 'directly connected peers', openService: localRoomService }])(
  'a room of $form',
  ({ openService }) => {
    test('carries tracks and data, and lets go of everything but the tracks', async () => {
      const service = openService();
      const ana = await join(service, 'ana');
      // Ana publishes before Ben is there, so he has to be told of a track that already exists.
      await publish(ana, 'microphone');
      const ben = await join(service, 'ben');
      await publish(ben, 'microphone');
      await ana.evaluate(() => media.room.setMuted('microphone', true));
      // Publishing again while muted must neither open the microphone nor add a second track.
      await publish(ana, 'microphone');
      await expectNoSoundLeaves(ana);
      await inPage(ben, () => media.room.others).toMatchObject([
        { identity: 'ana', tracks: [{ source: 'microphone', muted: true }] },
      ]);
      await ana.evaluate(() => media.room.setMuted('microphone', false));
      await expectSound(ben);

      await ana.evaluate(() => media.room.sendData('note', Uint8Array.of(7), 'reliable'));
      await inPage(ben, () => media.roomEvents).toEqual([
        { type: 'data', from: 'ana', topic: 'note', payload: Uint8Array.of(7) },
      ]);

      await ben.evaluate(() => media.room.disconnect());
      await inPage(ana, () => media.room.others).toEqual([]);
      // The page's own element and microphone: the room owns neither.
      await inPage(ben, () => media.leftovers()).toEqual({ tracks: 1, elements: 1 });
      // Leaving by oneself tells no event, unlike being shown out, which tells two.
      await eventsOf(ben).toEqual(['data']);
    });

    test('with a chosen audience, a track flows only where both sides want it', async () => {
      const service = openService();
      const ana = await join(service, 'ana', 'chosen');
      const ben = await join(service, 'ben', 'chosen');
      // Ben wants everybody but Ana has allowed nobody yet, so he learns of her two tracks and
      // gets no media.
      await ben.evaluate(() => media.room.listenTo('everybody'));
      await publish(ana, 'microphone');
      await publish(ana, 'camera');
      await inPage(ben, () => media.room.others[0]?.tracks).toMatchObject([
        { media: null },
        { media: null },
      ]);
      // Not even a connection is made before both sides agree.
      expect(await ben.evaluate(() => media.connectionsMade())).toBe(0);

      await ana.evaluate(() =>
        media.room.allowListeners([{ identity: 'ben', microphoneOnly: true }]),
      );
      await expectSound(ben);
      await arrivingAt(ben).toEqual(['audio']);
      await ana.evaluate(() => media.room.allowListeners('everybody'));
      await arrivingAt(ben).toEqual(['audio', 'video']);
      // Ana still allows everybody; the listener's empty list is enough to stop both tracks.
      await ben.evaluate(() => media.room.listenTo([]));
      await arrivingAt(ben).toEqual([]);
    });

    test('tells when the service withdraws a right or closes the room', async () => {
      const service = openService();
      const ana = await join(service, 'ana');
      const ben = await join(service, 'ben');
      await publish(ana, 'camera');
      // A source that was taken back must be publishable again, and arrive once.
      await ana.evaluate(() => media.room.unpublish('camera'));
      await publish(ana, 'camera');
      await arrivingAt(ben).toEqual(['video']);

      service.setRights('ana', { ...ALL, video: false });
      await arrivingAt(ben).toEqual([]);
      await inPage(ana, () => media.room.permissions).toMatchObject({ video: false });
      await expect(publish(ana, 'camera')).rejects.toThrow();
      service.setRights('ana', null);
      // The list is compared whole: losing just the video right told no event.
      await eventsOf(ana).toEqual(['withdrawn', 'disconnected']);
    });
  },
);

// `loadsMore` tells whether joining fetches further scripts, which the direct form must do
// without.
test.each([
  { form: 'directly connected peers', path: '/api/v1/media/peers', loadsMore: false },
  { form: 'a hosted service', path: '/api/v1/hosted', loadsMore: true },
])(
  'a room of $form that does not let one in fails as a connection',
  async ({ path, loadsMore }) => {
    const page = await stage.pageOf('guest');
    // The page is shared, so a route left on it would reach into later tests.
    onTestFinished(() => page.unrouteAll());
    await page.route('**/validate?*', (route) => route.fulfill({ status: 401, body: 'Bad token' }));
    const scripts: string[] = [];
    page.on(
      'request',
      (request) => request.resourceType() === 'script' && scripts.push(request.url()),
    );
    const failure = await page.evaluate(
      (url) => media.joinRoom({ url, token: 'made up' }, 'open').catch(({ name }) => name),
      stage.app.origin.replace('http', 'ws') + path,
    );
    expect(failure).toBe('ConnectionError');
    expect(scripts.length > 0).toBe(loadsMore);
    await eventsOf(page).toEqual([]);
  },
);
