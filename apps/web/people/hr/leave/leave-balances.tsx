/*
 * Lists leave types with the days left, the days used out of the yearly total and the days waiting
 * for approval. Types without a tracked balance show a text in place of a number.
 */
import { CalendarDays } from 'lucide-react';
import type { LeaveType } from '#contracts/people/hr.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { leaveTypeName, useHrText } from '#people/hr/hr-texts.ts';
import { formatDays } from '#rules/people/first-and-last-day.ts';

export function LeaveBalances({ types }: { types: readonly LeaveType[] }) {
  const { h } = useHrText();
  return (
    <ul className="hr-balances" aria-label={h('leave')}>
      {types.map((type) => (
        <Balance key={type.id} type={type} />
      ))}
    </ul>
  );
}

function Balance({ type: { name, used, pending, ...type } }: { type: LeaveType }) {
  const { h, language } = useHrText();
  // A missing value and null both become null, so one check covers untracked types.
  const remaining = type.remaining ?? null;
  const yearly = type.annual_days ?? null;
  // The null check has to come first: Number(null) is 0 and would mark an untracked type as used
  // up. A remainder of 0 or -1 counts as used up, 0.5 does not.
  const isUsedUp = remaining !== null && Number(remaining) <= 0;
  return (
    <li data-used-up={isUsedUp || undefined}>
      <b>
        <CalendarDays />
        <bdi>{leaveTypeName(name, language)}</bdi>
      </b>
      <p className="hr-balance">
        {remaining === null ? (
          h('notTracked')
        ) : (
          <>
            <strong dir="ltr">{formatDays(remaining)}</strong> <small>{h('daysLeft')}</small>
          </>
        )}
      </p>
      <p className="hr-balance-foot">
        {yearly !== null && h('usedOf', { used: formatDays(used), total: formatDays(yearly) })}
        {Number(pending) > 0 && (
          <Chip tone="info">{h('pendingDays', { n: formatDays(pending) })}</Chip>
        )}
      </p>
    </li>
  );
}
