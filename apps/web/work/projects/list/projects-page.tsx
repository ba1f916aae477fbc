/*
 * Loads the projects that match the search and sort choices and shows them as a list or grid,
 * split into active and other ones. Typed text reaches the request only after a pause, while a new
 * sort order reloads at once. Changes to work elsewhere also trigger a reload. The view choice
 * never touches the request: it only picks which component draws the same items.
 */
import { ChevronDown, ChevronRight, FolderKanban, LayoutGrid, List, Plus } from 'lucide-react';
import { useState } from 'react';
import type { WorkProject } from '#contracts/work/work.ts';
import type { ProjectFilter } from '#contracts/work/work-calls.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { keepShown } from '#core/resources/keep-shown.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { NewProjectDialog } from '#work/dialogs/new-project-dialog.tsx';
import { projectPath, useWorkNavigate } from '#work/model/task-address.ts';
import { useWorkChanged } from '#work/model/work-changes.ts';
import { useWorkApi, useWorkPermissions, useWorkViewSetting } from '#work/model/work-hooks.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import { ProjectCards, ProjectRows } from './project-rows.tsx';
import './projects-page.css';

/**
 * Each key press restarts the wait, so five letters typed with less than 300 ms between them cause
 * one request, not five.
 */
const SEARCH_DELAY_MS = 300;
/**
 * Serves both as the limit of the request and as the sign that the list may be cut off, so the two
 * uses must share one value.
 */
const MOST_LISTED = 200;

export function ProjectsPage() {
  const { w } = useProjectText();
  const api = useWorkApi();
  const go = useWorkNavigate();
  const { createProject } = useWorkPermissions();
  const [search, setSearch] = useState('');
  // Taken from the filter's own type, so an option the service does not know fails to compile.
  // Undefined is removed because one order is always chosen.
  const [sort, setSort] = useState<NonNullable<ProjectFilter['sort']>>('due');
  const [isCreating, setCreating] = useState(false);
  // The member's general setting holds until they choose on this page.
  const [preferred] = useWorkViewSetting('projects-view', 'list');
  const [view, setView] = useWorkViewSetting('projects-view-2', preferred);
  const q = useDebouncedValue(search, SEARCH_DELAY_MS);
  // All statuses come in one response and are split in ProjectGroups, so the limit covers active
  // and finished projects together. The dependency is the delayed q and not search, otherwise each
  // key press would send a request.
  const projects = useResource(
    () => api.projects({ status: 'all', q, sort, limit: MOST_LISTED }),
    [api, q, sort],
  );
  useWorkChanged(projects.reload);
  // A stored value other than "grid" is treated as the list, so the control always has a valid
  // choice.
  const isGrid = view === 'grid';
  // Spread onto both the toolbar button and the one in the empty state, so the two open the same
  // dialog. The label travels as children for that reason.
  const newProject = {
    icon: <Plus />,
    children: w('newProject'),
    onClick: () => setCreating(true),
  };

  // An empty result has two meanings. With search text it says that nothing matches and offers no
  // creation; without it, it says there are no projects yet and offers to create one if the member
  // may. A result of exactly 200 items adds the note about the limit.
  return (
    <div className="wk-stack wk-projects">
      <Toolbar end={createProject && <PrimaryButton {...newProject} />}>
        <SearchInput
          label={w('searchProjects')}
          placeholder={w('searchProjects')}
          value={search}
          onChange={setSearch}
        />
        <Select
          size="sm"
          label={w('sort')}
          value={sort}
          onChange={setSort}
          options={[
            { value: 'due', label: w('sortDue') },
            { value: 'updated', label: w('sortUpdated') },
            { value: 'name', label: w('sortName') },
            { value: 'progress', label: w('sortProgress') },
          ]}
        />
        <SegmentedControl
          label={w('view')}
          value={isGrid ? 'grid' : 'list'}
          onChange={setView}
          items={[
            { value: 'list', label: w('list'), icon: <List /> },
            { value: 'grid', label: w('grid'), icon: <LayoutGrid /> },
          ]}
        />
      </Toolbar>
      <ResourceView resource={keepShown(projects, projects.data?.items.length === 0)} keep>
        {({ items }) =>
          items.length > 0 ? (
            <>
              {items.length === MOST_LISTED && (
                <p className="app-note">{w('onlyFirstProjects', { n: MOST_LISTED })}</p>
              )}
              <ProjectGroups projects={items} isGrid={isGrid} />
            </>
          ) : (
            <Card>
              <EmptyState
                icon={<FolderKanban />}
                title={w(q ? 'noMatchingProjects' : 'noProjectsYet')}
                lead={!q && w('noProjectsHint')}
                action={createProject && !q && <SecondaryButton size="sm" {...newProject} />}
              />
            </Card>
          )
        }
      </ResourceView>
      {isCreating && (
        <NewProjectDialog
          onClose={() => setCreating(false)}
          onCreated={(id) => go(projectPath(id))}
        />
      )}
    </div>
  );
}

/**
 * Filtering keeps the order in which the items came, so the chosen sort holds within each group.
 * The second group takes every status other than active, not just completed ones.
 */
function ProjectGroups({ projects, isGrid }: { projects: WorkProject[]; isGrid: boolean }) {
  const { w } = useProjectText();
  // Kept outside the list components, so switching between list and grid leaves the group open. It
  // is lost when an empty result takes this component off the page.
  const [showsDone, setShowsDone] = useState(false);
  const active = projects.filter(({ status }) => status === 'active');
  const done = projects.filter(({ status }) => status !== 'active');
  // The name needs its capital: JSX would read a lower-case one as an HTML tag.
  const Projects = isGrid ? ProjectCards : ProjectRows;
  // The plus appears when active projects alone fill the limit, so 200 reads "200+" and 199 reads
  // "199". The last condition also checks the length, since showsDone can stay true after a new
  // search leaves the second group empty.
  return (
    <>
      <h2 className="wk-projects-title">
        {w('wkActive')}{' '}
        <span>
          {active.length}
          {active.length === MOST_LISTED && '+'}
        </span>
      </h2>
      {active.length > 0 ? (
        <Projects projects={active} />
      ) : (
        <p className="app-note">{w('noMatchingProjects')}</p>
      )}
      {done.length > 0 && (
        <button
          type="button"
          className="wk-projects-title"
          aria-expanded={showsDone}
          onClick={() => setShowsDone(!showsDone)}
        >
          {showsDone ? <ChevronDown /> : <ChevronRight className="vk-mirror" />}
          {w('wkDone')} <span>{done.length}</span>
        </button>
      )}
      {showsDone && done.length > 0 && <Projects projects={done} />}
    </>
  );
}
