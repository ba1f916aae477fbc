/*
 * Draws the launcher menu of the office: search, the way back to the office, the areas open to
 * this session, and a footer of tools. Each row's handler is wrapped first, and the wrapper
 * decides whether the menu closes before the action runs. That depends on the width of the window,
 * the communications panel and the area already shown. A separate hook handles Escape, presses
 * outside and the first focus.
 */
import {
  Building2,
  DoorOpen,
  Hammer,
  LayoutDashboard,
  MessageCircle,
  Search,
  Settings,
} from 'lucide-react';
import { type ComponentProps, type RefObject, useEffect, useRef } from 'react';
import type { BadgeCounts } from '#contracts/notifications/notifications.ts';
import { areaIcon, areaLabel, NAV_GROUPS } from '#core/dashboard/area-navigation.tsx';
import { countUnder } from '#core/dashboard/badge-counts.ts';
import { NavBadge } from '#core/dashboard/badges.tsx';
import { searchShortcut } from '#core/dashboard/search/search-shortcut.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { usePressOutside } from '#core/kit/layers/use-press-outside.ts';
import { Kbd } from '#core/kit/overlay/badge.tsx';
import { useMediaQuery, WIDE_QUERY } from '#core/kit/styles/use-media-query.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import {
  canBuild,
  hasArea,
  isPanelArea,
  leaveAllModals,
  officeAreas,
  openArea,
  openModal,
} from '#world/page/navigation/destinations.ts';
import { Overlay } from '#world/page/overlays/overlays.tsx';
import { focusOpener } from '#world/page/overlays/use-dismiss.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { useWorldClient, useWorldSession, type WorldSession } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import './launcher.css';

/** What the launcher opens: a press in there leaves it standing. */
const OPENED_LAYERS =
  '.velkari-workspace-sheet, .velkari-chat-window, .communications-shell, .vk-dialog, .modal, .app-dialog, .app-drawer, .vk-menu, .app-menu';

interface AreaListProps {
  sections: BadgeCounts | null;
  /** The area that the workspace sheet shows. */
  activeArea: string | null;
}

interface AreaGroupsProps extends AreaListProps {
  /**
   * Gives back a handler for the area instead of opening it at once, so the menu can decide how
   * each row behaves.
   */
  opening(area: string): () => void;
}

interface WorldLauncherProps extends AreaListProps {
  bar: RefObject<HTMLElement | null>;
  companyName: string;
  /** A modal or the communications panel is open, and Escape is theirs. */
  isCovered: boolean;
  onClose(): void;
}

/** The office's own menu of areas and tools. */
export function WorldLauncher(props: WorldLauncherProps) {
  const { bar, companyName, sections, activeArea, onClose } = props;
  const { t } = useHudText();
  const engine = useWorldClient();
  const session = useWorldSession();
  const worldName = worldUiStore(({ world }) => world?.name);
  const showsSearch = usePreferences(({ hud }) => hud.search);
  const isWide = useMediaQuery(WIDE_QUERY);
  // Beside the sheet, a meeting takes the menu's place.
  const staysBeside = !communicationsPanelStore(({ open }) => open) && isWide;
  const panel = useLauncherLayer(props);

  // Remembers the value from the previous run, because it is the change that closes the menu. One
  // that was opened in a narrow window has never stood beside anything and stays.
  const stoodBeside = useRef(staysBeside);
  useEffect(() => {
    // The window was made smaller or a call answered: the menu would lie over what somebody does.
    if (stoodBeside.current && !staysBeside && activeArea) onClose();
    // Written after the test, or the old value would be lost before it is compared.
    stoodBeside.current = staysBeside;
  }, [staysBeside, activeArea, onClose]);

  // Focus goes back to the bar while the menu still stands, then the menu closes, and the action
  // comes last. In another order the return of focus could take it away from what the action has
  // just opened. Without an action this is a plain way to close.
  const closingFirst = (action?: () => void) => () => {
    focusOpener(bar.current);
    onClose();
    action?.();
  };
  /** Where there is no room beside the menu, it would cover what it opens. */
  const opening = (action: () => void) => (staysBeside ? action : closingFirst(action));
  // With an area already showing, choosing a panel area closes the menu even in a wide window.
  // With none showing, the same press in a wide window leaves the menu open beside the sheet.
  // Where there is no room, the menu closes in both cases.
  const openingArea = (area: string) => {
    const open = () => openArea(area);
    return activeArea && isPanelArea(area) ? closingFirst(open) : opening(open);
  };
  // Modals are left before the camera is centred, so the view that moves is the one in front.
  function showOffice() {
    leaveAllModals();
    engine.centerCamera();
  }

  return (
    <div
      ref={panel}
      className="vk-glass velkari-launcher"
      role="dialog"
      aria-label={t('wsOpenMenu')}
    >
      <div className="velkari-launcher-head">
        <b dir="auto">{companyName}</b>
        <small dir="auto">{worldName}</small>
      </div>
      <div className="velkari-launcher-list">
        {showsSearch && (
          <Row onClick={opening(() => openModal('search'))}>
            <Search />
            <span>{t('searchWorld')}</span>
            <Kbd>{searchShortcut()}</Kbd>
          </Row>
        )}
        <Row aria-current={activeArea === null} onClick={closingFirst(showOffice)}>
          <DoorOpen />
          <span>{t('wsOffice')}</span>
        </Row>
        {hasGuestChat(session) && (
          <Overlay
            name="visitChatButton"
            props={{
              className: 'velkari-launcher-row',
              onOpen: closingFirst(),
              children: (
                <>
                  <MessageCircle />
                  <span>{t('visitChatOpen')}</span>
                </>
              ),
            }}
          />
        )}
        <AreaGroups sections={sections} activeArea={activeArea} opening={openingArea} />
      </div>
      <Footer closingFirst={closingFirst} />
    </div>
  );
}

