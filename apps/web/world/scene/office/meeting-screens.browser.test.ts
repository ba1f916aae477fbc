/*
 * Tests when a meeting's shared screen appears on a wall display and when the display gets its own
 * picture back. `startSharing` builds an office with three screens, fills the live and meeting
 * stores, and returns a `pass` function that runs one update and lists the meeting materials in
 * use. The tests then change a store or remove an entity and run another pass, since nothing
 * changes on the displays between passes. One test renders real video to check which way up it is.
 */
import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { expect, test } from 'vitest';
import type { PlayerState } from '#contracts/office/live.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { BASE_LOOK_IDS } from '#rules/avatar/appearance.ts';
import { fillAll, fillArea } from '#world/scene/painting/strokes.ts';
import { openTestOffice, testEntity } from '#world/scene/testing/test-scene.ts';
import {
  communicationsPanelStore,
  type MeetingPeer,
} from '#world/state/communications-panel-store.ts';
import { MeetingScreens } from './meeting-screens.ts';

const MEETING = {
  id: 'm',
  title: 'Review',
  worldId: 'hq',
  roomId: 'meeting',
  self: { admission: 'admitted' },
};

/**
 * World and room are left out so that `standIn` has to supply them for each situation.
 */
const VIEWER: Omit<PlayerState, 'worldId' | 'roomId'> = {
  sessionId: 's',
  actorId: 'ada',
  actorType: 'human',
  name: 'Ada',
  appearance: { characterId: 'velkari-v1', appearanceVersion: 1, presetId: BASE_LOOK_IDS[0] },
  status: 'online',
  floorId: 'ground',
  position: { x: 3, y: 0, z: 1 },
  rotation: 0,
  animation: 'idle',
  sequence: 0,
  timestamp: 0,
};

function peer(identity: string, screen: boolean): MeetingPeer {
  const devices = { microphone: false, camera: false, screen };
  return { ...devices, identity, name: identity, local: false, speaking: false, quality: 'good' };
}

function standIn(roomId: string | null, worldId = 'hq'): void {
  useLiveStore.setState({ connection: 'connected', session: { ...VIEWER, worldId, roomId } });
}

/**
 * With a stream the office gets the `webgl` engine for real rendering; without one the argument is
 * undefined and the helper's default applies.
 */
async function startSharing(stream?: MediaStream) {
  const { scene, entities } = openTestOffice({}, stream && 'webgl');
  // One screen in the meeting's room, one in another room and one in no room; only the first may
  // ever show the share.
  await entities.reconcile([
    testEntity('here', { entityType: 'screen', roomId: 'meeting' }),
    testEntity('next-door', { entityType: 'screen', roomId: 'open-area' }),
    testEntity('corridor', { entityType: 'screen' }),
  ]);
  const attached: string[] = [];
  const screens = new MeetingScreens(
    scene,
    entities,
    { worldId: 'hq' },
    {
      // Stands in for the real media connection and logs each start and end, so a test can count
      // bindings as well as see the result.
      attach(identity, _source, video) {
        video.srcObject = stream ?? null;
        attached.push(identity);
        return () => attached.push(`${identity} ended`);
      },
    },
  );
  standIn('meeting');
  // Ada comes first but shares nothing, so Ben is the first sharer, and Cy, who also shares, must
  // be passed over.
  const peers = [peer('ada', false), peer('ben', true), peer('cy', true)];
  communicationsPanelStore.setState({
    connection: 'connected',
    meeting: MEETING,
    peers,
    revision: 0,
  });
  const pass = () => {
    // The step equals the pass interval, so each call does a full pass instead of just adding up
    // time.
    screens.update(0.2);
    return scene.meshes.flatMap(({ material }) =>
      material?.name.startsWith('meeting-screen:') ? material.name : [],
    );
  };
  return { scene, entities, attached, pass };
}

test("the first sharer shows on the room's screen, and is bound anew when tracks change", async () => {
  const { attached, pass, entities, scene } = await startSharing();
  // Two passes with nothing changed must bind only once; a second binding would add entries to the
  // log checked below.
  expect([pass(), pass()]).toEqual([['meeting-screen:here'], ['meeting-screen:here']]);
  // Changes the signature from `ben:0` to `ben:1`, which ends the first binding and starts another
  // in the same pass. Removing the entity afterwards accounts for the last `ben ended`.
  communicationsPanelStore.setState({ revision: 1 });
  pass();
  entities.remove('here');
  pass();
  expect(attached).toEqual(['ben', 'ben ended', 'ben', 'ben ended']);
  expect(scene.getTextureByName('meeting:here')).toBeNull();
});

test('the shared picture is drawn upright', async () => {
  const slide = document.createElement('canvas');
  const pen = slide.getContext('2d');
  if (!pen) throw new Error('No 2D canvas');
  const { scene, entities, pass } = await startSharing(slide.captureStream());
  entities.remove('next-door');
  entities.remove('corridor');
  scene.activeCamera = new FreeCamera('close', new Vector3(0, 2, -1.5), scene);
  pass();
  const topAndBottom = async () => {
    // Painted anew on each poll, because a captured canvas stream delivers a frame only when the
    // canvas is drawn on.
    fillAll(pen, '#0000ff');
    fillArea(pen, '#ff0000', [0, 0, slide.width, slide.height / 2]);
    scene.render();
    // Reads a column one pixel wide and 64 high. WebGL counts rows from the bottom, so row 56 lies
    // near the top and row 8 near the bottom.
    const { buffer } = await scene.getEngine().readPixels(48, 0, 1, 64);
    const column = new Uint8Array(buffer);
    const colourAt = (row: number) =>
      [...column.subarray(4 * row, 4 * row + 3)].map((part) => part > 128);
    return [colourAt(56), colourAt(8)];
  };
  await expect.poll(topAndBottom, { timeout: 60_000 }).toEqual([
    [true, false, false],
    [false, false, true],
  ]);
});

const setPanel = communicationsPanelStore.setState;

// Each case breaks one condition for showing, starting from a share that is visible.
test.each([
  { when: 'the viewer leaves the room', change: () => standIn(null) },
  { when: 'the viewer is next door', change: () => standIn('open-area') },
  { when: 'the viewer is in another office', change: () => standIn('meeting', 'branch') },
  {
    when: 'the live channel drops',
    change: () => useLiveStore.setState({ connection: 'offline' }),
  },
  { when: 'the media drop', change: () => setPanel({ connection: 'reconnecting' }) },
  { when: 'nobody shares', change: () => setPanel({ peers: [] }) },
  {
    when: 'the viewer is not admitted',
    change: () => setPanel({ meeting: { ...MEETING, self: { admission: 'waiting' } } }),
  },
  {
    when: 'meeting and viewer are in no room',
    // Equal but absent rooms must not count as the same room.
    change() {
      setPanel({ meeting: { ...MEETING, roomId: null } });
      standIn(null);
    },
  },
])('the display gets its own picture back when $when', async ({ change }) => {
  const { scene, pass } = await startSharing();
  const display = scene.getMeshByName('here:display');
  // Taken before the first pass, while the display still has its own material.
  const ownPicture = display?.material;
  pass();
  change();
  expect(pass()).toEqual([]);
  expect(display?.material).toBe(ownPicture);
});
