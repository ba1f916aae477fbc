/*
 * Edits a person's regular week and its time zone, and can put the company's hours back in their
 * place. The loaded view is spread into a versioned form with one field for the zone and one for
 * each weekday; saving gathers the days again and sends them with the version. Resetting is a
 * separate action behind a confirmation. Saving and resetting both lead to the parent's reload,
 * and neither button can be used while one of them runs.
 */
import { useMemo } from 'react';
import { bookingsErrorMessage, useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingsApi } from '#business/bookings/bookings-api.ts';
import type { AvailabilityView } from '#contracts/bookings/bookings.ts';
import { WEEKDAYS } from '#contracts/calendar-days.ts';
import { supportTimeZones } from '#contracts/time-zones.ts';
import { wholeWeek } from '#contracts/weekly-hours.ts';
import { useAction } from '#core/async/use-action.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { rescueFocus } from '#core/kit/layers/use-focus-rescue.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { weekdayName } from '#rules/texts/weekday-name.ts';
import { BookingIntervalEditor } from './interval-editor.tsx';
import { isValidInterval } from './interval-rules.ts';

/** Each day is a field of its own, so that saving one leaves a colleague's others alone. */
type Week = ReturnType<typeof wholeWeek> & { timezone: string };

interface WeeklyEditorProps {
  view: AvailabilityView;
  /** None for the viewer. */
  target: string | undefined;
  canEdit: boolean;
  onSaved(): void;
}

export function WeeklyAvailabilityEditor({ view, target, canEdit, onSaved }: WeeklyEditorProps) {
  const { b, language } = useBookingsText();
  const api = useBookingsApi();
  // The draft is kept under the id of the person shown, so unsaved hours of one person are not
  // offered for another.
  const form = useVersionedForm({
    values: { timezone: view.timezone, ...wholeWeek(view.weekly) } as Week,
    version: view.version,
    loaded: view,
    keptAs: `availability/${view.userId}`,
    // The API takes the zone apart from the days, so the flat form values are split here. The
    // version tells the server which state the changes were based on.
    save: ({ timezone, ...weekly }, version) =>
      api.saveAvailability({ timezone, weekly }, target, { version }),
    reload: onSaved,
    describe: bookingsErrorMessage,
  });
  const { timezone, ...weekly } = form.values;
  // Has its own busy state and error, so a failed reset is shown separately from the problems of
  // the form.
  const resetting = useAction({ describe: bookingsErrorMessage });
  const { ask, dialog } = useConfirm();
  const busy = form.busy || resetting.busy;
  // The person's zone comes first so that the select can show it even if the supported zones lack
  // it; the Set drops the duplicate if they have it. Only the label loses its underscores:
  // "America/New_York" reads "America/New York", while the value stays as it is.
  const zones = useMemo(
    () =>
      [...new Set([view.timezone, ...supportTimeZones()])].map((zone) => ({
        value: zone,
        label: zone.replaceAll('_', ' '),
      })),
    [view.timezone],
  );
  // All intervals of the week are checked in one flat list. Days off add nothing to it, so a week
  // without any hours is valid and can be saved.
  const isValid = Object.values(weekly).flat().every(isValidInterval);

  const takeCompanyHours = () =>
    resetting.run(() => api.resetAvailability(target), {
      // The form's own edits are dropped before the reload, as they belong to the hours that were
      // just replaced. If the reset fails, they stay.
      onDone() {
        form.discard();
        onSaved();
      },
    });

  // The reset replaces hours the person has set, so it runs only from the confirmation. The button
  // leading here is disabled while the hours are inherited, since there is nothing to replace
  // then.
  function askForCompanyHours() {
    const title = b('useCompanyHours');
    const question = { title, lead: b('useCompanyHoursLead'), confirm: title, danger: true };
    ask(question, () => void takeCompanyHours());
  }

  return (
    <Card
      className="bk-week"
      title={b('weeklyHours')}
      action={
        <Select
          size="sm"
          label={b('timezone')}
          disabled={!canEdit}
          options={zones}
          value={timezone}
          onChange={(zone) => form.change({ timezone: zone })}
        />
      }
    >
      <Form className="bk-stack" onSend={() => isValid && form.save()}>
        {view.inherited && (
          <Callout>{target ? b('inheritedOther', { name: view.name }) : b('inherited')}</Callout>
        )}
        <div>
          {WEEKDAYS.map((day) => (
            <DayHours
              key={day}
              label={weekdayName(day, language, 'long')}
              disabled={!canEdit}
              value={weekly[day]}
              onChange={(intervals) => form.change({ [day]: intervals })}
            />
          ))}
        </div>
        <FormProblem form={form} />
        <InlineError error={resetting.error} />
        {form.isSaved && (
          <p className="app-note" role="status">
            {b('hoursSaved')}
          </p>
        )}
        {canEdit && (
          <div className="bk-row bk-week-foot">
            <SecondaryButton
              disabled={busy || view.inherited}
              title={view.inherited ? b('alreadyCompanyHours') : undefined}
              onClick={askForCompanyHours}
            >
              {b('useCompanyHours')}
            </SecondaryButton>
            <PrimaryButton type="submit" disabled={busy || !isValid}>
              {b('saveHours')}
            </PrimaryButton>
          </div>
        )}
      </Form>
      {dialog}
    </Card>
  );
}

/**
 * Takes the same props as the interval editor and passes them through, adding a switch for the
 * whole day. Switching off hands up an empty list and switching on starts with 09:00 to 17:00, so
 * earlier hours do not come back.
 */
function DayHours(day: Parameters<typeof BookingIntervalEditor>[0]) {
  const { b } = useBookingsText();
  // Derived from the intervals instead of being stored, so removing the last one in the editor
  // also turns the day off.
  const isOn = day.value.length > 0;
  return (
    <fieldset ref={rescueFocus} className="bk-weekday" tabIndex={-1} aria-label={day.label}>
      <Toggle
        label={day.label}
        hint={!isOn && b('dayOff')}
        checked={isOn}
        disabled={day.disabled}
        onChange={(works) => day.onChange(works ? [['09:00', '17:00']] : [])}
      />
      {isOn && <BookingIntervalEditor {...day} />}
    </fieldset>
  );
}
