import type { PresenceStatus } from '#contracts/office/live.ts';
import type { LiveConnection } from '#core/live/live-connection.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { knownPresence, PRESENCE } from '#rules/office/presence.ts';
import { type UserStatus, worldUiStore } from '#world/state/world-ui-store.ts';

type Channel = Pick<LiveConnection, 'attached' | 'send'>;

export const PRESENCE_OF: Record<UserStatus, PresenceStatus> = {
  available: 'online',
  busy: 'do_not_disturb',
  away: 'away',
};

let statusOwner: string | undefined;

/** A status follows its person from office to office, and passes to nobody else on this page. */
export function keepStatusFor(person: string | undefined): void {
  if (person !== statusOwner) worldUiStore.setState({ userStatus: 'available' });
  statusOwner = person;
}

export function setUserStatus(live: Channel, userStatus: UserStatus): void {
  worldUiStore.setState({ userStatus });
  if (live.attached) live.send('presence.update', { status: PRESENCE_OF[userStatus] });
}

/**
 * After a join, page and office must say the same. What was chosen on this page holds; a page that
 * comes without a choice takes over the status of the tab that it has replaced.
 */
export function agreeOnStatus(live: Channel, { isResumed }: { isResumed: boolean }): void {
  const { userStatus } = worldUiStore.getState();
  const inOffice =
    PRESENCE[knownPresence(useLiveStore.getState().session?.status ?? 'online')].choice;
  if (userStatus === inOffice) return;
  if (userStatus === 'available' && !isResumed) worldUiStore.setState({ userStatus: inOffice });
  else setUserStatus(live, userStatus);
}
