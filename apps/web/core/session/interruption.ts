import { create } from 'zustand';
import { classifyApiError } from '#core/errors/errors.tsx';
import { ApiError, hasCode } from '#core/service/api-error.ts';

/** What keeps a page from being refreshed, though not from being read and typed in. */
type Interruption = 'offline' | 'sessionEnded' | 'withdrawn';

export const useInterruption = create<{ shown: Interruption | null; hasFrame: boolean }>(() => ({
  shown: null,
  hasFrame: false,
}));

/** Lets the frame say it once for all parts of a page. False where no frame will. */
export function tellFrame(failure: unknown): boolean {
  return tell(interruptionOf(failure));
}

/** An answer may say it too: it came, but without a right that this page had. */
export const tellWithdrawn = () => tell('withdrawn');

function tell(shown: Interruption | null): boolean {
  if (!shown || !useInterruption.getState().hasFrame) return false;
  useInterruption.setState({ shown });
  return true;
}

function interruptionOf(failure: unknown): Interruption | null {
  if (!(failure instanceof ApiError) || isFromGateway(failure)) return 'offline';
  if (isSessionEnd(failure)) return 'sessionEnded';
  return classifyApiError(failure) === 'error' ? null : 'withdrawn';
}

/** It stands in for a service that restarts, and knows none of its codes. */
function isFromGateway({ status, code }: ApiError): boolean {
  return code === 'REQUEST_FAILED' && [502, 503, 504].includes(status);
}

export const isOffline = (failure: unknown) => interruptionOf(failure) === 'offline';

/** By its codes: a wrong password is a 401 too. */
export function isSessionEnd(failure: unknown): boolean {
  return hasCode(failure, 'SESSION_EXPIRED', 'AUTHENTICATION_REQUIRED');
}

/** What could not be refreshed meanwhile is loaded again. */
export function endInterruption(): void {
  useInterruption.setState({ shown: null });
}

/** Gives the function that stops following. */
export function onInterruptionEnd(follow: () => void): () => void {
  return useInterruption.subscribe((now, before) => {
    if (before.shown && !now.shown) follow();
  });
}
