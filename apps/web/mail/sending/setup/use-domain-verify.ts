import { useEffect, useRef } from 'react';
import type { SendingDomain } from '#contracts/mail/sending/sending.ts';
import { useAction } from '#core/async/use-action.ts';
import { useSendingApi } from '#mail/sending/sending-api.ts';
import { describeSendingError } from '#mail/sending/sending-texts.ts';

/** Looks for the records; where that works, asks for the domain to be accepted. */
export function useDomainVerify(id: string, onChecked: (domain: SendingDomain) => void) {
  const api = useSendingApi();
  const { run, busy, error } = useAction({ describe: describeSendingError });
  async function check() {
    await api.check(id);
    return api.verify(id);
  }
  return { verify: () => run(check, { onDone: onChecked }), busy, error };
}

/**
 * Once on arrival from the DNS provider, which has just published the records. A failure is not
 * shown: nobody asked, and the button is there.
 */
export function useVerifyOnArrival(
  hasArrived: boolean,
  id: string,
  onChecked: (domain: SendingDomain) => void,
): void {
  const { verify } = useDomainVerify(id, onChecked);
  const isAwaited = useRef(hasArrived);
  useEffect(() => {
    if (!isAwaited.current) return;
    isAwaited.current = false;
    void verify();
  });
}
