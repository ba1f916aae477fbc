/*
 * Settles which office a member enters and then runs it. MemberWorldEntry checks the right to
 * join, waits for the list of offices if the address names none, and redirects to the address of
 * the office on offer. Once an office is certain, MemberWorld loads its code, builds the session
 * and the way out from the same props, and remembers the office for the next visit. The desktop
 * application gets other ways out than the browser, because the company's home leads back here.
 */
import { useCallback, useEffect, useMemo } from 'react';
import { Navigate, useLocation, useNavigate } from 'react-router';
import type { AccountUser, Membership } from '#contracts/accounts/session.ts';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import type { WorldRow } from '#contracts/office/worlds.ts';
import { pathInCompany, worldToOffer } from '#core/dashboard/company-paths.ts';
import { useWorlds } from '#core/dashboard/use-worlds.ts';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { SignOutButton } from '#core/entry/sign-out-button.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useCode } from '#core/routes/lazy-page.tsx';
import { rememberOfficeCode } from '#core/routes/office-code.ts';
import { isDesktop } from '#core/service/desktop-bridge.ts';
import {
  companyHomePath,
  isPrettyPath,
  withoutTrailingSlashes,
  worldPath,
} from '#core/session/paths.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useText } from '#core/texts/dictionary.ts';
import { askForOfficeEarly } from '#world/engine/start/opening-requests.ts';
import type { WorldExit } from '#world/page/world-entry.ts';
import type { MemberSession, WorldFocus, WorldMember } from '#world/state/world-contexts.ts';

/** Sends for an office's data and its code side by side, and gives the code. */
export function headStart(organizationId: string, worldId: string) {
  // First: once the code has arrived, it keeps the page busy for a while.
  askForOfficeEarly(organizationId, worldId);
  return import('#world/page/world-page.tsx');
}

export interface MemberWorldEntryProps extends WorldMember {
  /**
   * Missing, null or empty, it leaves the choice of office to the list and to the member's last
   * visit.
   */
  worldId?: string | null;
  /** "legacy" by a path under "/app/", "pretty" by the company's own address or domain. */
  addressMode: 'legacy' | 'pretty';
}

type Worlds = readonly WorldRow[] | null;

/** Takes a member from any of the office's addresses into the office. */
export function MemberWorldEntry({ worldId, addressMode, ...member }: MemberWorldEntryProps) {
  const { worlds } = useWorlds(member.membership);
  const { pathname, search } = useLocation();

  // This comes before the wait for the list, so a member without the right is turned away at once.
  if (!member.membership.permissions.includes('world.join')) {
    // In the desktop application the company's home leads straight back here.
    return isDesktop ? (
      <NoAccess />
    ) : (
      <Navigate to={companyHomePath(member.organizationId)} replace />
    );
  }
  // Only an address without an office needs the list; a named office opens while the list is still
  // on its way.
  if (!worldId && !worlds) return <EntryLoading />;

  // An office that the address names is never replaced by another. Without one, a member at
  // "/app/acme/world?room=cafe" whose last office has the slug "studio" is sent to
  // "/acme/studio?room=cafe".
  const offered = worldId ? undefined : worldToOffer(worlds, member.me);
  const path = offered && worldPath(member.membership, offered);
  // Without this comparison, an address that is already right would redirect to itself. Trailing
  // slashes are dropped first, so "/acme/hq/" counts as "/acme/hq".
  if (path && path !== withoutTrailingSlashes(pathname)) {
    return <Navigate to={path + search} replace />;
  }

  const id = worldId || offered?.id;
  if (!id) return <NoWorld organizationId={member.organizationId} />;
  // The key gives each office a component of its own, so no state of one office is carried into
  // the next.
  return (
    <MemberWorld key={id} {...member} worldId={id} worlds={worlds} addressMode={addressMode} />
  );
}

interface MemberWorldProps extends MemberWorldEntryProps {
  worldId: string;
  worlds: Worlds;
}

function MemberWorld(props: MemberWorldProps) {
  const { me, membership, organizationId, worldId, worlds, addressMode } = props;
  const exit = useExit(organizationId);
  const session = useSessionFor(props);
  // The loader stays the same function between renders and changes only with the company or the
  // office.
  const code = useCode(
    useCallback(() => headStart(organizationId, worldId), [organizationId, worldId]),
  );
  // While the list is missing, or if it lacks this office, there is no row to build a short
  // address from and the address stays as it is.
  useShortAddress(membership, addressMode === 'legacy' ? listed(worlds, worldId) : undefined);

  // Runs even while the code is still loading. Once the account names this office as its last one,
  // there is nothing left to write.
  useEffect(() => {
    if (me.lastWorldId !== worldId)
      void useSessionStore.getState().remember(organizationId, worldId);
  }, [organizationId, worldId, me.lastWorldId]);

  useEffect(rememberOfficeCode, []);

  // This return has to stay below the hooks, since React needs them to run in the same order on
  // every render.
  if (!code) return <EntryLoading />;
  return (
    <code.WorldPage
      entry={{ kind: 'live', organizationId, worldId, appearance: appearanceOf(me.user) }}
      session={session}
      exit={exit}
    />
  );
}

