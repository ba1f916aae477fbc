/*
 * Checks the arithmetic that places the real room in the office, and then the rig that applies it.
 * The first test uses the pure functions alone. The others build an XrRig on a fake session and
 * camera, and count how often a new reference space is asked for or read the head's pose.
 */
import { Quaternion, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { expect, test, vi } from 'vitest';
import { rigToWorld, shiftRig, turnRigAbout, worldToRig, wrapAngle } from './rig-pose.ts';
import { XrRig } from './xr-rig.ts';

const HALF = Math.PI / 2;
const at = (x: number, y: number, z: number) => ({ x, y, z });
const near = ({ x, y, z }: ReturnType<typeof at>) => ({
  x: expect.closeTo(x),
  y: expect.closeTo(y),
  z: expect.closeTo(z),
});

test('tracked points land in the office, and a turn keeps the head where it is', () => {
  const rig = { position: at(1, 0, 2), yaw: 0 };
  // Tracked z of -1 is one metre ahead: with yaw 0 that is z 2 + 1 = 3. With the quarter turn
  // below, ahead is x, so x becomes 1 + 1 = 2.
  expect(rigToWorld(rig, at(0, 1.6, -1))).toEqual(near(at(1, 1.6, 3)));
  expect(rigToWorld({ ...rig, yaw: HALF }, at(0, 1.6, -1))).toEqual(near(at(2, 1.6, 2)));

  const head = at(1.4, 1.6, 2.3);
  const turned = turnRigAbout(rig, head, 0.7);
  const back = worldToRig(turned, head);
  // worldToRig gives z ahead as positive while rigToWorld takes tracked points, so the sign is
  // turned back first.
  expect(rigToWorld(turned, { ...back, z: -back.z })).toEqual(near(head));
  expect(back).toEqual(near(worldToRig(rig, head)));
  expect(turnRigAbout(rig, head, 2 * Math.PI)).toEqual({
    position: near(rig.position),
    yaw: expect.closeTo(0),
  });
  // x is 1 + 5 - 1.4 = 4.6 and z is 2 + 5 - 2.3 = 4.7. The height is the last argument, not the 9
  // of the target.
  expect(shiftRig(rig, head, at(5, 9, 5), 0.5).position).toEqual(near(at(4.6, 0.5, 4.7)));
  expect([-Math.PI, Math.PI, 7].map(wrapAngle)).toEqual([
    Math.PI,
    Math.PI,
    expect.closeTo(7 - 2 * Math.PI),
  ]);
});

/**
 * Builds a rig and runs its init; the kinds of space named in refused are rejected, as by a
 * runtime without them.
 */
async function tracking(refused: string[] = []) {
  vi.stubGlobal('XRRigidTransform', class {});
  const base = Object.assign(new EventTarget(), { getOffsetReferenceSpace: vi.fn(() => ({})) });
  const requestReferenceSpace = async (type: string) => {
    if (refused.includes(type)) throw new DOMException('No', 'NotSupportedError');
    return base;
  };
  const sessions = { session: { requestReferenceSpace } };
  const camera = { position: new Vector3(0, 1.7, 0), rotationQuaternion: new Quaternion() };
  const rig = new XrRig(...([sessions, camera] as unknown as ConstructorParameters<typeof XrRig>));
  await rig.init();
  return { rig, base, camera };
}

test('the runtime gets a new space only for a pose that differs, and after its own reset', async () => {
  const { rig, base } = await tracking();
  expect(base.getOffsetReferenceSpace).toHaveBeenCalledTimes(1);
  // Rounded to four decimals this x is still 0.0000, so the pose counts as the one already
  // applied.
  rig.set({ position: at(0.00001, 0, 0), yaw: 0 });
  expect(base.getOffsetReferenceSpace).toHaveBeenCalledTimes(1);
  // A reset forgets the applied pose, so the same one is sent again.
  base.dispatchEvent(new Event('reset'));
  expect(base.getOffsetReferenceSpace).toHaveBeenCalledTimes(2);
  rig.dispose();
  base.dispatchEvent(new Event('reset'));
  rig.set({ position: at(3, 0, 0), yaw: 0 });
  expect(base.getOffsetReferenceSpace).toHaveBeenCalledTimes(2);
});

test('the head follows the rig at once, and keeps its heading while looking down', async () => {
  const { rig, camera } = await tracking(['local-floor']);
  expect([rig.floorLevel, rig.referenceSpaceType]).toEqual([false, 'local']);
  rig.sample();
  // A pitch of a quarter turn looks straight down, where no heading can be read. The heading of 0
  // from the first sample stays, and the rig's turn alone then makes the head face x.
  camera.rotationQuaternion = Quaternion.RotationYawPitchRoll(1, HALF, 0);
  rig.sample();
  rig.set({ position: at(2, 1, 3), yaw: HALF });
  expect(rig.headPose()).toEqual({ position: near(at(2, 2.7, 3)), forward: near(at(1, 0, 0)) });
  await expect(tracking(['local-floor', 'local'])).rejects.toThrow('No');
});
