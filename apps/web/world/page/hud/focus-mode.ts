/*
 * Asks the engine to make a busy person available, and to make any other status busy.
 */
import type { WorldEngine } from '#world/engine/world-engine.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

/** Focus mode is the status "busy". */
export function toggleFocusMode(engine: Pick<WorldEngine, 'setUserStatus'>): void {
  engine.setUserStatus(worldUiStore.getState().userStatus === 'busy' ? 'available' : 'busy');
}
