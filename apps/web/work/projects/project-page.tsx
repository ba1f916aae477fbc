/*
 * Shows one project as a tabbed page whose open tab lives in the address. ProjectPage reads the
 * project id and the first path segment, OneProject loads the project and draws header and tabs,
 * and SectionRoutes picks the section once data is there. Changes made in the header or in a
 * section are announced through announceWorkChanged, and the page registers its own reload with
 * useWorkChanged, so no section has to pass fresh data back up.
 */
import { Activity, Flag, Folder, LayoutDashboard, ListChecks, Megaphone } from 'lucide-react';
import { Navigate, Route, Routes, useParams } from 'react-router';
import type { WorkProjectDetail } from '#contracts/work/work.ts';
import { Page } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { projectPath, useWorkNavigate, workPath } from '#work/model/task-address.ts';
import { announceWorkChanged, useWorkChanged } from '#work/model/work-changes.ts';
import { useWorkApi } from '#work/model/work-hooks.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import { ProjectOverview } from './overview/project-overview.tsx';
import { ProjectHeader } from './project-header.tsx';
import { ProjectActivity } from './sections/project-activity.tsx';
import { ProjectFilesTab } from './sections/project-files.tsx';
import { ProjectMilestones } from './sections/project-milestones.tsx';
import { ProjectTasks } from './sections/project-tasks.tsx';
import { ProjectUpdates } from './sections/project-updates.tsx';

/** Where older links lead now. */
const MOVED_PATHS = {
  list: 'tasks',
  board: 'tasks?view=board',
  timeline: 'tasks?view=timeline',
  flow: 'tasks?view=flow',
  github: 'files',
  '*': '',
};

/**
 * The wildcard holds what follows the project id, so "tasks/x" gives the segment "tasks". The key
 * remounts OneProject when the id changes; without it, state from one project would carry over
 * into the next.
 */
export function ProjectPage() {
  const { projectId = '', '*': below = '' } = useParams();
  return <OneProject key={projectId} projectId={projectId} segment={below.split('/')[0]} />;
}

function OneProject({ projectId, segment }: { projectId: string; segment?: string }) {
  const { w } = useProjectText();
  const api = useWorkApi();
  const go = useWorkNavigate();
  const project = useResource(() => api.project(projectId), [api, projectId]);
  useWorkChanged(project.reload);

  // Undefined until the first load ends, so the header, the title and the tab counts must all cope
  // without a project.
  const p = project.data;
  const sections = [
    { value: '', label: w('overview'), icon: <LayoutDashboard /> },
    { value: 'tasks', label: w('tasks'), icon: <ListChecks />, count: p?.tasks.total },
    { value: 'milestones', label: w('milestones'), icon: <Flag />, count: p?.milestones.length },
    { value: 'files', label: w('navFiles'), icon: <Folder />, count: p?.files },
    { value: 'updates', label: w('wkUpdates'), icon: <Megaphone /> },
    { value: 'activity', label: w('activity'), icon: <Activity /> },
  ];

  // The selected tab is derived from the address, never stored. A segment that matches no tab,
  // such as "board", selects the overview tab, whose value is the empty string. Choosing a tab
  // only navigates; the new address then changes the selection.
  return (
    <Page>
      <ProjectHeader p={p} onChanged={announceWorkChanged} />
      <PageSections
        asTabs
        label={w('project')}
        title={p?.name}
        items={sections}
        value={sections.find(({ value }) => value === segment)?.value ?? ''}
        onChange={(section) => go(projectPath(projectId, section))}
        onBack={() => go('projects')}
      >
        <div className="wk-stack wk-project-body">
          <ResourceView resource={project} keep>
            {(loaded) => <SectionRoutes p={loaded} />}
          </ResourceView>
        </div>
      </PageSections>
    </Page>
  );
}

/**
 * Rendered only with a loaded project, so the sections need no empty case. The last routes come
 * from MOVED_PATHS: "board" leads to "tasks?view=board", and an unknown path leads to the overview
 * through "*". They replace the history entry, since otherwise going back would land on the old
 * path and redirect again. The target is built with the organization's id, as a full path and not
 * one relative to the matched route.
 */
function SectionRoutes({ p }: { p: WorkProjectDetail }) {
  const { organizationId } = useWorkspace();
  const part = { p, onChanged: announceWorkChanged };
  return (
    <Routes>
      <Route index element={<ProjectOverview {...part} />} />
      <Route path="tasks" element={<ProjectTasks {...part} />} />
      <Route path="milestones" element={<ProjectMilestones {...part} />} />
      <Route path="files" element={<ProjectFilesTab {...part} />} />
      <Route path="updates" element={<ProjectUpdates {...part} />} />
      <Route path="activity" element={<ProjectActivity p={p} />} />
      {Object.entries(MOVED_PATHS).map(([path, sub]) => (
        <Route
          key={path}
          path={path}
          element={<Navigate replace to={workPath(organizationId, projectPath(p.id, sub))} />}
        />
      ))}
    </Routes>
  );
}
