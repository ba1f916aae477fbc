/*
 * Lists a project's latest events in a card, loaded separately from the project itself. The list
 * has its own reload registered with useWorkChanged, so it follows changes made elsewhere on the
 * page.
 */
import type { WorkProjectDetail } from '#contracts/work/work.ts';
import { NewestOnly } from '#core/kit/lists/newest-only.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useText } from '#core/texts/dictionary.ts';
import { ActivityFeed } from '#work/activity/activity-feed.tsx';
import { useWorkChanged } from '#work/model/work-changes.ts';
import { useWorkApi } from '#work/model/work-hooks.ts';

/**
 * Serves both as the request's limit and as the figure NewestOnly compares the count with; the two
 * must stay equal for its note to be right.
 */
const MOST_EVENTS = 100;

export function ProjectActivity({ p }: { p: WorkProjectDetail }) {
  const { t } = useText();
  const api = useWorkApi();
  const activity = useResource(() => api.activity(p.id, MOST_EVENTS), [api, p.id]);
  useWorkChanged(activity.reload);
  return (
    <Card title={t('activity')}>
      <ResourceView resource={activity} keep>
        {({ items }) => (
          <>
            <ActivityFeed items={items} />
            <NewestOnly count={items.length} most={MOST_EVENTS} />
          </>
        )}
      </ResourceView>
    </Card>
  );
}
