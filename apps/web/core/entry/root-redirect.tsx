/*
 * Loads the session and then redirects, with a waiting page and a failure page for the time
 * before. Without an account the way leads to `/sign-in` on the desktop and to `/start` in a
 * browser.
 */
import { Navigate, useLocation } from 'react-router';
import { useAnswer } from '#core/async/use-answer.ts';
import { isDesktop } from '#core/service/desktop-bridge.ts';
import { resolveEntryIntent } from '#core/session/entry-intent.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { EntryFailure } from './entry-failure.tsx';
import { EntryLoading } from './entry-loading.tsx';

/** Sends whoever opens the bare address to where they belong, by a fresh look at the session. */
export function RootRedirect() {
  const { pathname, search } = useLocation();
  const answer = useAnswer(useSessionStore((session) => session.load));

  if (!answer) return <EntryLoading />;
  if ('failure' in answer) return <EntryFailure failure={answer.failure} />;
  const me = answer.value;
  if (!me) return <Navigate to={isDesktop ? '/sign-in' : '/start'} replace />;

  const arrival = { pathname, search, hasInvitation: false, session: 'ready', me } as const;
  // `/companies` is the fallback when no target is resolved. `replace` keeps this address out of
  // the history, so that Back does not redirect again.
  return <Navigate to={resolveEntryIntent(arrival).target ?? '/companies'} replace />;
}
