import { type ReactNode, useCallback, useEffect } from 'react';
import { Navigate, useLocation, useParams } from 'react-router';
import type { Membership, SignedInUser } from '#contracts/accounts/session.ts';
import { fixedQuery } from '#contracts/calling/api-paths.ts';
import { useAnswer } from '#core/async/use-answer.ts';
import { useCallsOf } from '#core/calls/calls-store.ts';
import { sectionPathOf } from '#core/dashboard/badge-counts.ts';
import { EntryFailure } from '#core/entry/entry-failure.tsx';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { resolveCompanyPath } from '#core/session/company-address-api.ts';
import { useCurrentMemberships, useRightsIn } from '#core/session/current-rights.ts';
import { findMembership, findMembershipBySlug } from '#core/session/memberships.ts';
import { isUuid, underHome } from '#core/session/paths.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { retryFailedRefreshes, useSessionOnArrival } from '#core/session/use-session.ts';
import { SupportBell, SupportPresence } from '#core/support-presence/support-presence.tsx';
import { InterruptionNotice } from './interruption-notice.tsx';
import { returnFromProviderWindow } from './provider-window.ts';

export interface GateValue {
  me: SignedInUser;
  membership: Membership;
  organizationId: string;
}

interface WorkspaceGateProps {
  children(value: GateValue): ReactNode;
  /** Stands in for the path's company; the address is then left as it is. */
  organizationId?: string;
  /** Where to come back to after sign-in. */
  next?: string;
  /** For the sign-in page. */
  companyName?: string;
}

/** Shows its page only to a member of the company, and under the company's present address. */
export function WorkspaceGate({ children, organizationId, next, companyName }: WorkspaceGateProps) {
  const { failure } = useSessionOnArrival();
  const { status, me } = useSessionStore();
  const { orgId = '' } = useParams();
  const { pathname, search, hash } = useLocation();
  useEffect(retryFailedRefreshes, []);

  if (status === 'anonymous') {
    // A "+" for a space would be refused as no path of ours.
    const query = fixedQuery({ next: next?.replaceAll('+', '%20'), company: companyName });
    return <Navigate to={`/sign-in${query}`} replace />;
  }
  if (!me) return failure ? <EntryFailure failure={failure} /> : <EntryLoading />;

  const reference = organizationId ?? orgId;
  const isSlug = reference !== '' && !isUuid(reference);
  const membership =
    (isSlug && findMembershipBySlug(me, reference)) || findMembership(me, reference);
  if (!membership) {
    if (!organizationId && isSlug) return <SlugRedirect slug={reference} />;
    return <Navigate to="/companies" replace />;
  }
  if (!organizationId && membership.slug && membership.slug !== reference) {
    return <Navigate to={underSlug(pathname, membership.slug) + search + hash} replace />;
  }

  const value = { me, membership, organizationId: membership.organizationId };
  // Another tab may sign in as somebody else, who must not inherit the forms on this page.
  return (
    <CompanyPage key={me.user.id} {...value}>
      {children}
    </CompanyPage>
  );
}

/** What runs for as long as a member has any page of the company open. */
function CompanyPage({ children, ...member }: GateValue & Pick<WorkspaceGateProps, 'children'>) {
  const { me, organizationId } = member;
  const [area] = sectionPathOf(useLocation().pathname).split('/');
  // The office is no page to type in: what is open there holds its rights by itself.
  const page = !area || area === 'world' ? 'home' : area;
  const membership = useRightsIn(page, member.membership);
  useRememberedCompany(organizationId);
  useReturnFromPopup();
  useCurrentMemberships();
  useCallsOf(me, membership);
  const enabled = member.membership.permissions.includes('support.update');
  const agent = { organizationId, userId: me.user.id, enabled };
  return (
    <>
      <SupportPresence {...agent} />
      <SupportBell {...agent} />
      {children({ ...member, membership })}
      <InterruptionNotice />
    </>
  );
}

function useRememberedCompany(organizationId: string): void {
  useEffect(() => {
    const { me, remember } = useSessionStore.getState();
    if (me?.lastOrganizationId !== organizationId) void remember(organizationId, null);
  }, [organizationId]);
}

/** The two return pages still have work to do in the popup; any other page belongs to its opener. */
function useReturnFromPopup(): void {
  const { pathname, search } = useLocation();
  useEffect(() => {
    const isReturnPage = /\/(oauth|integrations)\/return\/?$/.test(pathname);
    if (!isReturnPage) returnFromProviderWindow(pathname + search);
  }, [pathname, search]);
}

/** For a slug that none of the person's companies has: it may be the former one of any of them. */
function SlugRedirect({ slug }: { slug: string }) {
  const me = useSessionStore((session) => session.me);
  const { pathname, search } = useLocation();
  const answer = useAnswer(useCallback(() => resolveCompanyPath(slug), [slug]));
  if (!answer) return <EntryLoading />;

  const company = 'value' in answer ? answer.value : null;
  const membership = company && findMembership(me, company.organizationId);
  const present = membership && (membership.slug || company.canonicalSlug);
  // A membership without a slug would lead here again, for ever.
  const leadsOn = present && present !== slug;
  return <Navigate to={leadsOn ? underSlug(pathname, present) + search : '/companies'} replace />;
}

function underSlug(pathname: string, slug: string): string {
  return underHome(pathname, `/app/${slug}`);
}
