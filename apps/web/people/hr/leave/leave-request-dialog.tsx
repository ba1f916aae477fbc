/*
 * Asks for leave and shows, while the dates are being chosen, how many working days they take and
 * what remains of the balance. Each render derives the preview from the chosen type, the dates and
 * the view, so none of it is kept as state. Confirming sends the same values that were counted,
 * has the caller load again, and on success reports the first day before it closes.
 */
import { useState } from 'react';
import { BookedThen } from '#business/bookings/booked-then.tsx';
import type { LeaveType, LeaveView } from '#contracts/people/hr.ts';
import { MAX_HR_NOTE_LENGTH } from '#contracts/people/hr-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { hrApi } from '#people/hr/hr-api.ts';
import { describeHrError, leaveTypeName, useHrText } from '#people/hr/hr-texts.ts';
import { formatDays } from '#rules/people/first-and-last-day.ts';
import { countChargedDays, countWorkingDays } from './leave-preview.ts';

interface LeaveRequestDialogProps {
  view: LeaveView;
  onClose(): void;
  onSent(firstDay: string): void;
  onChanged(): void;
}

export function LeaveRequestDialog({ view, onClose, onSent, onChanged }: LeaveRequestDialogProps) {
  const { h, language } = useHrText();
  const { organizationId, me } = useWorkspace();
  const api = hrApi(organizationId);
  const { run, busy, error } = useAction({ describe: describeHrError });
  // Without any leave type this stays empty, which keeps the confirm button disabled.
  const [leaveTypeId, setLeaveTypeId] = useState(view.types[0]?.id ?? '');
  const [startsOn, setStartsOn] = useState('');
  const [endsOn, setEndsOn] = useState('');
  const [reason, setReason] = useState('');

  // A missing last day means a single day of leave, for the count as well as for the request.
  const asked = { leaveTypeId, startsOn, endsOn: endsOn || startsOn, reason: reason.trim() };
  const count = countWorkingDays(startsOn, asked.endsOn, view);
  // Null stands for a type without a known balance: nothing is then compared or shown as left.
  const remaining = view.types.find(({ id }) => id === leaveTypeId)?.remaining ?? null;
  // Leave from 30 December 2026 to 5 January 2027, in a view of 2026 with Monday to Friday worked
  // and no holidays, has count 5 but charged 2. A balance of 3 then leaves 1.
  const charged = countChargedDays(startsOn, asked.endsOn, view);
  // Days of another year come from that year's balance, which only the service knows.
  const isOtherYear = count > 0 && charged === 0;
  const balance = remaining === null || isOtherYear ? null : Number(remaining);
  const isTooMuch = balance !== null && charged > balance;
  // Without the holidays the count may be too high, so it then neither blocks the request nor says
  // that days are missing.
  const isShort = isTooMuch && view.holidays !== undefined;

  // ISO days compare as text. With 6 to 10 March chosen, moving the first day to the 8th keeps the
  // 10th, while moving it to the 12th takes the last day along. An empty last day sorts before any
  // day, so it is filled too.
  function chooseFirstDay(day: string) {
    setStartsOn(day);
    // Until it is chosen itself: day, month and year of the first are chosen one after another.
    if (endsOn < day || endsOn === startsOn) setEndsOn(day);
  }

  // Leaves the balance out of the label when the days belong to another year, since the number
  // would be the wrong year's.
  function typeOption({ id, name, remaining }: LeaveType) {
    const days = isOtherYear ? null : (remaining ?? null);
    const left = days === null ? '' : ` · ${h('remaining', { n: formatDays(days) })}`;
    return { value: id, label: leaveTypeName(name, language) + left };
  }

  return (
    <ConfirmDialog
      title={h('requestLeave')}
      confirm={h('requestLeave')}
      disabled={!leaveTypeId || count === 0 || isShort}
      busy={busy}
      error={error}
      onConfirm={() =>
        run(() => api.requestLeave(asked).finally(onChanged), {
          // The reload above runs after a failure too; these two run only once the request went
          // through, so a failed one keeps the dialog and its input.
          onDone: () => {
            onSent(startsOn);
            onClose();
          },
        })
      }
      onClose={onClose}
    >
      <Field label={h('leaveType')}>
        <Select
          label={h('leaveType')}
          value={leaveTypeId}
          onChange={setLeaveTypeId}
          options={view.types.map(typeOption)}
        />
      </Field>
      <div className="hr-pair">
        <Field label={h('firstDay')}>
          <DateSelect label={h('firstDay')} value={startsOn} onChange={chooseFirstDay} />
        </Field>
        <Field label={h('lastDay')}>
          <DateSelect label={h('lastDay')} value={endsOn} onChange={setEndsOn} min={startsOn} />
        </Field>
      </div>
      {startsOn && (
        <p className="hr-leave-preview" role="status" data-short={isShort || undefined}>
          <b>{count === 1 ? h('oneWorkingDay') : h('workingDays', { n: count })}</b>{' '}
          {isShort && h('notEnough', { n: formatDays(balance) })}
          {balance !== null && !isTooMuch && h('leftAfter', { n: formatDays(balance - charged) })}
        </p>
      )}
      <BookedThen from={startsOn} to={asked.endsOn} hostUserId={me.user.id} />
      <Field label={h('reason')}>
        <TextArea rows={2} value={reason} onChange={setReason} maxLength={MAX_HR_NOTE_LENGTH} />
      </Field>
    </ConfirmDialog>
  );
}
