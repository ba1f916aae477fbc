/*
 * Draws the bar at the top of the office: the company button, which opens the launcher, and a
 * group with search, status, people, notifications and presence. The bar itself holds which
 * popover is open and hands the toggles down. It also reads the notification state in one place,
 * so that the badge, the launcher and the bell work from the same data. In the other direction,
 * the area shown in the workspace sheet has its news marked as read while the window is seen.
 */
import { Bell, ChevronDown, Search, Users } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { useIsWindowSeen } from '#core/browser/use-is-window-seen.ts';
import { countUnder } from '#core/dashboard/badge-counts.ts';
import { NavBadge } from '#core/dashboard/badges.tsx';
import { useMeetingKnocks } from '#core/dashboard/notifications/use-meeting-knocks.ts';
import { useNotifications } from '#core/dashboard/notifications/use-notifications.ts';
import { searchShortcut } from '#core/dashboard/search/search-shortcut.ts';
import { logger } from '#core/kit/logger.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import type { NotificationState } from '#core/session/workspace.tsx';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { floorNameIn, joinParts, roomName } from '#world/page/labels.ts';
import { hasArea, officeAreas, openArea, openModal } from '#world/page/navigation/destinations.ts';
import { useCurrentRoom } from '#world/page/office-lookups.ts';
import { useWhenCovered } from '#world/page/overlays/use-when-covered.ts';
import { useMemberSession, useWorldSession } from '#world/state/world-contexts.ts';
import { hasSheet, worldUiStore } from '#world/state/world-ui-store.ts';
import { firstLetter } from './first-letter.ts';
import { WorldLauncher } from './launcher.tsx';
import { PresenceGroup } from './presence-group.tsx';
import { WorldStatusChip } from './status-chip.tsx';
import './top-bar.css';

export function WorldTopBar() {
  const { t } = useHudText();
  const bar = useRef<HTMLElement>(null);
  const showsSearch = usePreferences(({ hud }) => hud.search);
  // `||` rather than `??`, so that a brand with an empty name also falls back to the world's name.
  const companyName = worldUiStore(({ companyBrand, world }) => companyBrand?.name || world?.name);
  const { sections, sheetArea, notifications } = useSectionCounts();
  // One state for both popovers, so at most one is open: opening one replaces the other, and a
  // second press on the same button gives null.
  const [menu, setMenu] = useState<'launcher' | 'presence' | null>(null);
  const toggle = (wanted: typeof menu) => setMenu(menu === wanted ? null : wanted);
  const close = () => setMenu(null);
  // The launcher stays beside the workspace sheet, as its navigation.
  const isCovered = useWhenCovered(() => menu === 'presence' && close());

  // With 2 new under one area, 1 under another and 4 under messages, the badge gets 3. The
  // launcher gets the unsummed `sections`.
  const newCount = officeAreas(useWorldSession())
    .filter(({ area }) => area !== 'home' && area !== 'messages')
    .reduce((sum, { area }) => sum + countUnder(sections, area), 0);

  return (
    <nav ref={bar} className="velkari-topbar" aria-label={t('navigation')}>
      <div className="vk-glass velkari-bar-group">
        <CompanyButton
          name={companyName ?? ''}
          newCount={newCount}
          isOpen={menu === 'launcher'}
          onToggle={() => toggle('launcher')}
        />
      </div>
      {menu === 'launcher' && (
        <WorldLauncher
          bar={bar}
          companyName={companyName ?? ''}
          sections={sections}
          activeArea={sheetArea}
          isCovered={isCovered}
          onClose={close}
        />
      )}
      <div className="vk-glass velkari-bar-group">
        {showsSearch && (
          <button
            type="button"
            className="velkari-bar-button"
            aria-label={t('wsSearch')}
            data-tip={`${t('wsSearch')} · ${searchShortcut()}`}
            onClick={() => openModal('search')}
          >
            <Search />
          </button>
        )}
        <WorldStatusChip />
        <PeopleButton />
        <NotificationsButton notifications={notifications} />
        <span className="velkari-divider" />
        <PresenceGroup
          isOpen={menu === 'presence'}
          onToggle={() => toggle('presence')}
          onClose={close}
        />
      </div>
    </nav>
  );
}

