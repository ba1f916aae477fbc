/*
 * Shows a person their own check-ins week by week, below any project update drafts. The chosen
 * week is the only state: moving it in the week bar loads the history anew, and each day becomes a
 * card with the person's own words folded out.
 */
import { History } from 'lucide-react';
import { useState } from 'react';
import { useCheckinText } from '#assistant/checkin-texts.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { MyCheckins } from '#contracts/assistant/checkins.ts';
import { PageHeader } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { ownWords } from '#rules/assistant/own-words.ts';
import { CheckinDayCard, CheckinWeekBar } from './checkin-days.tsx';
import { ProjectUpdateDrafts } from './project-update-drafts.tsx';
import { useCheckinDates } from './use-checkin-dates.ts';

export function MyUpdatesPage() {
  const { c } = useCheckinText();
  const { long } = useCheckinDates();
  const api = useAssistantApi();
  // Undefined until the person moves, which leaves the choice of the first week to the service.
  const [week, setWeek] = useState<string>();
  // The week is among the dependencies because the call reads it; without it the list would stay
  // on the old week.
  const history = useResource(() => api.checkinsMine(week), [api, week]);
  return (
    <>
      <PageHeader title={c('mine')} />
      <ProjectUpdateDrafts />
      {history.data && <CheckinWeekBar {...history.data} onMove={setWeek} />}
      <ResourceView resource={history} keep>
        {({ days }) =>
          days.length === 0 ? (
            <EmptyState icon={<History />} title={c('noDays')} />
          ) : (
            days.map((day) => (
              <CheckinDayCard key={day.id} title={long(day.day)} day={day}>
                <OwnWords {...day} />
              </CheckinDayCard>
            ))
          )
        }
      </ResourceView>
    </>
  );
}

/** Not what stands in the summary as it was written: the manager reads that. */
function OwnWords({ note, summary }: MyCheckins['days'][number]) {
  const { c } = useCheckinText();
  const words = ownWords(note, [summary]);
  // With no words left to show, the card gets no empty fold-out.
  if (!words) return null;
  return (
    <details>
      <summary>{c('yourWords')}</summary>
      <p className="ci-words">{words}</p>
    </details>
  );
}
