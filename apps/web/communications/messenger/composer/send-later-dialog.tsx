/*
 * Lets the user pick a local date and time and reports it as a UTC instant. It opens one hour
 * ahead, and confirming is possible only for a time more than a minute away.
 */
import { useState } from 'react';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { todayIso } from '#contracts/calendar-days.ts';
import { HOUR_MS } from '#contracts/durations.ts';
import { DateTimeSelect } from '#core/kit/dates/date-fields.tsx';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { Field } from '#core/kit/page/fields.tsx';

const SOONEST_MS = 60_000;

interface SendLaterDialogProps {
  onClose(): void;
  onPick(instant: string): void;
}

export function SendLaterDialog({ onClose, onPick }: SendLaterDialogProps) {
  const t = useMessengerText();
  const [value, setValue] = useState(() => toLocalMinute(new Date(Date.now() + HOUR_MS)));
  // A date and time without a zone is read as local time, which toISOString later turns into UTC.
  const chosen = new Date(value);
  // An unreadable value gives NaN, which fails the comparison, so confirm stays disabled and
  // toISOString can't throw.
  const isAhead = chosen.getTime() - Date.now() > SOONEST_MS;
  return (
    <ConfirmDialog
      title={t('sendLater')}
      confirm={t('schedule')}
      closeLabel={t('cancel')}
      disabled={!isAhead}
      onConfirm={() => onPick(chosen.toISOString())}
      onClose={onClose}
    >
      <Field label={t('sendAt')}>
        <DateTimeSelect
          label={t('sendAt')}
          value={value}
          onChange={setValue}
          step={5}
          min={todayIso()}
        />
      </Field>
    </ConfirmDialog>
  );
}

/**
 * Cuts the seconds: 14:05:40 becomes 14:05.
 */
function toLocalMinute(time: Date): string {
  return `${todayIso(time)}T${time.toTimeString().slice(0, 5)}`;
}
