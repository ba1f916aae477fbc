/*
 * Decides where somebody who arrives at a page belongs, and whether they must be sent elsewhere.
 * The hook gathers the location and the session, and `resolveEntryIntent` judges them without
 * touching either. Its checks run in order and the first match wins.
 */
import { useLocation } from 'react-router';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import { preferredOrganization } from './memberships.ts';
import { companyHomePath, safeNextPath, withoutTrailingSlashes } from './paths.ts';
import { type SessionStatus, useSessionStore } from './session-store.ts';

type EntryIntent =
  | 'WORKSPACE_GUEST'
  | 'MEETING_GUEST'
  | 'EMPLOYEE_INVITATION'
  | 'OWNER_NEW_COMPANY'
  | 'EXISTING_MEMBER'
  | 'PUBLIC_SIGN_IN';

interface Arrival {
  pathname: string;
  search: string;
  hasInvitation: boolean;
  session: SessionStatus;
  me: SignedInUser | null;
}

interface EntryDecision {
  intent: EntryIntent;
  /** Null when the visitor is in the right place already. */
  target: string | null;
}

/**
 * Asks for at least 40 letters, digits, underscores or hyphens; a longer value passes too. This
 * looks at the form alone.
 */
export function hasInvitationFragment(fragment: string): boolean {
  return /(^|[#&])invitation=[\w-]{40}/.test(fragment);
}

export function resolveEntryIntent(arrival: Arrival): EntryDecision {
  const { search, hasInvitation, session, me } = arrival;
  const path = withoutTrailingSlashes(arrival.pathname);
  // A target equal to the current path becomes null, so that nobody is redirected to where they
  // already are.
  const decide = (intent: EntryIntent, target = path) => ({
    intent,
    target: target === path ? null : target,
  });

  // Guest pages and invitations come before the session, so a signed-in member who opens one is
  // not sent home.
  if (path === '/visit' || path.startsWith('/visit/')) return decide('WORKSPACE_GUEST');
  if (path === '/meeting/guest') return decide('MEETING_GUEST');
  if (path === '/join' || hasInvitation) return decide('EMPLOYEE_INVITATION', '/join');
  // Until the session is ready, a member falls through to the public answers below. The hook
  // returns `session` too, so that its caller can tell.
  if (session === 'ready' && me) {
    if (me.memberships.length === 0) return decide('OWNER_NEW_COMPANY', '/sign-up');
    return decide('EXISTING_MEMBER', memberTarget(me, path, new URLSearchParams(search)));
  }
  if (path === '/sign-up') return decide('OWNER_NEW_COMPANY');
  return decide('PUBLIC_SIGN_IN', '/sign-in');
}

function memberTarget(me: SignedInUser, path: string, query: URLSearchParams): string {
  const next = safeNextPath(query.get('next'));
  // A `next` that names the current page is passed over, and the choice goes on to the company's
  // home.
  if (next && next !== path) return next;
  const organizationId = preferredOrganization(me);
  if (!organizationId) return '/companies';
  const home = companyHomePath(organizationId);
  const world = query.get('world') ?? '';
  // Only 36 hex digits or hyphens are put into the path; with "world=abc" the member lands on the
  // company's home.
  return /^[0-9a-f-]{36}$/i.test(world) ? `${home}/world/${world}` : home;
}

export function useEntryIntent(): EntryDecision & { session: SessionStatus } {
  const { pathname, search, hash } = useLocation();
  const { status: session, me } = useSessionStore();
  const hasInvitation = hasInvitationFragment(hash);
  return { ...resolveEntryIntent({ pathname, search, hasInvitation, session, me }), session };
}
