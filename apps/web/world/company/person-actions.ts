/*
 * Works out which of four actions a session's person may take towards somebody else, from the
 * session's mode and permissions and the other's type and status.
 */
import { hasArea } from '#world/page/navigation/destinations.ts';
import { isPersonActor } from '#world/state/name-tags.ts';
import type { WorldSession } from '#world/state/world-contexts.ts';

export type PersonActions = Record<'message' | 'call' | 'goTo' | 'profile', boolean>;

const NONE: PersonActions = { message: false, call: false, goTo: false, profile: false };

/** What the session's person may do with somebody else in the office. */
export function personActions(
  session: WorldSession,
  { actorType, status }: { actorType: string; status: string },
): PersonActions {
  // Comes before the mode is looked at, so an agent, for one, gets no action even in a demo.
  if (!isPersonActor(actorType)) return NONE;
  const isMember = actorType === 'human';
  if (session.mode === 'demo') return { ...NONE, goTo: true };
  if (session.mode === 'guest') {
    return { ...NONE, goTo: true, message: isMember && Boolean(session.visitToken) };
  }
  // Demo and guest sessions have returned by now, which leaves the member session, the one with a
  // membership to read.
  const { permissions } = session.member.membership;
  return {
    message: permissions.includes('communications.read'),
    call:
      isMember && status !== 'do_not_disturb' && permissions.includes('communications.call.create'),
    goTo: true,
    profile: isMember && hasArea(session, 'people'),
  };
}
