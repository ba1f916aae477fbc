/*
 * Draws the top row of the task panel: where the task belongs, and the actions on the panel and
 * the task. Expanding, copying the link and closing need no more than the task's id and callbacks,
 * so they work before the task has loaded; the breadcrumb and the menu wait for it. The menu is
 * put together from what the member may do, and is left out when nothing remains. Archiving is
 * confirmed in a dialog first, and its outcome goes back to the owner of the panel through
 * callbacks.
 */
import {
  Archive,
  ChevronRight,
  Ellipsis,
  FolderKanban,
  Link,
  Maximize2,
  Minimize2,
  Sparkles,
  X,
} from 'lucide-react';
import { useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { assistantLink } from '#assistant/assistant-links.ts';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import type { WorkTaskDetail } from '#contracts/work/work.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { type MenuItem, PopupMenu } from '#core/kit/menus/menu.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { serviceOrigin } from '#core/service/desktop-bridge.ts';
import { canOpenArea } from '#core/session/navigation-areas.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { showUndoToast } from '#work/actions/work-toast.tsx';
import { WorkConfirmDialog } from '#work/dialogs/work-confirm-dialog.tsx';
import { useWorkNavigate, workPath } from '#work/model/task-address.ts';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { ProjectTag } from '#work/rows/task-marks.tsx';
import { triggerProps } from '#work/rows/task-menus.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';

/**
 * These travel as a group from the head through the menu to the confirm dialog, which calls one of
 * them depending on how the archiving ended.
 */
interface ArchivingProps {
  onArchived(): void;
  onReload(): void;
}

interface TaskPanelHeadProps extends ArchivingProps {
  taskId: string;
  /**
   * Null while there is no loaded task, which is why the id is passed separately.
   */
  task: WorkTaskDetail | null;
  expanded: boolean;
  onExpand(expanded: boolean): void;
  onClose(): void;
}

export function TaskPanelHead(props: TaskPanelHeadProps) {
  // Whatever is not named here ends up in `archiving` and is spread into MoreMenu, so a new prop
  // meant for the head itself must be taken out on this line.
  const { taskId, task, expanded, onExpand, onClose, ...archiving } = props;
  const { w } = useWorkText();
  const { organizationId } = useWorkspace();

  // Built from the id, not the loaded task. The id is encoded to stay one query value: "a/b"
  // becomes "?task=a%2Fb". The toast appears only when copying reports success.
  async function copyLink() {
    const link = `${serviceOrigin()}${workPath(organizationId)}?task=${encodeURIComponent(taskId)}`;
    if (await copyToClipboard(link)) showUndoToast(w('wkLinkCopied'));
  }

  return (
    <div className="wk-task-head" tabIndex={-1} data-autofocus>
      <nav aria-label={w('wkPanel')}>{task && <Crumbs task={task} />}</nav>
      <IconButton
        className="wk-task-expand"
        label={w(expanded ? 'wkCollapse' : 'wkExpand')}
        icon={expanded ? <Minimize2 /> : <Maximize2 />}
        onClick={() => onExpand(!expanded)}
      />
      <IconButton label={w('wkCopyLink')} icon={<Link />} onClick={copyLink} />
      {task && <MoreMenu task={task} {...archiving} />}
      <IconButton label={w('close')} icon={<X />} onClick={() => onClose()} />
    </div>
  );
}

/** Null for a member who may read tasks, but no projects. */
function useOpenProject() {
  const go = useWorkNavigate();
  const { has } = useWorkPermissions();
  // Null instead of a function that does nothing, so that callers can leave the control out: the
  // breadcrumb falls back to a plain tag, and the menu skips its entry.
  return has('projects.read') ? (id: string) => go(`projects/${encodeURIComponent(id)}`) : null;
}

/**
 * The project is a button only if its details are there and the member may open it. Otherwise the
 * tag gets nothing but the project's id.
 */
function Crumbs({ task: { project, project_id, milestone_name } }: { task: WorkTaskDetail }) {
  const openProject = useOpenProject();
  return (
    <>
      {project && openProject ? (
        <button type="button" onClick={() => openProject(project.id)}>
          <ProjectTag {...project} />
        </button>
      ) : (
        <ProjectTag id={project_id} />
      )}
      {milestone_name && (
        <>
          <ChevronRight className="vk-mirror" />
          <bdi>{milestone_name}</bdi>
        </>
      )}
    </>
  );
}

/**
 * Builds a new array on each call, which lets MoreMenu push its own entries onto the result.
 */
function useAskItems(entityId: string): MenuItem[] {
  const { organizationId, membership } = useWorkspace();
  const { z } = useAssistantText();
  // Only the path is passed on as `from`; the query, and with it a `?task=` part, is not included.
  const { pathname: from } = useLocation();
  const navigate = useNavigate();
  // Must stay below the hooks above, which have to run in the same order on every render.
  if (!canOpenArea(membership, 'ailune')) return [];
  const link = assistantLink(organizationId, { entityType: 'task', entityId, from });
  return [{ key: 'ask', label: z('askAbout'), icon: <Sparkles />, onSelect: () => navigate(link) }];
}

function MoreMenu({ task, ...archiving }: ArchivingProps & { task: WorkTaskDetail }) {
  const { w } = useWorkText();
  const api = useWorkApi();
  const { deleteTask } = useWorkPermissions();
  const openProject = useOpenProject();
  // Held here, and the dialog drawn beside the menu instead of inside it, so the question remains
  // when the menu closes.
  const [isAsking, setAsking] = useState(false);
  const { project } = task;

  const items = useAskItems(task.id);
  if (project && openProject) {
    const onSelect = () => openProject(project.id);
    items.push({ key: 'project', label: project.name, icon: <FolderKanban />, onSelect });
  }
  // A completed task can still be archived from here; a cancelled or already archived one gets no
  // such entry.
  if (deleteTask && !task.archived && task.status !== 'cancelled') {
    // The line divides archiving from earlier entries, so it is skipped when archiving would be
    // the only one.
    if (items.length > 0) items.push({ key: 'line', separator: true });
    items.push({
      key: 'archive',
      label: w('wkArchiveTask'),
      icon: <Archive />,
      tone: 'danger',
      // Only opens the question. The write happens in the dialog's `change`, which sends the
      // version of the task as it was loaded.
      onSelect: () => setAsking(true),
    });
  }
  // Comes after every hook of this component, as an early return must. It also keeps a trigger
  // without entries off the row.
  if (items.length === 0) return null;

  return (
    <>
      <PopupMenu
        items={items}
        label={w('wkMore')}
        trigger={(menu) => (
          <IconButton label={w('wkMore')} icon={<Ellipsis />} {...triggerProps(menu)} />
        )}
      />
      {isAsking && (
        <WorkConfirmDialog
          title={w('wkArchiveTask')}
          body={w('wkArchiveTaskConfirm', { name: task.name })}
          confirm={w('wkArchive')}
          change={() => api.archive('tasks', task.id, task.version)}
          onChanged={archiving.onArchived}
          onReload={archiving.onReload}
          onClose={() => setAsking(false)}
        />
      )}
    </>
  );
}
