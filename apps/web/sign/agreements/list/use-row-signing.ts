/*
 * Hands a list row its sign action: the member's signing session for an envelope starts through
 * the shared action runner, whose busy and error state goes back to the caller.
 */
import type { MyAction } from '#contracts/sign/sign.ts';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { startMemberSigningSession } from '#sign/member-session.ts';
import { useSignApi } from '#sign/sign-api.ts';

export function useRowSigning() {
  const api = useSignApi();
  const { run, busy, error } = useSignAction();
  const onSign = (envelopeId: string, { recipientId }: MyAction) =>
    void run(() => startMemberSigningSession(api, envelopeId, recipientId));
  return { onSign, busy, error };
}
