import { X } from 'lucide-react';
import { useState } from 'react';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { useAddRow } from '#core/kit/forms/form.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { isCalendarDate } from '#support/settings/field-rules.ts';
import { FieldGroup } from '#support/settings/kit/field-group.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

export function ClosedDates({
  dates,
  onChange,
}: {
  dates: readonly string[];
  onChange(dates: string[]): void;
}) {
  const { sa } = useSupportAdminText();
  const [picked, setPicked] = useState('');

  function add() {
    if (!isCalendarDate(picked)) return;
    onChange([...new Set([...dates, picked])].sort());
    setPicked('');
  }
  useAddRow(add);

  return (
    <FieldGroup title={sa('closedDates')} note={sa('closedDatesHint')}>
      <div className="sups-inline">
        <DateSelect label={sa('closedDate')} value={picked} onChange={setPicked} />
        <SecondaryButton disabled={!isCalendarDate(picked)} onClick={add}>
          {sa('add')}
        </SecondaryButton>
      </div>
      <div ref={keepFocusInList} className="sups-inline">
        {dates.map((date) => (
          <span key={date} className="sups-closed-date">
            <bdi dir="ltr">{date}</bdi>
            <IconButton
              size="sm"
              label={`${sa('remove')} ${date}`}
              icon={<X />}
              onClick={() => onChange(dates.filter((other) => other !== date))}
            />
          </span>
        ))}
      </div>
    </FieldGroup>
  );
}
