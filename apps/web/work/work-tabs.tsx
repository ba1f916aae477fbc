/*
 * Draws the frame around the work pages: a header, the tabs a person is offered, and the routed
 * page in the outlet. The address decides which tab is current and the permissions decide which
 * are listed. The two are worked out separately, so an address can point at a tab that is not
 * listed, and the frame then says so in place of the page.
 */
import {
  Briefcase,
  CalendarDays,
  ChartColumn,
  FolderKanban,
  ListChecks,
  Sun,
  Target,
  Users,
} from 'lucide-react';
import type { ReactNode } from 'react';
import { Outlet, useLocation } from 'react-router';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { LoadingLine, NotPermitted } from '#core/resources/resource-view.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useWorkNavigate } from './model/task-address.ts';
import { useWorkPermissions } from './model/work-hooks.ts';

const WORK_TABS = [
  { path: '', text: 'myWork', Icon: Sun },
  { path: 'projects', text: 'projects', Icon: FolderKanban },
  { path: 'tasks', text: 'tasks', Icon: ListChecks },
  { path: 'calendar', text: 'calendar', Icon: CalendarDays },
  { path: 'team', text: 'team', Icon: Users },
  { path: 'goals', text: 'goals', Icon: Target },
  { path: 'reports', text: 'reports', Icon: ChartColumn },
] as const;

export function WorkTabs() {
  const { t } = useText();
  const { manage, has } = useWorkPermissions();
  const projects = has('projects.read');
  // Lists only the tabs that depend on a right. A path missing here counts as offered, which is
  // why the filter below falls back to true and the refusal compares with `false` exactly.
  const isOffered: Record<string, boolean> = {
    team: manage,
    projects,
    goals: projects,
    reports: projects,
  };
  const go = useWorkNavigate();
  // For `/app/acme/work/tasks/5` this is `tasks`; for `/app/acme/work` there is no match and it is
  // undefined.
  const segment = /^\/app\/[^/]+\/work\/([^/]+)/.exec(useLocation().pathname)?.[1];
  // A missing or unknown segment becomes the empty path, that of the person's own work, for which
  // the header is left out.
  const current = WORK_TABS.find(({ path }) => path === segment)?.path ?? '';
  const items = WORK_TABS.filter(({ path }) => isOffered[path] ?? true).map(
    ({ path, text, Icon }) => ({ value: path, label: t(text), icon: <Icon /> }),
  );
  return (
    <Page>
      {current && (
        <PageHeader service icon={<Briefcase />} title={t('navWork')} lead={t('workLead')} />
      )}
      <PageSections asTabs label={t('navWork')} items={items} value={current} onChange={go}>
        {/* The team's page has no route for whom it is not: that leads to their own work. */}
        {isOffered[current] === false && current !== 'team' ? (
          <NotPermitted />
        ) : (
          <WhileLoading>
            <Outlet />
          </WhileLoading>
        )}
      </PageSections>
    </Page>
  );
}

export function WhileLoading({ children }: { children: ReactNode }) {
  return <PageBoundary loading={<LoadingLine />}>{children}</PageBoundary>;
}
