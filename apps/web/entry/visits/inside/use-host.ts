/*
 * Tells who the host is and whether they can be met. The polled directory gives the name, title
 * and presence, while the live store tells whether the host's figure is in the world right now.
 * The two are joined by the host's user id, so nobody is in sight before the directory has named
 * one.
 */
import type { PlayerState } from '#contracts/office/live.ts';
import type { VisitContact } from '#contracts/visitors/visits.ts';
import { usePolling } from '#core/async/use-polling.ts';
import { type LiveState, useLiveStore } from '#core/live/live-store.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { guestLiveApi } from '#core/service/guest-requests.ts';

const VISIT_DIRECTORY_POLL_MS = 30_000;

export interface Host {
  userId: string | undefined;
  name: string | undefined;
  title: string | undefined;
  /** Null while no directory has told. */
  isPresent: boolean | null;
  isInSight: boolean;
}

export function useHost(token: string, capabilities: readonly string[], knownName?: string): Host {
  // Any one directory right will do. Without it the token is withheld, and so no request is made.
  const mayLook = capabilities.some((right) => right.startsWith('guest.directory.'));
  const directory = useDirectory(mayLook ? token : null);
  const entry = directory?.find(({ host }) => host);
  // Not the player itself, who changes with every step.
  const isInSight = useLiveStore((live) => findMember(live, entry?.userId) !== undefined);
  // Being in sight outweighs an older directory entry that says absent. With no directory presence
  // stays null, while a directory without a host gives `false`.
  return {
    userId: entry?.userId,
    name: entry?.name ?? knownName,
    title: entry?.title,
    isPresent: directory && (isInSight || Boolean(entry?.present)),
    isInSight,
  };
}

/**
 * Only human players count, so an AI member with the same id is never taken for the host.
 */
export function findMember({ players }: LiveState, userId?: string): PlayerState | undefined {
  return Object.values(players).find(
    ({ actorType, actorId }) => actorType === 'human' && actorId === userId,
  );
}

function useDirectory(token: string | null): VisitContact[] | null {
  const load = async () => (token ? guestLiveApi.directory(token) : null);
  const directory = useResource(load, [token]);
  // No interval either when there is nothing to load.
  usePolling(directory, token ? VISIT_DIRECTORY_POLL_MS : null);
  return directory.data;
}
