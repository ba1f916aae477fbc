/*
 * Checks which animation clip a person shows as actions follow each other, and how far along it
 * is. Short stories of actions are played in half-second steps against clips of one second, so a
 * sitting or standing transition fills two steps before the next clip appears.
 */
import { expect, test } from 'vitest';
import type { AvatarAction } from './character-visual.ts';
import { ClipPlayer, nextRestingTempo, REQUIRED_CLIPS } from './clip-player.ts';

const createPlayer = (names: readonly string[] = [...REQUIRED_CLIPS, 'VLK_Wave']) =>
  new ClipPlayer(new Map(names.map((name) => [name, { seconds: 1 }])), nextRestingTempo());

/** Half a second for each action; one with an exclamation mark is instant. */
function clipsShown(story: string, player = createPlayer()): string {
  const clips = story.split(' ').map((step) => {
    player.advance(0.5, step.replace('!', '') as AvatarAction, step.endsWith('!'));
    return player.clip?.replace('VLK_', '');
  });
  return clips.join(' ');
}

// In `sit! idle talk idle` the person must stand up first, and the change to `talk` does not
// restart that. A wave plays once and then idles until another action has come between.
test.each([
  ['sit work meeting', 'SitDown SitDown Seated'],
  ['sit sit!', 'SitDown Seated'],
  ['sit! walk', 'Seated Walk'],
  ['sit! idle talk idle', 'Seated StandUp StandUp Idle'],
  ['sit! idle idle!', 'Seated StandUp Idle'],
  ['sit! idle sit', 'Seated StandUp SitDown'],
  ['sit! wave wave wave', 'Seated StandUp StandUp Wave'],
  ['wave wave wave wave idle wave', 'Wave Wave Idle Idle Idle Wave'],
  ['wave!', 'Idle'],
])('"%s" shows "%s"', (story, clips) => {
  expect(clipsShown(story)).toBe(clips);
});

test('a model that cannot wave idles', () => {
  expect(clipsShown('wave', createPlayer(REQUIRED_CLIPS))).toBe('Idle');
});

test('loops wrap, running is faster, and time never runs backwards', () => {
  const player = createPlayer();
  player.advance(1, 'run', false);
  player.advance(-5, 'walk', false);
  // The run ends past its one-second loop and wraps to 0.65; the negative step adds nothing.
  expect(player.phase).toBeCloseTo(0.65);
});

test.each(['idle', 'sit'] as const)('people who begin to %s together drift apart', (action) => {
  const phases = Array.from({ length: 5 }, () => {
    const player = createPlayer();
    player.advance(0, action, true);
    player.advance(0.8, action, false);
    return player.phase;
  }).sort();
  // Sorted phases make neighbours comparable: the smallest gap shows that no two of the five move
  // in step.
  const gaps = phases.slice(1).map((phase, at) => phase - (phases[at] ?? 0));
  expect(Math.min(...gaps)).toBeGreaterThan(0.02);
});

test('sitting down eases in and holds its last frame; a reset forgets the seat', () => {
  const player = createPlayer();
  player.advance(0.25, 'sit', false);
  // A quarter of the way, smooth easing gives 0.25² × (3 − 2 × 0.25) = 0.156 instead of 0.25.
  expect(player.sittingBlend).toBeCloseTo(0.156);
  player.advance(5, 'sit', false);
  expect(player).toMatchObject({ phase: 1, sittingBlend: 1 });
  player.reset();
  // Without the reset, a seated person would show `StandUp` here first.
  expect(clipsShown('idle', player)).toBe('Idle');
});
