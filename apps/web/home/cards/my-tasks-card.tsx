/*
 * Shows the member's own tasks on the home page. The card frame takes the work source and hands
 * the loaded value to the inner component, which merges the task lists through tasksOfDay and
 * picks between rows and two kinds of empty state. The link to the work area is there only if the
 * membership can open that area.
 */
import { CircleCheck } from 'lucide-react';
import type { MyWork } from '#contracts/work/work.ts';
import { EmptyState } from '#core/kit/page/states.tsx';
import { canOpenArea } from '#core/session/navigation-areas.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { tasksOfDay } from '#home/home-rules.ts';
import type { MyWorkSource } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';
import { announceWorkChanged, TaskRows, useWorkNavigate } from '#work/embedded-work.tsx';
import { HomeCard, MoreLink } from './home-card.tsx';

export function MyTasksCard({ work }: { work: MyWorkSource }) {
  const { h } = useHomeText();
  const goToWork = useWorkNavigate();
  const link = canOpenArea(useWorkspace().membership, 'work') && (
    <MoreLink onClick={() => goToWork('')} />
  );
  return (
    <HomeCard title={h('myTasksToday')} className="ws-today" action={link} source={work}>
      {(loaded) => <MyTasks work={loaded} />}
    </HomeCard>
  );
}

function MyTasks({ work }: { work: MyWork }) {
  const { h } = useHomeText();
  const tasks = tasksOfDay(work);
  if (tasks.length > 0) {
    return (
      <TaskRows
        tasks={tasks}
        today={work.day}
        showAssignees={false}
        onChanged={announceWorkChanged}
      />
    );
  }
  // Asked only once the list is empty, so tasks are shown whenever there are some, linked or not.
  if (!work.linked)
    return <EmptyState title={h('myWorkNotLinked')} lead={h('myWorkNotLinkedLead')} />;
  return <EmptyState icon={<CircleCheck />} title={h('allCaughtUp')} lead={h('allCaughtUpLead')} />;
}
