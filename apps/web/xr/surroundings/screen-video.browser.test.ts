/*
 * Drives the video plane through a share from start to end: not live, live, another person, a new
 * revision of the tracks, panel closed. The panel is one object changed in place, and after each
 * change a single update has to bring the scene in line. Attaching is faked and notes who is let
 * go.
 */
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { expect, onTestFinished, test, vi } from 'vitest';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { createTestScene } from '#world/scene/testing/test-scene.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { type ScreenPanel, ScreenVideo } from './screen-video.ts';

test('the video lies over the panel’s window while somebody shares, and follows who it is', () => {
  const scene = createTestScene();
  const detached: string[] = [];
  const attach = vi.spyOn(meetingMedia, 'attach').mockImplementation((identity) => () => {
    detached.push(identity);
  });
  onTestFinished(() => attach.mockRestore());
  const window = { x: 30, y: 110, w: 1700, h: 956 };
  const panel = { id: 'screen', identity: 'ana', live: false, width: 1760, height: 1100, window };
  const root = new TransformNode('root', scene);
  let isOpen = true;
  const panels = { isOpen: () => isOpen, rootOf: () => root };
  const screen = new ScreenVideo(scene, panels, panel satisfies ScreenPanel);
  const planes = () => scene.meshes.filter(({ name }) => name === 'xr:screen-video');
  const after = (change: () => void) => {
    change();
    screen.update();
    return [screen.state?.identity, planes().length];
  };

  expect(after(() => {})).toEqual([undefined, 0]);
  expect(after(() => Object.assign(panel, { live: true }))).toEqual(['ana', 1]);
  const { x, y } = planes()[0]?.position ?? {};
  // The window's middle is at 30 + 850 = 880, half of 1760, so x is 0. Downwards it is at 110 +
  // 478 = 588, which is 38 pixels below the middle at 550.
  expect([x, y]).toEqual([expect.closeTo(0), expect.closeTo(-0.038)]);
  expect(after(() => Object.assign(panel, { identity: 'omar' }))).toEqual(['omar', 1]);
  // His picture arrives after the news that he shares.
  const arrive = () =>
    communicationsPanelStore.setState(({ revision }) => ({ revision: revision + 1 }));
  expect(after(arrive)).toEqual(['omar', 1]);
  // Once for Ana and twice for Omar, whose second time comes from the new revision alone.
  expect(attach).toHaveBeenCalledTimes(3);
  isOpen = false;
  expect(after(() => {})).toEqual([undefined, 0]);
  expect(detached).toEqual(['ana', 'omar', 'omar']);
  expect(scene.textures.filter(({ name }) => name.startsWith('xr:'))).toEqual([]);
});
