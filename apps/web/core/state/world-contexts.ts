import { createContext, use } from 'react';
import type { WorldEngine } from '#world/engine/world-engine.ts';

export interface WorldSession {
  mode: 'member' | 'guest' | 'demo';
  displayName: string;
}

/** Null outside the office: components that can live without one read this and then do nothing. */
export const WorldClientContext = createContext<WorldEngine | null>(null);

export function useWorldClient(): WorldEngine {
  const client = use(WorldClientContext);
  if (!client) throw new Error('World client is not ready.');
  return client;
}

export const WorldSessionContext = createContext<WorldSession | null>(null);

const DEMO_SESSION: WorldSession = { mode: 'demo', displayName: '' };

export function useWorldSession(): WorldSession {
  return use(WorldSessionContext) ?? DEMO_SESSION;
}