/**
 * Ties keyboard and pointer to the menu for as long as it is mounted, and returns the ref that
 * must be put on its outermost element.
 */
function useLauncherLayer({ bar, isCovered, onClose }: WorldLauncherProps) {
  const panel = useRef<HTMLDivElement>(null);

  useEscape(
    () => {
      // The same order as for the rows: focus leaves the menu before the menu goes away.
      focusOpener(bar.current);
      onClose();
    },
    'menu',
    !isCovered,
  );
  // The bar is handed over as the inside, not the menu alone. While something covers the menu, a
  // press within one of the opened layers is spared; a press elsewhere closes the menu. When
  // nothing covers it, the layers are not spared, so working in a sheet beside the menu closes it.
  usePressOutside(bar, (target) => {
    if (!isCovered || !target.closest(OPENED_LAYERS)) onClose();
  });

  // Runs once for each mounting, so later renders do not pull focus back to the first row. That
  // row is search when the preference shows it, otherwise the office. The mark on the root element
  // is there while the menu is, and the cleanup takes it away.
  useEffect(() => {
    const { dataset } = document.documentElement;
    dataset.velkariMenu = 'open';
    panel.current?.querySelector('button')?.focus({ preventScroll: true });
    return () => {
      delete dataset.velkariMenu;
    };
  }, []);

  return panel;
}

function AreaGroups({ sections, activeArea, opening }: AreaGroupsProps) {
  const { t, language } = useHudText();
  const visible = officeAreas(useWorldSession());
  return NAV_GROUPS.map(({ key, areas }) => {
    // Order and grouping come from NAV_GROUPS, while visibility comes from the session. A group
    // with nothing visible is left out whole, so no legend stands over an empty set.
    const rows = visible.filter(({ area }) => areas.includes(area));
    if (rows.length === 0) return null;
    return (
      <fieldset key={key}>
        <legend className="vk-eyebrow">{t(key)}</legend>
        {rows.map(({ area, label }) => (
          <Row key={area} aria-current={area === activeArea} onClick={opening(area)}>
            {areaIcon(area)}
            <span>{areaLabel(area, language, t(label))}</span>
            {area !== 'home' && (
              <NavBadge count={countUnder(sections, area)} label={t('newCount')} />
            )}
          </Row>
        ))}
      </fieldset>
    );
  });
}

/**
 * Every row here closes the menu first, even in a wide window, unlike the areas above.
 */
function Footer({ closingFirst }: { closingFirst(action: () => void): () => void }) {
  const { t } = useHudText();
  const engine = useWorldClient();
  const session = useWorldSession();
  // Only a member session carries this way out; for the others the value is undefined and the row
  // is not drawn.
  const openDashboard = session.mode === 'member' ? session.openDashboard : undefined;
  return (
    <div className="velkari-launcher-foot">
      {canBuild(session) && (
        <Row onClick={closingFirst(() => engine.setBuilder(true))}>
          <Hammer />
          <span>{t('buildOffice')}</span>
        </Row>
      )}
      <Row onClick={closingFirst(() => openModal('settings'))}>
        <Settings />
        <span>{t('wsMySettings')}</span>
      </Row>
      {hasArea(session, 'settings') && (
        <Row onClick={closingFirst(() => openArea('settings'))}>
          <Building2 />
          <span>{t('wsCompanySettings')}</span>
        </Row>
      )}
      {openDashboard && (
        <Row onClick={closingFirst(() => openDashboard())}>
          <LayoutDashboard />
          <span>{t('wsDashboard')}</span>
        </Row>
      )}
    </div>
  );
}

/**
 * The props are spread last, so a className given by a caller would replace the row's own instead
 * of adding to it.
 */
function Row(props: ComponentProps<'button'>) {
  return <button type="button" className="velkari-launcher-row" {...props} />;
}

/**
 * Guests need a visit token. A missing list of capabilities counts as permission, through the ??
 * true, while an empty list does not: some() gives false there, and ?? lets false stand.
 */
function hasGuestChat(session: WorldSession): boolean {
  if (session.mode !== 'guest' || !session.visitToken) return false;
  return session.capabilities?.some((right) => right.startsWith('guest.chat.')) ?? true;
}