/** What is new in each area. Showing an area in the sheet marks its news as read. */
function useSectionCounts() {
  const organizationId = useMemberSession()?.member.organizationId;
  // `shownArea` wins over `area` when both are set. Without a sheet this is null, which also keeps
  // the effect below from marking anything.
  const sheetArea = worldUiStore((ui) => (hasSheet(ui) ? (ui.shownArea ?? ui.area) : null));
  const { state, reload, clearPage } = useNotifications(
    organizationId ?? '',
    organizationId !== undefined,
  );
  // The hook stands first in the `&&` so that it runs on each render. Behind `state !== null` it
  // would be skipped until the state is loaded, and React needs the same hooks each time.
  const isRead = useIsWindowSeen() && state !== null;

  // Runs again when the window comes into view or the state arrives, so an area opened unseen is
  // marked later. A failure is only logged.
  useEffect(() => {
    if (!sheetArea || !isRead) return;
    clearPage(sheetArea).catch((failure) => logger.warn('News was not marked as read', failure));
  }, [sheetArea, isRead, clearPage]);

  // What was read in the bell's dialog must leave the counts when it closes.
  const isReading = worldUiStore(({ modal }) => modal === 'notifications');
  // `reload` is returned as the effect's cleanup, not called by it: it runs when the dialog
  // closes, or when the bar unmounts with the dialog open.
  useEffect(() => (isReading ? reload : undefined), [isReading]);

  return { sections: state?.sections ?? null, sheetArea, notifications: state };
}

interface CompanyButtonProps {
  name: string;
  newCount: number;
  isOpen: boolean;
  onToggle(): void;
}

/**
 * While the launcher is open the badge gives way, as the launcher has the counts itself. Without a
 * logo the first letter of the name is shown.
 */
function CompanyButton({ name, newCount, isOpen, onToggle }: CompanyButtonProps) {
  const { t, language } = useHudText();
  const logoUrl = worldUiStore(({ companyBrand }) => companyBrand?.logoUrl);
  const room = useCurrentRoom();
  const floorName = worldUiStore(({ world, location }) =>
    floorNameIn(world, location.floorId, language),
  );
  return (
    <button
      type="button"
      className="velkari-bar-button velkari-company"
      aria-haspopup="dialog"
      aria-expanded={isOpen}
      onClick={onToggle}
    >
      <span className="vk-visually-hidden">{t('wsOpenMenu')}</span>
      <span className="velkari-logo" aria-hidden="true">
        {logoUrl ? <img src={logoUrl} alt="" /> : firstLetter(name).toUpperCase()}
      </span>
      <span className="velkari-place">
        <b>
          <bdi>{name}</bdi>
        </b>
        <small>
          <bdi>{joinParts(room ? roomName(room, language) : t('wsCorridor'), floorName)}</bdi>
        </small>
      </span>
      {!isOpen && <NavBadge count={newCount} label={t('newCount')} className="velkari-count" />}
      <ChevronDown />
    </button>
  );
}

function PeopleButton() {
  const { t } = useHudText();
  const session = useWorldSession();
  // One's own session is added to the players: 3 players and oneself give 4.
  const count = useLiveStore(
    ({ players, session: own }) => Object.keys(players).length + (own ? 1 : 0),
  );

  // A session without the people area gets a dialog instead of the sheet.
  function open() {
    if (hasArea(session, 'people')) openArea('people');
    else openModal('people');
  }

  return (
    <button
      type="button"
      className="velkari-bar-button"
      data-tip={t('wsOpenPeople')}
      onClick={open}
    >
      <Users />
      <span className="vk-visually-hidden">{t('wsOpenPeople')}</span>
      <span>{count > 1 ? t('wsPeopleHere', { n: count }) : t('wsPeopleHereOne')}</span>
    </button>
  );
}

function NotificationsButton({ notifications }: { notifications: NotificationState | null }) {
  const { t } = useHudText();
  const session = useWorldSession();
  const isWanted = usePreferences(({ hud }) => hud.notifications);
  const atMeetings = useMeetingKnocks(notifications).length;
  const atDoors = useLiveStore(({ knocks, guestRequests }) => knocks.length + guestRequests.length);
  const waiting = atDoors + atMeetings;
  // This return has to stay below the hooks, which must run on each render. Otherwise 1 knock, 1
  // guest request and 2 meeting knocks show as 4; unread news is not in that number.
  if (!isWanted || session.mode !== 'member') return null;
  return (
    <button
      type="button"
      className="velkari-bar-button"
      data-tip={t('spatialNotifications')}
      onClick={() => openModal('notifications')}
    >
      <Bell />
      <span className="vk-visually-hidden">{t('spatialNotifications')}</span>
      {waiting > 0 && <span className="velkari-count">{waiting}</span>}
    </button>
  );
}
