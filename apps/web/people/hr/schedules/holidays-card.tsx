/*
 * Lists the holidays and, for those who may manage them, adds and removes them. Day and name are
 * held under keys, apart from the list, which comes from the parent. Adding and removing share one
 * action, so while either runs the buttons of both are disabled, and an error of either shows
 * below the list. Once a day and a name are entered, the bookings of that day are shown before
 * anything is saved.
 */
import { Plus, Trash2 } from 'lucide-react';
import type { FormEvent } from 'react';
import { BookedThen } from '#business/bookings/booked-then.tsx';
import { todayIso } from '#contracts/calendar-days.ts';
import { MAX_HR_NAME_LENGTH } from '#contracts/people/hr-limits.ts';
import type { Holiday } from '#contracts/people/work-schedules.ts';
import { useAction } from '#core/async/use-action.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { rescueFocus } from '#core/kit/layers/use-focus-rescue.ts';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useAttendanceFormat } from '#people/hr/attendance-formats.ts';
import { describeAttendanceError, useAttendanceText } from '#people/hr/attendance-texts.ts';
import { hrApi } from '#people/hr/hr-api.ts';

interface HolidaysCardProps {
  holidays: readonly Holiday[];
  canManage: boolean;
  onChanged(): void;
}

export function HolidaysCard({ holidays, canManage, onChanged }: HolidaysCardProps) {
  const { a } = useAttendanceText();
  const { longDay } = useAttendanceFormat();
  const api = hrApi(useWorkspace().organizationId);
  const { run, busy, error } = useAction({ reload: onChanged, describe: describeAttendanceError });
  // No day yet reads as an empty string, which keeps the add button disabled.
  const [day = '', setDay] = useKeptState<string>('holiday/day');
  const { ask, dialog } = useConfirm();
  const [name, setName] = useKeptText('holiday');

  // Without preventDefault the browser would submit the form itself and load the page anew.
  function add(event: FormEvent) {
    event.preventDefault();
    // Compares with the name as it was on submitting. If "Spring day" was sent and "Harvest day"
    // typed while it was being saved, the field keeps "Harvest day"; unchanged, it is emptied. The
    // comparison needs the untrimmed name, since that is what the field holds. The day is not
    // cleared.
    const clearUnlessRetyped = () => setName((typed) => (typed === name ? '' : typed));
    void run(() => api.addHoliday({ day, name: name.trim() }), { onDone: clearUnlessRetyped });
  }

  // The day and name here are those of the holiday in the list, and hide the ones being typed into
  // the form.
  function remove({ id, day, name }: Holiday) {
    const removing = () => void run(() => api.removeHoliday(id));
    // ISO days compare as text. Only a holiday after today goes without a question: today's is not
    // greater than today, so it is asked about like a past one.
    if (day > todayIso()) return removing();
    const lead = a('removeHolidayLead', { day: longDay(day) });
    ask(
      { title: a('removeQuestion', { name }), lead, confirm: a('remove'), danger: true },
      removing,
    );
  }

  // Without the right to manage, only the names and days remain. The note on bookings takes the
  // same day as both ends, and waits for a name that is more than spaces.
  return (
    <Card ref={rescueFocus} title={a('holidays')}>
      {canManage && (
        <form className="hr-holiday-form" onSubmit={add}>
          <DateSelect label={a('date')} value={day} onChange={setDay} />
          <TextInput
            required
            aria-label={a('holidayName')}
            placeholder={a('holidayName')}
            maxLength={MAX_HR_NAME_LENGTH}
            value={name}
            onChange={setName}
          />
          <SecondaryButton type="submit" size="sm" icon={<Plus />} disabled={busy || !day}>
            {a('addHoliday')}
          </SecondaryButton>
        </form>
      )}
      {canManage && day && name.trim() && <BookedThen from={day} to={day} />}
      <ul className="hr-lines">
        {holidays.map((holiday) => (
          <li key={holiday.id}>
            <div>
              <b className="hr-name">
                <bdi>{holiday.name}</bdi>
              </b>
              <small className="app-note">{longDay(holiday.day)}</small>
            </div>
            {canManage && (
              <IconButton
                size="sm"
                label={`${a('remove')}: ${holiday.name}`}
                icon={<Trash2 />}
                disabled={busy}
                onClick={() => remove(holiday)}
              />
            )}
          </li>
        ))}
      </ul>
      {holidays.length === 0 && <p className="app-note">{a('noHolidays')}</p>}
      <InlineError error={error} />
      {dialog}
    </Card>
  );
}
