import { useState } from 'react';
import type { Membership } from '#contracts/accounts/session.ts';
import { logger } from '#core/kit/logger.ts';
import { useNews } from '#core/live/use-news.ts';
import { productApi } from '#core/service/product-api.ts';
import { useSessionStore } from './session-store.ts';

/** Rights are given and withdrawn, and people removed, while their pages are open. */
export function useCurrentMemberships(): void {
  useNews(refreshMemberships);
}

async function refreshMemberships(): Promise<void> {
  const before = useSessionStore.getState().me;
  try {
    const { user, memberships } = await productApi.me.get();
    // Signed in, signed out or loaded again meanwhile.
    if (!before || useSessionStore.getState().me !== before || user.id !== before.user.id) return;
    if (JSON.stringify(memberships) === JSON.stringify(before.memberships)) return;
    useSessionStore.setState({ me: { ...before, memberships } });
  } catch (failure) {
    // The end of a session takes no page away either: the next save tells, and keeps what was typed.
    logger.debug('The memberships were not refreshed', failure);
  }
}

/**
 * The membership for a page of `area`. A withdrawn right, or a module that was turned off, stays with
 * the page until the member goes elsewhere, for the sake of what they are typing there; the service
 * refuses it from the first moment. Home has nothing to type.
 */
export function useRightsIn(area: string, membership: Membership): Membership {
  const [last, setLast] = useState({ area, membership, shown: membership });
  if (last.area !== area || last.membership !== membership) {
    const isSamePage =
      area !== 'home' &&
      last.area === area &&
      last.membership.organizationId === membership.organizationId;
    const held = isSamePage ? last.shown : { permissions: [], modules: [] };
    // Held ones first: in another order they would pass for new rights, and lists would load anew.
    const permissions = [...new Set([...held.permissions, ...membership.permissions])];
    const modules = [...new Set([...(held.modules ?? []), ...(membership.modules ?? [])])];
    setLast({ area, membership, shown: { ...membership, permissions, modules } });
  }
  return last.shown;
}
