/*
 * Shows two cards about the team: tasks that are blocked or overdue, and how the work is spread
 * over the members. Each card loads its own source and reloads it when work has changed. The task
 * rows announce their own changes, so an edit made in the first card is not left to the card
 * alone.
 */
import { CircleCheck } from 'lucide-react';
import { todayIso } from '#contracts/calendar-days.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { firstTasks, LISTED, workloads } from '#home/home-rules.ts';
import { useSource } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';
import {
  announceWorkChanged,
  TaskRows,
  useWorkChanged,
  useWorkNavigate,
} from '#work/embedded-work.tsx';
import { workApi } from '#work/model/work-api.ts';
import { HomeCard, MoreLink, Rows } from './home-card.tsx';

/**
 * The caller has no day to give until the member's work has loaded, or if that fails; the current
 * day then stands in.
 */
export function TeamCards({ today = todayIso() }: { today: string | undefined }) {
  return (
    <div className="app-halves">
      <NeedsAttentionCard today={today} />
      <WorkloadCard />
    </div>
  );
}

function NeedsAttentionCard({ today }: { today: string }) {
  const { h } = useHomeText();
  const goToWork = useWorkNavigate();
  const troubled = useSource(fetchTroubledTasks);
  useWorkChanged(troubled.reload);
  const link = <MoreLink onClick={() => goToWork('tasks?scope=all&overdue=1')} />;
  return (
    <HomeCard
      title={h('needsAttention')}
      lead={h('needsAttentionLead')}
      action={link}
      source={troubled}
    >
      {(tasks) =>
        tasks.length > 0 ? (
          <TaskRows tasks={tasks} today={today} onChanged={announceWorkChanged} />
        ) : (
          <EmptyState icon={<CircleCheck />} title={h('needsAttentionEmptyTitle')} />
        )
      }
    </HomeCard>
  );
}

/** Always both lists: a changed task may stand in either. */
async function fetchTroubledTasks(org: string) {
  // Both lists are asked for the full 5, since either may have to fill the card alone.
  const first = { scope: 'all', limit: LISTED, sort: 'due' } as const;
  // The requests run side by side. If one fails the whole load fails, so the card does not pass
  // off half the answer as complete.
  const [blocked, overdue] = await Promise.all([
    workApi(org).tasks({ ...first, status: ['blocked'] }),
    workApi(org).tasks({ ...first, overdue: true }),
  ]);
  // Blocked tasks come first. With 4 blocked and 5 overdue, one of them in both lists, the card
  // shows the 4 and then the first overdue task that is not among them.
  return firstTasks(blocked.items, overdue.items);
}

function WorkloadCard() {
  const { h, counted } = useHomeText();
  const goToWork = useWorkNavigate();
  // No more than 5 members are asked for, so the bars compare these members with each other and
  // not with the whole team.
  const team = useSource((org) => workApi(org).team({ limit: LISTED }));
  useWorkChanged(team.reload);
  // A share is relative to the busiest member shown, so the bar goes without a figure and the note
  // gives the real count. Anything overdue turns the bar to the danger tone, even at a small
  // share.
  return (
    <HomeCard
      title={h('teamWorkload')}
      action={<MoreLink onClick={() => goToWork('team')} />}
      source={team}
    >
      {({ items }) => (
        <Rows of={workloads(items)} empty={<EmptyState title={h('noTeamData')} />}>
          {({ memberId, userId, name, load, share, overdue }) => (
            <li key={memberId}>
              <Avatar size="sm" name={name} seed={userId} />
              <ListEntry
                title={name}
                note={
                  counted(load, h('openWork')) +
                  (overdue ? ` · ${counted(overdue, h('overdue'))}` : '')
                }
              />
              <ProgressBar
                value={share}
                showValue={false}
                label={h('workload')}
                tone={overdue ? 'danger' : 'primary'}
              />
            </li>
          )}
        </Rows>
      )}
    </HomeCard>
  );
}