/** In the desktop application the company's home would lead straight back into this office. */
function useExit(organizationId: string): WorldExit {
  const { t } = useText();
  const navigate = useNavigate();
  if (!isDesktop) {
    return { label: t('backToWorkspace'), onExit: () => navigate(companyHomePath(organizationId)) };
  }
  return {
    label: t('switchCompany'),
    onExit: () => navigate('/companies'),
    afterFailure: <SignOutButton size="lg" />,
  };
}

function useSessionFor(props: MemberWorldProps): MemberSession {
  const { me, membership, organizationId, worldId, worlds } = props;
  const navigate = useNavigate();
  const { search } = useLocation();
  // Tied to the query's text, so that the focus, and with it the session below, stays the same
  // object until the query changes.
  const focus = useMemo(() => focusOf(new URLSearchParams(search)), [search]);

  // The target is an office's id, possibly with a query behind it. For "last?room=cafe" the id is
  // "last", its row supplies the slug, and "?room=cafe" is put back behind the new path. An id
  // that is not in the list is handed to worldPath as it stands.
  const openWorld = useCallback(
    (target: string) => {
      const id = target.replace(/\?.*/s, '');
      navigate(worldPath(membership, listed(worlds, id) ?? id) + target.slice(id.length));
    },
    [membership, worlds, navigate],
  );

  // Memoized so that the office gets a new session only when one of these values changes, not with
  // each render of the entry.
  return useMemo(
    () => ({
      mode: 'member',
      member: { me, membership, organizationId },
      worldId,
      displayName: me.user.name,
      openWorld,
      openDashboard: isDesktop
        ? undefined
        : (area = '') => void navigate(pathInCompany(organizationId, area)),
      focus,
    }),
    [me, membership, organizationId, worldId, openWorld, focus, navigate],
  );
}

/** Behind the router's back: to it the short address is another page, which it would load anew. */
function useShortAddress(membership: Membership, world: WorldRow | undefined): void {
  const path = world && worldPath(membership, world);
  useEffect(() => {
    // Only a short address that differs from the one on show is written. The present history state
    // is passed along, because the router keeps its own data for the entry there.
    if (!path || !isPrettyPath(path) || path === location.pathname) return;
    history.replaceState(history.state, '', path + location.search);
  }, [path]);
}

function listed(worlds: Worlds, worldId: string): WorldRow | undefined {
  return worlds?.find(({ id }) => id === worldId);
}

/**
 * A full appearance wins over a preset, and an account with neither gets "business".
 */
function appearanceOf({ appearance, avatarPreset }: AccountUser): AvatarAppearance {
  return appearance ?? { presetId: avatarPreset ?? 'business' };
}

/**
 * Empty parameters count as missing: "?room=cafe" gives a focus on that room, while "?room=" gives
 * none at all.
 */
function focusOf(query: URLSearchParams): WorldFocus | undefined {
  const roomId = query.get('room') || undefined;
  const personUserId = query.get('person') || undefined;
  return roomId || personUserId ? { roomId, personUserId } : undefined;
}

function NoWorld({ organizationId }: { organizationId: string }) {
  const { t } = useText();
  const navigate = useNavigate();
  return (
    <EntryLayout title={t('noWorld')} lead={t('worldUnavailable')}>
      {isDesktop ? (
        <WaysOnDesktop />
      ) : (
        <PrimaryButton block onClick={() => navigate(companyHomePath(organizationId))}>
          {t('backToWorkspace')}
        </PrimaryButton>
      )}
    </EntryLayout>
  );
}

function NoAccess() {
  const { t } = useText();
  return (
    <EntryLayout title={t('noWorldAccess')} lead={t('noWorldAccessLead')}>
      <WaysOnDesktop />
    </EntryLayout>
  );
}

/** The desktop application has no workspace to go back to. */
function WaysOnDesktop() {
  const { t } = useText();
  const navigate = useNavigate();
  return (
    <>
      <PrimaryButton block onClick={() => location.reload()}>
        {t('retry')}
      </PrimaryButton>
      <SecondaryButton block onClick={() => navigate('/companies')}>
        {t('switchCompany')}
      </SecondaryButton>
      <SignOutButton />
    </>
  );
}
