import type { LiveTicket, PlayerState, WorldPermission } from '#contracts/office/live.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { API_ROOT } from '#service/frame/pipeline/router.ts';
import { defineTokens } from '#service/frame/tokens.ts';

export const SOCKET_PATH = `${API_ROOT}/live/socket`;

/** Where a guest may go. Null leaves it to the office's own rules, which hold in any case. */
export interface Reach {
  spawnId: string;
  floorIds: readonly string[] | null;
  /** Of the closed rooms. At another one they knock. */
  roomIds: readonly string[] | null;
  seatIds: readonly string[] | null;
}

/** Somebody who may be in an office, member or guest, with their rights there. */
export interface Participant extends Pick<PlayerState, 'actorId' | 'actorType' | 'name'> {
  /** The sign-in or the visit that let them in: when it ends, they are shown out. */
  credentialId: string;
  roles: readonly string[];
  permissions: readonly WorldPermission[];
  reach?: Reach;
}

export interface Admission {
  organizationId: string;
  worldId: string;
  worldVersion: number;
  participant: Participant;
}

// Long enough for a page that is busy building its scene between the ticket and the join.
export const TICKET_LIFETIME_MS = 2 * MINUTE_MS;

export const tickets = defineTokens<Admission>('live-ticket', { lifetimeMs: TICKET_LIFETIME_MS });

/** Good for one join of this person to this world. The caller has checked that they may. */
export function issueTicket(
  company: CompanyContext,
  worldId: string,
  participant: Participant,
): LiveTicket {
  const { organizationId } = company;
  const worldVersion = worldsOf(company).get(worldId).version;
  const ticket = tickets.issue(company, { organizationId, worldId, worldVersion, participant });
  return { ticket, socketPath: SOCKET_PATH, worldVersion };
}
