/*
 * Turns results and failures into sentences for the user and hands them to the world's UI store.
 * Commands run through safe, which sends whatever they throw by way of notifyFailure to messageOf.
 */
import { usePreferences } from '#core/preferences/preferences.ts';
import { DestinationError } from '#rules/office/navigation/teleport-resolver.ts';
import type { TextValues } from '#rules/texts/text-table.ts';
import { refusalText } from '#world/scene/play/builder/refusal-text.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { type WorldTextKey, worldText } from '#world/vocabulary/world-texts.ts';

export function notify(key: WorldTextKey, values?: TextValues): void {
  worldUiStore.getState().notify(worldText(key, values));
}

export function messageOf(failure: unknown, fallback = worldText('actionFailed')): string {
  // The code of a DestinationError is itself a text key, so it needs no refusal text.
  if (failure instanceof DestinationError) return worldText(failure.code);
  if (!(failure instanceof Error) || !failure.message) return fallback;
  return refusalText(failure, usePreferences.getState().language);
}

/** Says nothing about work that was only cut short by the engine's end. */
export function notifyFailure(failure: unknown): void {
  if (failure instanceof DOMException && failure.name === 'AbortError') return;
  worldUiStore.getState().notify(messageOf(failure));
}

/**
 * Catches what is thrown during the call itself. If the operation returns a promise, a later
 * rejection is left to the caller.
 */
export function safe<Answer>(operation: () => Answer): Answer | undefined {
  try {
    return operation();
  } catch (failure) {
    notifyFailure(failure);
    return undefined;
  }
}

export function closeOverlay(): void {
  worldUiStore.getState().setModal(null);
}
