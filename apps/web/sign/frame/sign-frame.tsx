/*
 * The surroundings of the signing pages: a header, the navigation and the place where the current
 * route is drawn. `useSignNav` builds one navigation from the route segment and the number of
 * waiting requests. `SignFrame` shows it beside its page, while `BesideNavigation` hands it to the
 * sidebar and leaves the page alone. The tab values are the segments of the routes, so no state is
 * kept for the current tab.
 */
import {
  Copy,
  FileText,
  LayoutDashboard,
  Link2,
  PenLine,
  Plus,
  Settings,
  Users,
} from 'lucide-react';
import type { ReactNode } from 'react';
import { Outlet, useLocation, useNavigate } from 'react-router';
import { firstSegment, pathBelow } from '#core/administration/admin-rules.ts';
import { SETTINGS_LABEL, useServicePages } from '#core/administration/service-settings-link.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { type SectionItem, type ServiceNav, useServiceNav } from '#core/kit/page/surface.ts';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useSignBase } from '#sign/agreements/agreement-links.ts';
import { useSignPermissions } from '#sign/sign-api.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

export function SignFrame({ waiting, onCreate }: { waiting?: number; onCreate?(): void }) {
  const { s } = useSignText();
  const base = useSignBase();
  const segment = firstSegment(pathBelow(base, useLocation().pathname));
  // The links page brings a primary button of its own in its lead card. On these two tabs the
  // general button steps back to secondary, so that two do not compete.
  const hasOwnAction = segment === 'bulk' || segment === 'links';
  // A caller that passes no `onCreate` gets a header without the button.
  const action = onCreate && (
    <Button variant={hasOwnAction ? 'secondary' : 'primary'} icon={<Plus />} onClick={onCreate}>
      {s('newRequest')}
    </Button>
  );
  return (
    <Page>
      <PageHeader service title={s('sign')} lead={s('signLead')} actions={action} />
      <PageSections<string> {...useSignNav(segment, waiting)}>
        <OnDemand>
          <Outlet />
        </OnDemand>
      </PageSections>
    </Page>
  );
}

/** The area's navigation stays in the sidebar beside a page that needs the whole width. */
export function BesideNavigation({ waiting, children }: { waiting?: number; children: ReactNode }) {
  const { language } = useSignText();
  // The page beside it has no tab of its own, so its place in the navigation is given as the
  // documents.
  const nav = useSignNav('documents', waiting);
  // `nav` is a new object on each render, so a text of what can change goes with it: the language,
  // the tabs and their counts. Three waiting requests give `["waiting",3]` in it, and a tab
  // without a count gives `["documents",null]`. Anything else that should update the sidebar has
  // to be added to this text.
  useServiceNav(
    nav,
    JSON.stringify([language, nav.items.map(({ value, count }) => [value, count])]),
  );
  return children;
}

/**
 * Shows the loading text while the code of a page is fetched. It stands inside the sections in
 * `SignFrame`, so the header and the tabs stay in view meanwhile.
 */
export function OnDemand({ children }: { children: ReactNode }) {
  const { s } = useSignText();
  const loading = (
    <p className="vk-loading" role="status">
      {s('c_loading')}
    </p>
  );
  return <PageBoundary loading={loading}>{children}</PageBoundary>;
}

function useSignNav(segment: string, waiting: number | undefined): ServiceNav {
  const { s } = useSignText();
  const base = useSignBase();
  const navigate = useNavigate();
  const items = useTabs(waiting);
  // A segment that is not among these, such as a tab hidden for lack of permission, selects the
  // overview instead.
  return {
    label: s('sign'),
    items,
    value: items.find(({ value }) => value === segment)?.value ?? '',
    // The overview has no segment and goes to the base itself, without a slash at the end.
    onChange: (value) => navigate(value ? `${base}/${value}` : base),
  };
}

function useTabs(waiting: number | undefined): SectionItem[] {
  const { s, language } = useSignText();
  const { create } = useSignPermissions();
  const hasSettings = useServicePages('sign').length > 0;
  // Bulk sending and links need the right to create, and the settings need at least one page to
  // show; the false entries they leave otherwise are filtered out at the end. A count of 0 becomes
  // undefined, so it is treated as no count.
  return [
    { value: '', label: s('overview'), icon: <LayoutDashboard /> },
    { value: 'documents', label: s('documents'), icon: <FileText /> },
    { value: 'waiting', label: s('waitingForMe'), icon: <PenLine />, count: waiting || undefined },
    { value: 'templates', label: s('templates'), icon: <Copy /> },
    create && { value: 'bulk', label: s('bulk'), icon: <Users /> },
    create && { value: 'links', label: s('links'), icon: <Link2 /> },
    hasSettings && { value: 'settings', label: SETTINGS_LABEL[language], icon: <Settings /> },
  ].filter((tab) => tab !== false);
}
