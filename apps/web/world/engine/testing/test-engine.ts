import { expect, onTestFinished } from 'vitest';
import { DEFAULT_PREFERENCES, usePreferences } from '#core/preferences/preferences.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import type { StartOptions } from '#world/engine/start/choose-office.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { type EngineOnPage, mountEngine } from './engine-on-page.ts';
import { skipDrawing } from './skip-drawing.ts';

/** A small engine on a page that has seen no other; it ends with the test. */
export function mountTestEngine({ drawsPixels = false } = {}): EngineOnPage {
  if (!drawsPixels) onTestFinished(skipDrawing());
  const cheap = { quality: 'low', renderScale: 0.5, shadows: false, reducedMotion: true } as const;
  usePreferences.setState({ ...DEFAULT_PREFERENCES, ...cheap });
  worldUiStore.setState(worldUiStore.getInitialState());
  builderToolStore.setState(builderToolStore.getInitialState());
  const mounted = mountEngine('480px', '320px');
  onTestFinished(mounted.close);
  return mounted;
}

/** Under an id of its own, so that it finds no draft of an earlier test. */
export async function startTestEngine(
  world = createTestOffice({ worldId: crypto.randomUUID() }),
  options?: StartOptions,
): Promise<EngineOnPage> {
  const mounted = mountTestEngine();
  await mounted.engine.start(world, options);
  expect(worldUiStore.getState()).toMatchObject({ error: null, loading: 100 });
  return mounted;
}

export function pressKey(key: string, modifiers: KeyboardEventInit = {}): void {
  for (const type of ['keydown', 'keyup']) {
    window.dispatchEvent(new KeyboardEvent(type, { key, ...modifiers }));
  }
}
