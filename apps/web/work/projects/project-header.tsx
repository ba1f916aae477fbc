/*
 * Heads a project's page with its name, status and actions, and runs the changes started from
 * there. A status move is sent directly, while editing and archiving first open a dialog chosen by
 * one state value. Until the project is loaded a placeholder title stands in and no actions are
 * offered. After a successful change onChanged lets the parent refresh the project, which also
 * brings the version that the next write must carry.
 */
import { Archive, ChevronDown, FolderKanban, Pencil } from 'lucide-react';
import { useState } from 'react';
import { AskAiluneButton } from '#assistant/ask-ailune-button.tsx';
import {
  PROJECT_STATUSES,
  type ProjectStatus,
  type WorkProjectDetail,
} from '#contracts/work/work.ts';
import { useAction } from '#core/async/use-action.ts';
import { OverflowMenu, PopupMenu } from '#core/kit/menus/menu.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { PageHeader } from '#core/kit/page/page.tsx';
import { WriteError } from '#work/actions/write-error.tsx';
import { WorkConfirmDialog } from '#work/dialogs/work-confirm-dialog.tsx';
import { PROJECT_STATUS_LABELS, PROJECT_STATUS_TONES } from '#work/model/status-looks.ts';
import { useWorkNavigate } from '#work/model/task-address.ts';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { triggerProps } from '#work/rows/task-menus.tsx';
import { useProjectText } from '#work/texts/project-texts.ts';
import { EditProjectDialog } from './edit-project-dialog.tsx';

interface ProjectHeaderProps {
  /** Null until it is loaded. */
  p: WorkProjectDetail | null;
  onChanged(): void;
}

export function ProjectHeader({ p, onChanged }: ProjectHeaderProps) {
  const { w } = useProjectText();
  const api = useWorkApi();
  const go = useWorkNavigate();
  const { updateProject, deleteProject } = useWorkPermissions();
  // Serves status moves only; its errors appear under the header. The two dialogs make their own
  // writes.
  const action = useAction({ afterSuccess: onChanged });
  const [dialog, setDialog] = useState<'edit' | 'archive' | null>(null);
  const close = () => setDialog(null);
  // Counts every task that is not completed, blocked ones included: 8 in total with 5 completed
  // leaves 3. It is used only to extend the archive question, which stays short at 0.
  const open = p ? p.tasks.total - p.tasks.completed : 0;

  // The version shown on screen goes along with the new status, tying the write to the state the
  // member was looking at. The project is a parameter so that it is known not to be null here.
  function move({ id, version }: WorkProjectDetail, status: ProjectStatus) {
    const change = { version, status };
    return action.run(() => api.updateProject(id, change));
  }

  const archiveItem = {
    key: 'archive',
    label: w('wkArchiveProject'),
    icon: <Archive />,
    tone: 'danger',
    onSelect: () => setDialog('archive'),
  } as const;
  // Null while loading, so each action below can rely on a project. Archiving depends on the
  // deleteProject right, and the menu disappears once the project is archived because that is its
  // only item.
  const actions = p && (
    <>
      <AskAiluneButton entity="project" id={p.id} size="md" />
      <StatusMenu status={p.status} onMove={(status) => move(p, status)} />
      {updateProject && (
        <PrimaryButton icon={<Pencil />} onClick={() => setDialog('edit')}>
          {w('editProject')}
        </PrimaryButton>
      )}
      {deleteProject && p.status !== 'archived' && (
        <OverflowMenu label={w('moreActions')} items={[archiveItem]} />
      )}
    </>
  );

  // Both dialogs also check p, since the state alone does not prove that a project is present. The
  // number of open tasks is added to the archive question only when there are some.
  return (
    <>
      <PageHeader
        bySection
        icon={<FolderKanban />}
        eyebrow={
          <button type="button" className="wk-projects-link" onClick={() => go('projects')}>
            {w('projects')}
          </button>
        }
        title={p ? <bdi>{p.name}</bdi> : w('loading')}
        actions={actions}
      >
        <span className="app-note wk-project-name">
          <bdi data-page-title="">{p?.name}</bdi>
        </span>
      </PageHeader>
      <WriteError action={action} onReload={onChanged} />
      {p && dialog === 'edit' && <EditProjectDialog p={p} onClose={close} onSaved={onChanged} />}
      {p && dialog === 'archive' && (
        <WorkConfirmDialog
          title={w('wkArchiveProject')}
          body={
            w('wkArchiveProjectConfirm', { name: p.name }) +
            (open > 0 ? ` ${w('wkArchiveProjectOpen', { n: open })}` : '')
          }
          confirm={w('wkArchive')}
          change={() => api.archive('projects', p.id, p.version)}
          onChanged={() => {
            // The dialog goes first, then the parent is told, and only then does the page move to
            // the project list, as the archived project is no longer the place to stay.
            close();
            onChanged();
            go('projects');
          }}
          onReload={onChanged}
          onClose={close}
        />
      )}
    </>
  );
}

/**
 * Shows the status to everyone but lets only those with updateProject change it. Others get a
 * plain chip of the same tone and label, so the look stays and only the menu is gone.
 */
function StatusMenu({
  status,
  onMove,
}: {
  status: ProjectStatus;
  onMove(to: ProjectStatus): void;
}) {
  const { w } = useProjectText();
  const { updateProject } = useWorkPermissions();
  const tone = PROJECT_STATUS_TONES[status];
  const label = w(PROJECT_STATUS_LABELS[status]);
  if (!updateProject) {
    return (
      <Chip tone={tone} dot>
        {label}
      </Chip>
    );
  }
  // The present status is left out, so each choice is a real move; the rest keep the order of
  // PROJECT_STATUSES.
  const moves = PROJECT_STATUSES.filter((other) => other !== status).map((other) => ({
    key: other,
    label: w(PROJECT_STATUS_LABELS[other]),
    onSelect: () => onMove(other),
  }));
  // The first entry is a heading and has no onSelect. The menu's own props are spread last, so
  // they win over the button's where both set the same one.
  return (
    <PopupMenu
      label={w('status')}
      items={[{ key: 'title', title: true, label: w('moveTo') }, ...moves]}
      trigger={(menu) => (
        <button
          type="button"
          className="app-chip app-chip-btn"
          data-tone={tone}
          {...triggerProps(menu)}
        >
          {label}
          <ChevronDown />
        </button>
      )}
    />
  );
}
