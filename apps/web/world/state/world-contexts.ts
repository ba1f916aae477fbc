import { createContext, use } from 'react';
import type { Membership, SignedInUser } from '#contracts/accounts/session.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';

export interface WorldMember {
  me: SignedInUser;
  membership: Membership;
  organizationId: string;
}

/** Where a link leads inside the office. A room wins over a person. */
export interface WorldFocus {
  roomId?: string;
  personUserId?: string;
}

export interface MemberSession {
  mode: 'member';
  displayName: string;
  member: WorldMember;
  worldId: string;
  /** The id may be followed by a query: "id?room=lobby". */
  openWorld(worldId: string): void;
  /** Absent in the desktop application, which has no dashboard. */
  openDashboard?(path?: string): void;
  focus?: WorldFocus;
}

interface GuestSession {
  mode: 'guest';
  displayName: string;
  organizationName: string;
  visitId?: string;
  /** Absent when the guest's link has no visit. */
  visitToken?: string;
  hostName?: string;
  /** Absent when nothing is restricted. */
  capabilities?: readonly string[];
}

export type WorldSession = MemberSession | GuestSession | { mode: 'demo'; displayName: string };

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

/** Null for guests and in the demo. */
export function useMemberSession(): MemberSession | null {
  const session = useWorldSession();
  return session.mode === 'member' ? session : null;
}
