import type { MyAction } from '#contracts/sign/sign.ts';
import { startMemberSigningSession } from '#sign/member-session.ts';
import { useSignApi } from '#sign/sign-api.ts';
import { useSignAction } from '#sign/use-sign-action.ts';

export function useRowSigning() {
  const api = useSignApi();
  const { run, busy, error } = useSignAction();
  const onSign = (envelopeId: string, { recipientId }: MyAction) =>
    void run(() => startMemberSigningSession(api, envelopeId, recipientId));
  return { onSign, busy, error };
}
