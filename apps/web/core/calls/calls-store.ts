import { useLayoutEffect } from 'react';
import { create } from 'zustand';
import type { Membership, SignedInUser } from '#contracts/accounts/session.ts';

/** The member of a company whose calls the page takes. */
export interface CallsMember {
  organizationId: string;
  userId: string;
  /** Where they are not known, the service decides. */
  permissions?: Membership['permissions'];
}

/** Stands above the pages: while one gives way to the next, the member's call goes on. */
export const callsStore = create<{ member: CallsMember | null; isInOffice: boolean }>(() => ({
  member: null,
  isInOffice: false,
}));

export function useCallsOf(me: SignedInUser, { organizationId, permissions }: Membership): void {
  const userId = me.user.id;
  useLayoutEffect(() => {
    callsStore.setState({ member: { organizationId, userId, permissions } });
  }, [organizationId, userId, permissions]);
}

/** The office has controls of its own, which the calls stand clear of. */
export function CallsInOffice(): null {
  useLayoutEffect(() => {
    callsStore.setState({ isInOffice: true });
    return () => callsStore.setState({ isInOffice: false });
  }, []);
  return null;
}
