/*
 * Lays out the sidebar: the brand, the navigation and, if a world is offered, a button to enter
 * it. The navigation shows either the current page's sections or the areas, never both. The same
 * element also serves as a drawer; while that is open, a scrim beside it holds the focus and
 * listens for Escape. Choosing a section calls the function that closes the drawer.
 */
import { DoorOpen, X } from 'lucide-react';
import { type RefObject, useRef } from 'react';
import type { WorldRow } from '#contracts/office/worlds.ts';
import { areaLabel } from '#core/dashboard/area-navigation.tsx';
import { BrandLogo } from '#core/kit/brand/brand-logo.tsx';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { useFocusTrap } from '#core/kit/layers/use-focus-trap.ts';
import { IconButton, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import type { ServiceNavEntry } from '#core/kit/page/surface.ts';
import { visibleAreas } from '#core/session/navigation-areas.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { AreaGroups, type UnreadCounts } from './area-groups.tsx';
import { ServiceSubnav } from './service-subnav.tsx';
import '#core/kit/page/nav-rows.css';
import './sidebar.css';

interface SidebarProps {
  /** The current page's own navigation, which takes the place of the areas. */
  pageNav: ServiceNavEntry | undefined;
  unread: UnreadCounts;
  /**
   * Without a world the button is left out. Whether it speaks of entering or returning depends on
   * `me.lastWorldId`, yet it opens this world in both cases.
   */
  offeredWorld: WorldRow | undefined;
  isDrawerOpen: boolean;
  onCloseDrawer(): void;
}

export function Sidebar({
  pageNav,
  unread,
  offeredWorld,
  isDrawerOpen,
  onCloseDrawer,
}: SidebarProps) {
  const { t } = useText();
  const { me, openWorld } = useWorkspace();
  // Handed to the scrim as well, whose focus trap needs the sidebar's element.
  const sidebar = useRef<HTMLElement>(null);
  // The scrim is mounted only while the drawer is open, so its hooks start and end with it; the
  // sidebar itself is always rendered.
  return (
    <>
      {isDrawerOpen && <DrawerScrim drawer={sidebar} onClose={onCloseDrawer} />}
      <aside ref={sidebar} className="app-sidebar">
        <div className="app-brand">
          <BrandLogo />
          <IconButton
            className="app-nav-close"
            label={t('close')}
            icon={<X />}
            onClick={onCloseDrawer}
          />
        </div>
        <nav className="app-nav app-nav-rows" aria-label={t('navigation')}>
          {pageNav ? (
            <PageNavigation {...pageNav} onChosen={onCloseDrawer} />
          ) : (
            <AreaGroups unread={unread} />
          )}
        </nav>
        {offeredWorld && (
          <div className="app-sidebar-promo">
            <PrimaryButton block icon={<DoorOpen />} onClick={() => openWorld(offeredWorld.id)}>
              {t(me.lastWorldId ? 'returnToWorld' : 'enterWorld')}
            </PrimaryButton>
          </div>
        )}
      </aside>
    </>
  );
}

function PageNavigation({ nav, onChosen }: ServiceNavEntry & { onChosen(): void }) {
  const { t, language } = useText();
  const { area, membership, go } = useWorkspace();
  // Undefined when the current area is not among the visible ones; the title then falls back to
  // the text `companyOs`, unless the page brings its own.
  const label = visibleAreas(membership).find((visible) => visible.area === area)?.label;
  // Looks for the page's own way back at the moment of the press, and goes home if there is none.
  const goBack = () => (nav.current.onBack ? nav.current.onBack() : go('home'));
  return (
    <ServiceSubnav
      navRef={nav}
      title={nav.current.title ?? areaLabel(area, language, t(label ?? 'companyOs'))}
      backLabel={t('back')}
      rtl={language === 'ar'}
      onBack={goBack}
      onChosen={onChosen}
    />
  );
}

/** While it lies over the page, the sidebar is a layer like any drawer. */
function DrawerScrim({
  drawer,
  onClose,
}: {
  drawer: RefObject<HTMLElement | null>;
  onClose(): void;
}) {
  useFocusTrap(drawer);
  useEscape(onClose, 'modal');
  // Hidden from assistive technology because it only serves the pointer: the keyboard has Escape
  // and the close button.
  return <div className="app-nav-scrim" aria-hidden="true" onClick={onClose} />;
}
