import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { logger } from '#core/kit/logger.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { keepStatusFor } from '#world/engine/people/own-status.ts';
import { WorldEngine } from '#world/engine/world-engine.ts';
import type { WorldEntry } from '#world/page/world-entry.ts';
import { worldAnchorStore } from '#world/state/anchor-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useWorldText, worldText } from '#world/vocabulary/world-texts.ts';
import { GraphicsError } from './failure-advice.ts';

export function useEngine(stage: RefObject<HTMLElement | null>, entry: WorldEntry) {
  return useEngineOn(stage, (canvas) => startEngine(canvas, entry));
}

/** One engine for as long as the page is mounted; null when there is none. */
export function useEngineOn(
  stage: RefObject<HTMLElement | null>,
  create: (canvas: HTMLCanvasElement) => WorldEngine | null,
) {
  const [engine, setEngine] = useState<WorldEngine | null>(null);
  const open = useEffectEvent(create);
  const label = useWorldText().t('canvas');

  // Before the first paint, which would otherwise show what the previous office left in the stores.
  useLayoutEffect(() => {
    // Not drawn by React: a canvas serves one engine only, and an effect can run twice.
    const canvas = Object.assign(document.createElement('canvas'), {
      id: 'world-canvas',
      role: 'application',
      tabIndex: 0,
    });
    stage.current?.append(canvas);
    const started = open(canvas);
    setEngine(started);
    return () => {
      started?.dispose();
      canvas.remove();
      forgetOffice();
    };
  }, [stage]);

  useEffect(() => {
    stage.current?.querySelector('canvas')?.setAttribute('aria-label', label);
  }, [stage, label]);

  return engine;
}

function startEngine(canvas: HTMLCanvasElement, entry: WorldEntry): WorldEngine | null {
  keepStatusFor(visitorOf(entry));
  let engine: WorldEngine | undefined;
  try {
    engine = new WorldEngine(canvas);
    void engine.start(...startArguments(entry));
    return engine;
  } catch (failure) {
    logger.error('The 3D engine could not start', failure);
    engine?.dispose();
    const error = failure instanceof Error ? failure.message : worldText('webglUnavailable');
    worldUiStore.setState({ error, errorCause: new GraphicsError(error, { cause: failure }) });
    return null;
  }
}

function visitorOf(entry: WorldEntry): string | undefined {
  if (entry.kind !== 'live') return undefined;
  return entry.guestToken ?? useSessionStore.getState().me?.user.id;
}

function startArguments(entry: WorldEntry): Parameters<WorldEngine['start']> {
  switch (entry.kind) {
    case 'live': {
      const { organizationId: org, worldId, appearance, guestToken } = entry;
      return [undefined, { live: { org, worldId, appearance, guestToken } }];
    }
    case 'demo':
      return [entry.snapshot, { appearance: toCharacterRecipe(entry.appearance) }];
    case 'studio':
      return [entry.snapshot, { studio: entry.host }];
    case 'preview':
      return [entry.snapshot];
  }
}

/** The stores outlive the page. Only the person's own status goes with them to the next office. */
function forgetOffice(): void {
  const { userStatus } = worldUiStore.getState();
  worldUiStore.setState({ ...worldUiStore.getInitialState(), userStatus });
  worldAnchorStore.setState(worldAnchorStore.getInitialState());
}
