/*
 * Shows a project's updates in two forms: the full list with a form above it, and a card with the
 * newest one and a button that opens the form. Each loads the updates for itself, apart from `p`.
 * After a post both therefore reload their own list and also call `onChanged` for the project. The
 * two share the draft of the form, as it is kept by project.
 */
import { Megaphone } from 'lucide-react';
import { useState } from 'react';
import type { ProjectUpdate, WorkProjectDetail } from '#contracts/work/work.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { formatRelativeTime } from '#rules/texts/relative-time.ts';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import {
  ProjectHealthChip,
  type ProjectPartProps,
  UpdateDuePill,
} from '#work/projects/project-marks.tsx';
import { isUpdateDue } from '#work/projects/update-due-rules.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import { ProjectUpdateForm, useUpdateDraft } from './project-update-form.tsx';
import './sections.css';

/**
 * The health chip takes a project, so each update is passed to it as the last one of an active
 * project, whatever the state of `p`.
 */
export function ProjectUpdates({ p, onChanged }: ProjectPartProps) {
  const { w } = useProjectText();
  const api = useWorkApi();
  const updates = useResource(() => api.updates(p.id), [api, p.id]);

  function reload() {
    updates.reload();
    onChanged();
  }

  // `useMayWrite` is a hook and stands left of the `&&`, so that it runs on every render.
  return (
    <div className="wk-stack wk-updates">
      {useMayWrite(p) && (
        <Card title={w('wkWriteUpdate')}>
          <ProjectUpdateForm p={p} onPosted={reload} />
        </Card>
      )}
      <ResourceView resource={updates} keep>
        {({ items }) =>
          items.length > 0 ? (
            items.map((update) => (
              <Card key={update.id} className="wk-stack">
                <Toolbar>
                  <ProjectHealthChip project={{ status: 'active', last_update: update }} />
                  <Byline update={update} />
                </Toolbar>
                <UpdateText update={update} />
              </Card>
            ))
          ) : (
            <Card>
              <EmptyState icon={<Megaphone />} title={w('noActivity')} lead={w('wkNoUpdates')} />
            </Card>
          )
        }
      </ResourceView>
    </div>
  );
}

export function ProjectStatusCard({ p, onChanged }: ProjectPartProps) {
  const { w } = useProjectText();
  const api = useWorkApi();
  // The time of the last update is among the dependencies, so a newer `p` that brings another
  // update also loads the list again.
  const updates = useResource(() => api.updates(p.id), [api, p.id, p.last_update?.at]);
  const [draft] = useUpdateDraft(p);
  // The draft counts only at mounting, where unfinished text opens the form at once. Clearing it
  // later does not close the form; `showPosted` does.
  const [isWriting, setWriting] = useState(draft !== undefined);
  // Relies on the service listing the newest update first.
  const newest = updates.data?.items[0];

  function showPosted() {
    setWriting(false);
    updates.reload();
    onChanged();
  }

  const write = useMayWrite(p) && !isWriting && (
    <SecondaryButton size="sm" onClick={() => setWriting(true)}>
      {w('wkWriteUpdate')}
    </SecondaryButton>
  );
  return (
    <Card className="wk-stack">
      <Toolbar end={write}>
        <ProjectHealthChip project={p} />
        {isUpdateDue(p) && <UpdateDuePill />}
        {newest && <Byline update={newest} />}
      </Toolbar>
      {isWriting ? (
        <ProjectUpdateForm p={p} onPosted={showPosted} autoFocus />
      ) : (
        <UpdateText update={newest} />
      )}
    </Card>
  );
}

/**
 * The hook comes before the status check, as the reverse order would skip it for projects that are
 * not active.
 */
function useMayWrite({ status }: WorkProjectDetail): boolean {
  return useWorkPermissions().updateProject && status === 'active';
}

/**
 * The name is isolated by `bdi`, so that one written in the other direction does not disturb the
 * dot and the time after it.
 */
function Byline({ update: { author, created_at } }: { update: ProjectUpdate }) {
  const { language } = useProjectText();
  return (
    <span className="app-note">
      <bdi>{author?.name ?? '—'}</bdi>
      {' · '}
      <time dateTime={created_at} title={formatWorkDateTime(created_at, language)}>
        {formatRelativeTime(created_at, language)}
      </time>
    </span>
  );
}

/**
 * The direction follows the text itself, not the language of the page.
 */
function UpdateText({ update }: { update?: ProjectUpdate }) {
  const { w } = useProjectText();
  if (!update) return <p className="app-lead">{w('wkNoUpdates')}</p>;
  return (
    <p className="wk-update-text" dir="auto">
      {update.body}
    </p>
  );
}
