import { create } from 'zustand';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import { logger } from '#core/kit/logger.ts';
import { ApiError, isRefusal } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { tellOtherTabs } from './other-tabs.ts';

/** "unknown" also follows a load that failed; it and "loading" keep the user known before. */
export type SessionStatus = 'unknown' | 'loading' | 'ready' | 'anonymous';

interface SessionStore {
  status: SessionStatus;
  me: SignedInUser | null;
  /** The last sign-out never reached the service, so its session may still be open. */
  signOutFailed: boolean;
  /** Gives null for a visitor who is not signed in, and rejects on any other failure. */
  load(): Promise<SignedInUser | null>;
  /** The store is anonymous afterwards, even when the request failed and this rejects. */
  signOut(): Promise<void>;
  /** Notes where the person works, for their next visit. Never rejects. */
  remember(organizationId: string, worldId?: string | null): Promise<void>;
}

export const useSessionStore = create<SessionStore>()((set, get) => ({
  status: 'unknown',
  me: null,
  signOutFailed: false,

  async load() {
    const knewNobody = get().me === null;
    set({ status: 'loading' });
    try {
      await productApi.auth.session();
      const me = await productApi.me.get();
      set({ status: 'ready', me, signOutFailed: false });
      if (knewNobody) tellOtherTabs();
      return me;
    } catch (failure) {
      if (isSessionRefusal(failure)) {
        set({ status: 'anonymous', me: null, signOutFailed: false });
        return null;
      }
      set({ status: 'unknown' });
      throw failure;
    }
  },

  async signOut() {
    try {
      await endSession();
      set({ status: 'anonymous', me: null, signOutFailed: false });
      tellOtherTabs();
    } catch (failure) {
      const hadEnded = failure instanceof ApiError && failure.status === 401;
      set({ status: 'anonymous', me: null, signOutFailed: !hadEnded });
      throw failure;
    }
  },

  async remember(organizationId, worldId = null) {
    if (!get().me) return;
    try {
      await productApi.me.remember(organizationId, worldId);
    } catch (failure) {
      logger.warn('The last company was not saved', failure);
    }
    // Read anew: a load that ended meanwhile keeps its answer.
    const { me } = get();
    if (me) set({ me: { ...me, lastOrganizationId: organizationId, lastWorldId: worldId } });
  },
}));

/** The token goes stale when another tab signs in, and nothing else would fetch the new one. */
async function endSession(): Promise<void> {
  try {
    await productApi.auth.logout();
  } catch (failure) {
    if (!isRefusal(failure)) throw failure;
    await productApi.auth.session();
    await productApi.auth.logout();
  }
}

/** The service answered, and does not (or no longer) accept this person. */
function isSessionRefusal(failure: unknown): boolean {
  return failure instanceof ApiError && (failure.status === 401 || failure.status === 403);
}
