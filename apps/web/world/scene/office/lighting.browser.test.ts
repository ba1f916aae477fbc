/*
 * Checks the office lighting in a real browser scene: sun and fill strength, dusk, shadow casters
 * and the two ways to obtain the studio reflections. Each test opens its own office and drives the
 * lighting object, then reads the result from the Babylon scene, finding lights by name. The tests
 * that load an environment ask for the `webgl` variant.
 */
import type { Scene } from '@babylonjs/core/scene.js';
import { afterEach, expect, test, vi } from 'vitest';
import { openTestOffice, testEntity } from '#world/scene/testing/test-scene.ts';

// Puts the real `XMLHttpRequest` opening back after the test that redirects it.
afterEach(() => {
  vi.restoreAllMocks();
});

const sunOf = (scene: Scene) => scene.getLightByName('afternoon-sun');
const shadowMapOf = (scene: Scene) => sunOf(scene)?.getShadowGenerator()?.getShadowMap();

test('a direction that nobody chose gets the studio sun; any other is taken as given', () => {
  const { scene, lighting } = openTestOffice();
  // Here z is 0.0005 off the default, within the tolerance of 0.001; the later 0.352 is 0.002 off
  // and so counts as chosen.
  lighting.apply({ ambient: 0.9, sun: 1.7, direction: { x: -0.5, y: -1, z: 0.3505 } });
  expect(sunOf(scene)).toMatchObject({
    intensity: 3.4,
    direction: { x: 0.67, y: -0.72, z: -0.18 },
  });
  lighting.apply({ ambient: 1.8, sun: 0.85, direction: { x: -0.5, y: -1, z: 0.352 } });
  expect(sunOf(scene)).toMatchObject({ intensity: 1.7, direction: { x: -0.5, y: -1, z: 0.352 } });
  expect(scene.getLightByName('daylight')?.intensity).toBeCloseTo(0.16);
});

test('a low sun is amber and dims the studio; daylight comes back as it was', async () => {
  const { scene, lighting } = openTestOffice({}, 'webgl');
  const light = () => [sunOf(scene)?.diffuse.toHexString(), scene.environmentIntensity];
  // Set before the environment exists, so the dimmed 0.27 shows that loading applies the dusk
  // already in force.
  lighting.apply({ ambient: 3, sun: 0.6, direction: { x: 0.9, y: -0.3, z: 0 } });
  await lighting.loadEnvironment();
  expect(light()).toEqual(['#FFC48C', expect.closeTo(0.27)]);
  lighting.apply({ ambient: 3, sun: 1.45, direction: { x: 0.64, y: -0.72, z: 0.16 } });
  expect(light()).toEqual(['#FFECD6', 0.45]);
});

test('furniture casts once; floors, walls, glass, props and the backdrop never', async () => {
  const { scene, world, geometry, lighting, background, furnish } = openTestOffice({
    entities: [testEntity('lamp', { entityType: 'lamp' })],
  });
  geometry.build(world);
  background.setImmersive(true);
  background.apply('emerald-garden');
  lighting.configure('medium', true, []);
  await furnish();
  lighting.addCasters(scene.meshes);
  const casters = shadowMapOf(scene)?.renderList?.filter(
    (mesh) => mesh.isEnabled() && mesh.isVisible,
  );
  // The scene's meshes are offered again after `configure` has taken in those present, so a mesh
  // admitted twice would appear twice here.
  expect(casters?.map(({ name }) => name)).toEqual([
    'meeting-name-frame',
    'lamp:0',
    'lamp:1',
    'lamp:2',
  ]);
  expect(shadowMapOf(scene)?.getRenderSize()).toBe(1024);
  lighting.configure('low', true, []);
  expect(shadowMapOf(scene)).toBeUndefined();
});

test('the studio file and the computed environment give the same light', async () => {
  const fromFile = openTestOffice({}, 'webgl');
  await fromFile.lighting.loadEnvironment();

  // The real method is kept before the spy replaces it; calling it through the prototype would
  // recurse.
  const { open } = XMLHttpRequest.prototype;
  vi.spyOn(XMLHttpRequest.prototype, 'open').mockImplementation(function (
    this: XMLHttpRequest,
    method,
    url,
  ) {
    // Only the studio file's address is changed, which makes its loading fail and forces the
    // computed fallback.
    open.call(this, method, String(url).replace('studio.light', 'missing.light'), true);
  });
  const computed = openTestOffice({}, 'webgl');
  await computed.lighting.loadEnvironment();

  const [file, fallback] = [fromFile, computed].map(({ scene }) => scene.environmentTexture);
  expect([file?.getClassName(), fallback?.getClassName()]).toEqual([
    'CubeTexture',
    'HDRCubeTexture',
  ]);
  // These terms describe the diffuse light from the surroundings. Two digits allow a difference
  // below 0.005, and a missing fallback value becomes NaN, which fails.
  for (const term of ['x', 'y', 'z', 'yy'] as const) {
    expect(file?.sphericalPolynomial?.[term].x).toBeCloseTo(
      fallback?.sphericalPolynomial?.[term].x ?? Number.NaN,
      2,
    );
  }
  expect(computed.scene.environmentIntensity).toBe(0.45);
});
