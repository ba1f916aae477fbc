import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { SigningSession } from '#contracts/sign/ceremony.ts';
import { TOKEN_PATTERN } from '#contracts/tokens.ts';
import { useInterval } from '#core/async/use-interval.ts';
import { tabStorage } from '#core/browser/web-storage.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { codeOf, hasCode, isRefusal } from '#core/service/api-error.ts';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { keepOutsiderSession, SIGN_SESSION_KEY } from '#sign/member-session.ts';
import { signPublicClient } from '#sign/public/public-sign-api.ts';

/** Tells whether it worked. */
export type Act = (operation: (token: string) => Promise<SigningSession>) => Promise<boolean>;

export interface StepProps {
  state: SigningSession;
  token: string;
  busy: boolean;
  error: DisplayableError | null;
  act: Act;
}

const END_MESSAGES = [
  ['SIGN_LINK_INVALID', 'c_invalid'],
  ['SIGN_LINK_REVOKED', 'c_revoked'],
  ['SIGN_LINK_HANDED_ON', 'c_delegatedTitle'],
  ['SIGN_LINK_EXPIRED', 'c_expiredLink'],
  ['SIGN_ENVELOPE_VOIDED', 'c_voided'],
  ['SIGN_ENVELOPE_EXPIRED', 'c_expired'],
  ['SIGN_SESSION_INVALID', 'c_sessionEnded'],
  ['SIGN_LINK_REPLACED', 'linkReplaced'],
] as const;

export type EndMessage = (typeof END_MESSAGES)[number][1] | 'c_noLink';

const SEALING_CHECK_MS = 3000;

export function findLinkToken(): string | null {
  return new URLSearchParams(location.hash.slice(1)).get('t');
}

/** The service decides every step: each answer is the whole state. */
export function useCeremony() {
  const { run, clear, busy, error } = useSignAction();
  const opening = useSignAction();
  const [held, setHeld] = useState<{ token: string; state: SigningSession } | null>(null);
  const [ended, setEnded] = useState<EndMessage | null>(null);
  const [linkAtStart] = useState(findLinkToken);
  // Until it is exchanged, so that a start without network can be tried again.
  const link = useRef(linkAtStart);
  const sessionToken = useRef(tabStorage.getItem(SIGN_SESSION_KEY));
  const hasStarted = useRef(false);

  function showEnd(failure: unknown): void {
    const code = codeOf(failure);
    const message = END_MESSAGES.find(([endCode]) => endCode === code)?.[1];
    if (message) setEnded((earlier) => earlier ?? message);
    if (code === 'SIGN_SESSION_INVALID') tabStorage.removeItem(SIGN_SESSION_KEY);
  }

  function noteEnd(failure: unknown): never {
    showEnd(failure);
    throw failure;
  }

  async function look(): Promise<void> {
    if (!held) return;
    const state = await signPublicClient.state(held.token);
    // What was done since is newer than this answer.
    setHeld((present) => (present === held ? { ...held, state } : present));
    // Then only the answer was lost, and nothing has failed.
    if (JSON.stringify(state) !== JSON.stringify(held.state)) clear();
  }

  async function open(): Promise<void> {
    if (link.current) {
      // A link that a mail program has cut short.
      if (!TOKEN_PATTERN.test(link.current)) return setEnded('c_invalid');
      sessionToken.current = (await signPublicClient.exchange(link.current)).sessionToken;
      link.current = null;
      keepOutsiderSession(sessionToken.current);
    }
    const token = sessionToken.current;
    if (token) setHeld({ token, state: await signPublicClient.state(token) });
    else setEnded('c_noLink');
  }

  const start = () => opening.run(() => open().catch(noteEnd));
  const startOnce = useEffectEvent(() => {
    if (hasStarted.current) return;
    hasStarted.current = true;
    if (link.current) history.replaceState(history.state, '', location.pathname);
    void start();
  });
  useEffect(() => startOnce(), []);

  const act: Act = async (operation) => {
    if (!held) return false;
    const { token } = held;
    const state = await run(() =>
      operation(token).catch((failure) => {
        // It may have been done: whoever has declined, say, is to read so.
        if (!isRefusal(failure)) look().catch(showEnd);
        return noteEnd(failure);
      }),
    );
    if (state) setHeld((present) => present && { token, state });
    return state !== undefined;
  };

  // After the last signature, the signed copy is there a moment later. Nobody pressed anything: a
  // look that fails is not told, and an ended session leaves the thanks standing.
  const [mayLook, setMayLook] = useState(true);
  async function lookForCopy(): Promise<void> {
    await look().catch((failure) => {
      if (hasCode(failure, 'SIGN_SESSION_INVALID')) setMayLook(false);
    });
  }
  const isSealing = held?.state.envelope.status === 'finalizing';
  useInterval(lookForCopy, isSealing && mayLook ? SEALING_CHECK_MS : null);

  function signOut(): void {
    // Not waited for, and its failure is none: this device forgets the session either way.
    if (held) signPublicClient.logout(held.token).catch(() => {});
    tabStorage.removeItem(SIGN_SESSION_KEY);
    setHeld(null);
    setEnded('c_noLink');
  }

  return { held, ended, busy, error, act, start, startError: opening.error, signOut };
}
