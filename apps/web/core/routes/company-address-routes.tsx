/*
 * Leads the addresses of an office to the office itself, behind the workspace gate. An address
 * with ids goes to the gate directly. A short address or a company's own domain is first resolved
 * to organization and world ids, and both then meet in `CompanyWorldGate`. The office's code is
 * fetched only once the gate renders its content.
 */
import { useCallback } from 'react';
import { Navigate, useLocation, useParams } from 'react-router';
import type { HostResolution, PathResolution } from '#contracts/company/addresses.ts';
import { useAnswer } from '#core/async/use-answer.ts';
import { EntryFailure } from '#core/entry/entry-failure.tsx';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { RootRedirect } from '#core/entry/root-redirect.tsx';
import { ApiError } from '#core/service/api-error.ts';
import { resolveCompanyHost, resolveCompanyPath } from '#core/session/company-address-api.ts';
import { findMembershipBySlug } from '#core/session/memberships.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import type { MemberWorldEntryProps } from '#entry/arrival/member-world-entry.tsx';
import { isValidCompanyAddress } from '#rules/accounts/company-addresses.ts';
import { useCode } from './lazy-page.tsx';
import { loadOfficeEntry } from './office-entry.ts';
import { WorkspaceGate } from './workspace-gate.tsx';

function MemberWorldEntry(props: MemberWorldEntryProps) {
  // `useCode` memoizes by the function it gets, so this has to be one that stays the same between
  // renders. A failed download is thrown from here, to the nearest boundary above.
  const code = useCode(loadOfficeEntry);
  return code ? <code.MemberWorldEntry {...props} /> : <EntryLoading />;
}

/** "/app/company/world/id": the address that every office has. */
export function WorldRoute() {
  const { worldId } = useParams();
  const { pathname, search } = useLocation();
  return (
    <WorkspaceGate next={search ? pathname + search : undefined}>
      {(gate) => <MemberWorldEntry {...gate} worldId={worldId} addressMode="legacy" />}
    </WorkspaceGate>
  );
}

/** "/company" and "/company/world": the short addresses of a company's offices. */
export function CompanyAddressRoute() {
  const { orgSlug = '', worldSlug } = useParams();
  // Checked before anything is resolved, so a malformed address costs no request.
  if (!isValidCompanyAddress(orgSlug, worldSlug)) return <Navigate to="/" replace />;
  const path = worldSlug ? `${orgSlug}/${worldSlug}` : orgSlug;
  // The key mounts the resolver anew for each address, so no state of "acme" is carried over to
  // "acme/north".
  return <CompanyAddressResolver key={path} path={path} />;
}

function CompanyAddressResolver({ path }: { path: string }) {
  const { search } = useLocation();
  const answer = useAnswer(useCallback(() => resolveAddress(path), [path]));
  if (!answer) return <EntryLoading />;
  if ('failure' in answer) {
    // A 404 means that the address leads nowhere. Other failures, such as a lost connection, say
    // nothing against the address, so they are shown in place of a redirect.
    const isUnknown = answer.failure instanceof ApiError && answer.failure.status === 404;
    return isUnknown ? <Navigate to="/" replace /> : <EntryFailure failure={answer.failure} />;
  }

  const { organizationId, worldId, canonicalSlug } = answer.value;
  // Only the first segment gives way: "old/north" with the canonical slug "new" becomes
  // "new/north". Once both agree, no redirect follows.
  const present = canonicalSlug ? path.replace(/^[^/]+/, canonicalSlug) : path;
  // The query names the room or person that a link leads to.
  if (present !== path) return <Navigate to={`/${present}${search}`} replace />;
  return <CompanyWorldGate organizationId={organizationId} worldId={worldId} next={`/${path}`} />;
}

/** The session knows the main offices of one's own companies. */
async function resolveAddress(path: string): Promise<PathResolution> {
  // Read at the time of the call, without subscribing: a later change of the session does not
  // resolve the address again. Without a main office in the session, the server is asked.
  const own = findMembershipBySlug(useSessionStore.getState().me, path);
  if (!own?.defaultWorldId) return resolveCompanyPath(path);
  return { organizationId: own.organizationId, worldId: own.defaultWorldId };
}

/** "/" on a company's own domain: its office. The product's hosts never get here, see `AppRouter`. */
export function RootEntry() {
  const answer = useAnswer(resolveCurrentHost);
  if (!answer) return <EntryLoading />;
  // Unlike a short address, the root treats every failure alike.
  if ('failure' in answer) return <RootRedirect />;
  const { organizationId, worldId, organizationName } = answer.value;
  return (
    <CompanyWorldGate
      organizationId={organizationId}
      worldId={worldId}
      next="/"
      companyName={organizationName}
    />
  );
}

/**
 * The promise itself is kept, so calls made while the first is still running share its request.
 * The host cannot change without a new page load.
 */
let hostResolution: Promise<HostResolution> | undefined;

function resolveCurrentHost(): Promise<HostResolution> {
  hostResolution ??= resolveCompanyHost(location.hostname);
  return hostResolution;
}

interface CompanyWorldGateProps {
  organizationId: string;
  worldId?: string | null;
  next: string;
  companyName?: string;
}

/**
 * Adds the query itself, so callers pass `next` without one: "/acme" at "?room=7" becomes
 * "/acme?room=7".
 */
function CompanyWorldGate({ worldId, next, ...company }: CompanyWorldGateProps) {
  const { search } = useLocation();
  return (
    <WorkspaceGate {...company} next={next + search}>
      {(gate) => <MemberWorldEntry {...gate} worldId={worldId} addressMode="pretty" />}
    </WorkspaceGate>
  );
}
