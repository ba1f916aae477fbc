/*
 * Shows a person's own attendance for today and lets them start or end the day. The attendance
 * record arrives as a prop and is handed down to the state line, the clock button, the week strip
 * and the correction parts, so they draw from the same data. The card keeps no copy of it: changes
 * are reported through onChanged, and the parent is expected to pass a newer record. The only
 * state held here is whether the correction dialog is open.
 */
import { LogIn, LogOut, Pencil, Settings, ShieldCheck } from 'lucide-react';
import { useState } from 'react';
import type { AttendanceDay, MyAttendance } from '#contracts/people/attendance.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useWeekdayName } from '#core/texts/use-weekday-name.ts';
import {
  comingStart,
  scheduleSummary,
  useAttendanceFormat,
} from '#people/hr/attendance-formats.ts';
import { describeAttendanceError, useAttendanceText } from '#people/hr/attendance-texts.ts';
import { hrApi } from '#people/hr/hr-api.ts';
import { CorrectionDialog } from './correction-dialog.tsx';
import { MyCorrectionsList } from './my-corrections-list.tsx';
import { WeekStrip } from './week-strip.tsx';
import './my-day-card.css';

interface MyDayCardProps {
  mine: MyAttendance;
  /** Only for those who manage attendance. */
  onSettings?: () => void;
  onChanged(): void;
}

export function MyDayCard({ mine, onSettings, onChanged }: MyDayCardProps) {
  const { a } = useAttendanceText();
  const api = hrApi(useWorkspace().organizationId);
  // The parent's onChanged serves as the reload step here, the same callback that the corrections
  // list and the dialog receive, because this card has nothing of its own to refresh.
  const { run, busy, error } = useAction({ reload: onChanged, describe: describeAttendanceError });
  // The dialog is mounted only while this is true, so closing it drops whatever state it held and
  // the next opening starts anew.
  const [isCorrecting, setCorrecting] = useState(false);
  const { schedule, corrections } = mine;
  const lead = useScheduleLine(schedule);
  const correctButton = (
    <Button variant="tertiary" size="sm" icon={<Pencil />} onClick={() => setCorrecting(true)}>
      {a('correction')}
    </Button>
  );

  return (
    <Card className="hr-my-day" title={a('myDay')} lead={lead} action={correctButton}>
      <div className="hr-day-state" data-open={mine.openSince ? true : undefined}>
        <DayState mine={mine} />
        <ClockAction mine={mine} busy={busy} onClock={(action) => run(() => api.clock(action))} />
      </div>
      <WeekStrip today={mine.today} days={mine.days} />
      <InlineError error={error} />
      {corrections.length > 0 && (
        <MyCorrectionsList
          corrections={corrections}
          zone={schedule.timezone}
          onChanged={onChanged}
        />
      )}
      <div className="hr-day-notice">
        <p className="app-note">
          <ShieldCheck />
          {a(mine.policy.worldAuto ? 'notice' : 'noticeByHand')}
        </p>
        {onSettings && (
          <Button variant="tertiary" size="sm" icon={<Settings />} onClick={onSettings}>
            {a('settings')}
          </Button>
        )}
      </div>
      {isCorrecting && (
        <CorrectionDialog mine={mine} onClose={() => setCorrecting(false)} onChanged={onChanged} />
      )}
    </Card>
  );
}

function useScheduleLine({ source, name, rules }: MyAttendance['schedule']): string {
  const { a } = useAttendanceText();
  const weekdayName = useWeekdayName();
  // A schedule's name is shown only when its source is neither 'company' nor 'default'. Those two,
  // and a schedule with an empty name, get the general company wording instead.
  const hasOwnName = name && source !== 'company' && source !== 'default';
  return a('scheduleFrom', {
    name: hasOwnName ? name : a('companySchedule'),
    hours: scheduleSummary(rules, a, weekdayName),
  });
}

function DayState({ mine }: { mine: MyAttendance }) {
  const { a } = useAttendanceText();
  const { time, hours } = useAttendanceFormat();
  const { days, today, openSince, schedule } = mine;
  const startsAt = comingStart(mine);
  const day = days.find(({ date }) => date === today);
  // The lateness text is only placed inside the worked-time line below, so a day with lateMinutes
  // 12 but workedMinutes 0 shows no lateness. Zero or missing lateMinutes gives an empty string,
  // which keeps the template free of "undefined".
  const late = day?.lateMinutes ? ` · ${a('lateBy', { m: day.lateMinutes })}` : '';
  // Order matters: an open session wins, then a start that is still to come, and only then the
  // wording taken from the day's status.
  return (
    <p role="status">
      <strong>
        {openSince
          ? a('workingSince', { time: time(openSince, schedule.timezone) })
          : startsAt
            ? a('startsAt', { time: time(startsAt, schedule.timezone) })
            : a(stateOf(day))}
      </strong>
      {day && day.workedMinutes > 0 && (
        <small className="app-note">
          {`${a('worked')}: ${a('hours', { h: hours(day.workedMinutes) })}${late}`}
        </small>
      )}
    </p>
  );
}

/**
 * Picks a text key for a day with no open session and no coming start. A 'present' day with 480
 * worked minutes gives 'st_present', while an 'absent' day with 0 minutes gives 'notStarted'. A
 * holiday is named even with no minutes worked.
 */
function stateOf(day: AttendanceDay | undefined) {
  if (!day) return 'notStarted';
  if (day.status === 'off') return 'dayOff';
  const speaksForItself = day.status === 'holiday' || day.workedMinutes > 0;
  return speaksForItself ? (`st_${day.status}` as const) : 'notStarted';
}

interface ClockActionProps {
  mine: MyAttendance;
  busy: boolean;
  onClock(action: 'start' | 'end'): void;
}

function ClockAction({ mine, busy, onClock }: ClockActionProps) {
  const { a } = useAttendanceText();
  // Uses the same two conditions as DayState, so the button agrees with the line beside it. A
  // start that is still to come counts as started, which is why canStart is looked at only
  // afterwards.
  if (mine.openSince || comingStart(mine)) {
    return (
      <SecondaryButton icon={<LogOut />} disabled={busy} onClick={() => onClock('end')}>
        {a('endDay')}
      </SecondaryButton>
    );
  }
  if (!mine.canStart) {
    const text = mine.policy.worldAuto ? 'outsideHours' : 'outsideHoursByHand';
    return <small className="app-note">{a(text)}</small>;
  }
  return (
    <PrimaryButton icon={<LogIn />} disabled={busy} onClick={() => onClock('start')}>
      {a('startDay')}
    </PrimaryButton>
  );
}
