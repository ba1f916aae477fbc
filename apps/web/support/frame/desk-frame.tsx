/*
 * Frames the support pages with a header, the section menu, the presence row and the routed page.
 * The current section is read from the address and merged into the menu data, which feeds both
 * layouts. useServiceNav offers that menu to the surrounding dashboard and tells whether it is
 * shown there. If it is, the page keeps only a strip for phones; otherwise the menu gets a column
 * of its own.
 */
import { Headset } from 'lucide-react';
import { Outlet, useLocation } from 'react-router';
import { useCentredLink } from '#core/administration/service-settings-shell.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { useServiceNav } from '#core/kit/page/surface.ts';
import { LoadingLine } from '#core/resources/resource-view.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { SupportBellToggle } from '#core/support-presence/support-bell-toggle.tsx';
import { parseSupportSection } from '#support/model/support-section.ts';
import { useSupportText } from '#support/support-texts.ts';
import { AgentPresencePicker } from './agent-presence-picker.tsx';
import { type SupportOutlet, useSupportPermissions } from './support-context.ts';
import { SupportMenu, useMenuTitle } from './support-menu.tsx';
import '#core/administration/admin-section-nav.css';
import '#core/kit/page/sections.css';
import './frame.css';

/** The menu goes to the dashboard's sidebar; where there is none, it stands beside the page. */
export function DeskFrame({ outlet }: { outlet: SupportOutlet }) {
  const { s, language } = useSupportText();
  const { admin, update } = useSupportPermissions();
  const { pathname, search } = useLocation();
  const current = parseSupportSection(pathname, search);
  const menu = { ...outlet.menu, current };
  const label = s('ixMenu');
  const title = <span data-page-title={useMenuTitle(menu)}>{s('supportTitle')}</span>;
  // Also once the channels and the visitors are there, which bring links of their own.
  const hasVisitors = menu.visitors !== null;
  // Passed as a string because a new array would differ on each render. Visitors enter only as
  // present or not, so changes within their data do not alter the key.
  const strip = useCentredLink(JSON.stringify([current, menu.channels, hasVisitors]));

  // The presence row travels inside the menu here, because the hosted layout below has none of its
  // own. It needs the update permission.
  const render = () => <SupportMenu {...menu} admin={admin} presence={update && <PresenceRow />} />;
  // The items, value and handler are blank because render draws the whole menu. The string lists
  // what render depends on, so anything new that it uses belongs in there too.
  const isHosted = useServiceNav(
    { label, items: [], value: '', onChange() {}, render },
    JSON.stringify([menu, admin, update, language]),
  );

  const className = current.section === 'inbox' ? 'sup-area sup-area-inbox' : 'sup-area';
  const header = <PageHeader icon={<Headset />} title={title} lead={s('supportLead')} />;
  // Keyed by section, so changing section mounts the boundary and its page afresh, while moves
  // within a section keep their state.
  const page = (
    <PageBoundary key={current.section} loading={<LoadingLine />}>
      <Outlet context={outlet} />
    </PageBoundary>
  );

  // The inbox drops the visible header but keeps a hidden h1, so the page still has a heading for
  // screen readers. Both layouts can share the strip ref, since only one of them is rendered.
  if (isHosted) {
    return (
      <Page className={className}>
        {current.section === 'inbox' ? <h1 className="vk-visually-hidden">{title}</h1> : header}
        <div className="app-sections-phone">
          <nav className="app-nav app-nav-rows svc-settings-phone" aria-label={label} ref={strip}>
            <SupportMenu {...menu} admin={admin} />
          </nav>
        </div>
        {page}
      </Page>
    );
  }
  // With no host to carry it, the presence row stands below the menu, in its compact form.
  return (
    <Page className={className}>
      {header}
      <div className="svc-settings-world">
        <div className="sup-menu-column">
          <nav className="app-nav app-nav-rows svc-settings-menu" aria-label={label} ref={strip}>
            <SupportMenu {...menu} />
          </nav>
          {update && <PresenceRow compact />}
        </div>
        <div className="sup-body">{page}</div>
      </div>
    </Page>
  );
}

/**
 * The bell toggle goes in as a child, which puts it on the same line as the status select.
 */
function PresenceRow({ compact }: { compact?: boolean }) {
  return (
    <div className="sup-presence-row">
      <AgentPresencePicker compact={compact}>
        <SupportBellToggle />
      </AgentPresencePicker>
    </div>
  );
}
