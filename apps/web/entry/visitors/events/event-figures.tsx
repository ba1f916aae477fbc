/*
 * Shows an event's attendance as tiles and its limits and admission rules as a list. Both parts
 * only read the event they are given, and the limits follow the same `EVENT_LIMITS` order as the
 * form.
 */
import { CalendarDays } from 'lucide-react';
import type { OfficeEventView } from '#contracts/visitors/visitor-records.ts';
import { Card, KeyValueList, StatCard } from '#core/kit/page/card.tsx';
import { CountValue } from '#entry/visitors/kit/visitors-parts.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { isEventClosed } from '#rules/visitors/event-door-rules.ts';
import { EVENT_LIMITS } from './event-form-rules.ts';

export function EventAttendance({ event }: { event: OfficeEventView }) {
  const { v } = useVisitorsText();
  const { stats } = event;
  // People who have not come count as awaited while the event is open and no one is marked as a
  // no-show. With `noShow` at 2, or once the event is closed, the tile shows no-shows instead. The
  // name chosen serves as text key and as key into `stats`.
  const absent = isEventClosed(event) || stats.noShow > 0 ? 'noShow' : 'awaiting';
  // Rows without a third entry have no tone. The first entry is also the React key, so it must
  // stay unique.
  const tiles = [
    ['registered', stats.registered],
    ['invited', stats.invited],
    ['admittedCol', stats.admitted, 'success'],
    ['activeStat', stats.active, 'primary'],
    ['left', stats.left],
    ['rejected', stats.rejected],
    [absent, stats[absent]],
  ] as const;
  return (
    <section className="app-stats vs-attendance" aria-label={v('statsTitle')}>
      {tiles.map(([label, count, tone]) => (
        <StatCard
          key={label}
          icon={<CalendarDays />}
          label={v(label)}
          tone={tone}
          value={<CountValue value={count} />}
        />
      ))}
    </section>
  );
}

export function EventCapacityCard({ event }: { event: OfficeEventView }) {
  const { v } = useVisitorsText();
  // The test is for null and not for a falsy value, so a limit of 0 would be shown as a number
  // instead of as "no limit".
  const items = [
    ...EVENT_LIMITS.map((limit) => ({
      label: v(limit),
      value: event[limit] === null ? v('noLimit') : <CountValue value={event[limit]} />,
    })),
    {
      label: v('visibility'),
      value: v(event.visibility === 'public' ? 'visPublic' : 'visInvitation'),
    },
    {
      label: v('approvalMode'),
      value: v(event.approvalMode === 'host' ? 'approvalHost' : 'approvalAutomatic'),
    },
  ];
  return (
    <Card title={v('capacityTitle')}>
      <KeyValueList items={items} />
    </Card>
  );
}
