import { todayIso } from '#contracts/calendar-days.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { isAway } from '#home/home-rules.ts';
import { isAwaited, useSource } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';
import { hrApi } from '#people/hr/hr-api.ts';
import { leaveLastDay } from '#rules/people/first-and-last-day.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { MoreLink, PossibleCard } from './home-card.tsx';

/** Decisions that wait for the member, and who is away. Absent when there is neither. */
export function MyDayCard() {
  const { h, count, language } = useHomeText();
  const { go, me } = useWorkspace();
  const inbox = useSource((org) => hrApi(org).inbox());
  const corrections = useSource((org) => hrApi(org).waitingCorrections());
  const leave = useSource((org) => hrApi(org).leave());
  if ([inbox, corrections, leave].some(isAwaited)) return <PossibleCard />;

  const waiting = [inbox.data?.leave, inbox.data?.approvals, corrections.data];
  const decisions = waiting.reduce((sum, some) => sum + (some?.length ?? 0), 0);
  const away = (leave.data?.away ?? []).filter(
    (absence) => absence.user_id !== me.user.id && isAway(absence, todayIso()),
  );
  if (decisions === 0 && away.length === 0) return null;
  // An absence alone asks nothing of anybody.
  const title = h(decisions > 0 ? 'waitingForYou' : 'awayToday');
  const link = decisions > 0 && (
    <MoreLink label={h('approvals')} onClick={() => go('people?tab=approvals')} />
  );
  return (
    <Card flush title={title} aria-label={title} action={link}>
      <ul className="app-list">
        {decisions > 0 && (
          <li>
            <Chip tone="warning" className="ws-decisions">
              {count(decisions)}
            </Chip>
            <ListEntry
              title={h('waitingDecisions', { n: count(decisions) })}
              note={h('waitingLead')}
            />
          </li>
        )}
        {away.map(({ id, name, user_id, ends_at }) => (
          <li key={id}>
            <Avatar size="sm" name={name} seed={user_id} />
            <ListEntry
              title={name}
              note={h('awayUntil', { date: formatMediumDate(leaveLastDay(ends_at), language) })}
            />
          </li>
        ))}
      </ul>
    </Card>
  );
}
