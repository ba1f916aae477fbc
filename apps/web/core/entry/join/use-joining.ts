import { useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import type { JoinedCompany, PendingInvitation } from '#contracts/accounts/account.ts';
import { useAction } from '#core/async/use-action.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { productApi } from '#core/service/product-api.ts';
import { findMembership } from '#core/session/memberships.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { clearInvitation } from './pending-invitation.ts';

export type Joining = ReturnType<typeof useJoining>;

/** What a person can do with an invitation. `arrivalError` shows until they do any of it. */
export function useJoining(invitation: PendingInvitation, arrivalError: DisplayableError | null) {
  const navigate = useNavigate();
  const { load, signOut } = useSessionStore();
  const { run, busy, error } = useAction();
  const [hasActed, setHasActed] = useState(false);
  const hasSent = useRef(false);

  function act(action: () => Promise<void>) {
    setHasActed(true);
    void run(action);
  }

  /** Membership alone proves nothing: a member can be refused somebody else's invitation. */
  async function findJoined() {
    const { accepted } = await productApi.auth.invitationPreview(invitation);
    return accepted && findMembership(await load(), invitation.organizationId);
  }

  async function join(accept: () => Promise<JoinedCompany>) {
    // A try that was cut off may have been accepted, and an invitation works only once.
    const joinedBefore = hasSent.current && (await findJoined());
    hasSent.current = true;
    const { organizationId } = joinedBefore || (await accept());
    clearInvitation();
    await load();
    navigate(`${companyHomePath(organizationId)}/welcome`, { replace: true });
  }

  return {
    busy,
    error: hasActed ? error : arrivalError,
    withSession: () =>
      act(() => join(() => productApi.auth.acceptInvitationWithSession(invitation))),
    withPassword: (email: string, password: string) =>
      act(() => join(() => productApi.auth.acceptInvitation({ ...invitation, email, password }))),
    switchAccount: () => act(signOut),
  };
}
