/*
 * Shows the member's own work: greeting and counts, a bar for adding tasks quickly, and the
 * sections by due day. One resource feeds them all, and its tasks are sorted into buckets once per
 * load. Changes made here are announced rather than handled on the spot; the page hears its own
 * announcement and reloads, just as it does for changes made elsewhere.
 */
import { Plus, UserRoundX } from 'lucide-react';
import { useMemo, useState } from 'react';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useText } from '#core/texts/dictionary.ts';
import { bucketsOf } from '#rules/work/my-work-buckets.ts';
import { useTellCreated } from '#work/actions/use-tell-created.ts';
import { NewTaskDialog } from '#work/dialogs/new-task-dialog.tsx';
import { CountsBar } from '#work/layout/counts-bar.tsx';
import { WorkEmptyState } from '#work/layout/work-sections.tsx';
import { useOpenTask } from '#work/model/task-address.ts';
import { announceWorkChanged, useWorkChanged } from '#work/model/work-changes.ts';
import { useAssignees, useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { QuickAddBar } from '#work/quick-add/quick-add-bar.tsx';
import { BucketLinks, BucketSections } from './bucket-sections.tsx';
import { Greeting } from './greeting.tsx';

/**
 * Asks for more than the 8 that `my` would request by default.
 */
const LIST_LIMIT = 50;

export function MyWorkPage() {
  const { t } = useText();
  const api = useWorkApi();
  const { createTask } = useWorkPermissions();
  const assignees = useAssignees().data;
  const openTask = useOpenTask();
  const tellCreated = useTellCreated();
  const [isCreating, setCreating] = useState(false);
  // Loads again when `api` changes, which happens on moving to another company.
  const resource = useResource(() => api.my(LIST_LIMIT), [api]);
  const { data: work } = resource;
  // Null until the work has loaded. Keeping the result between renders also keeps the arrays and
  // task objects the same for the sections.
  const buckets = useMemo(() => work && bucketsOf(work), [work]);
  // Reloads whether the change was the member's own or perhaps a colleague's.
  useWorkChanged(resource.reload);

  // The header and the quick bar read `work` outside `ResourceView`, so they check for it
  // themselves. The card for an unlinked member needs both conditions: someone unlinked who still
  // has open tasks sees those tasks. The dialog is mounted only while open, so it starts afresh
  // each time.
  return (
    <div className="wk-stack">
      <header className="app-page-header">
        <Greeting work={work} />
        {work && buckets && (
          <CountsBar label={t('myWork')}>
            <BucketLinks {...{ work, buckets }} />
            {createTask && (
              <SecondaryButton size="sm" icon={<Plus />} onClick={() => setCreating(true)}>
                {t('newTask')}
              </SecondaryButton>
            )}
          </CountsBar>
        )}
      </header>
      {work && (
        <QuickAddBar
          today={work.day}
          people={assignees}
          defaults={{ assignSelf: true }}
          onCreated={announceWorkChanged}
          onOpen={({ id }) => openTask(id)}
        />
      )}
      <ResourceView resource={resource} keep>
        {(work) =>
          !work.linked && work.counts.open === 0 ? (
            <Card>
              <WorkEmptyState
                icon={<UserRoundX />}
                title="myWorkNotLinked"
                lead="myWorkNotLinkedLead"
              />
            </Card>
          ) : (
            buckets && (
              <BucketSections {...{ work, buckets, assignees }} onChanged={announceWorkChanged} />
            )
          )
        }
      </ResourceView>
      {isCreating && (
        <NewTaskDialog choosesProject onCreated={tellCreated} onClose={() => setCreating(false)} />
      )}
    </div>
  );
}
