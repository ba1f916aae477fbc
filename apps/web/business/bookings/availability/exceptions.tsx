/*
 * Lists the days on which a person's hours differ from their week, and lets an editor remove or
 * add such exceptions. A single action runner serves both removing and adding, so one blocks the
 * other while it runs, and an error of either appears in the form. After each success the parent
 * is told to reload, and the new view brings the changed list. The half-filled form is held as a
 * kept draft, separately for each person.
 */
import { BookedThen } from '#business/bookings/booked-then.tsx';
import { bookingsErrorMessage, useBookingsText } from '#business/bookings/booking-texts.ts';
import { useBookingsApi } from '#business/bookings/bookings-api.ts';
import { ChoiceField, DayField } from '#business/bookings/parts/booking-fields.tsx';
import type { AvailabilityOverride, AvailabilityView } from '#contracts/bookings/bookings.ts';
import { todayIso } from '#contracts/calendar-days.ts';
import type { HoursInterval } from '#contracts/weekly-hours.ts';
import { type ActionRunner, useAction } from '#core/async/use-action.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { rescueFocus } from '#core/kit/layers/use-focus-rescue.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { BookingIntervalEditor } from './interval-editor.tsx';
import { isValidInterval } from './interval-rules.ts';

/**
 * Starting hours of a custom day, and also what the editor returns to when its last interval is
 * removed. Without that, a custom day could be sent with no intervals, which means a day off.
 */
const FIRST_INTERVALS: HoursInterval[] = [['09:00', '13:00']];

interface ExceptionsProps {
  view: AvailabilityView;
  /** None for the viewer. */
  target: string | undefined;
  canEdit: boolean;
  onChanged(): void;
}

export function AvailabilityExceptions({ view, target, canEdit, onChanged }: ExceptionsProps) {
  const { b } = useBookingsText();
  const api = useBookingsApi();
  const runner = useAction({ describe: bookingsErrorMessage });
  // The list is not changed here; the entry disappears once the reloaded view comes back without
  // it.
  const remove = (id: string) => runner.run(() => api.removeOverride(id), { onDone: onChanged });
  return (
    <Card ref={rescueFocus} title={b('exceptions')}>
      <div className="bk-stack">
        {view.overrides.length === 0 ? (
          <p className="app-note">{b('noExceptions')}</p>
        ) : (
          <ul className="bk-exceptions">
            {view.overrides.map((override) => (
              <li key={override.id}>
                <ExceptionText {...override} />
                {canEdit && (
                  <Button size="sm" disabled={runner.busy} onClick={() => remove(override.id)}>
                    {b('removeException')}
                  </Button>
                )}
              </li>
            ))}
          </ul>
        )}
        {canEdit && <ExceptionForm runner={runner} target={target} onChanged={onChanged} />}
      </div>
    </Card>
  );
}

function ExceptionText({ day, intervals, note }: AvailabilityOverride) {
  const { b, language } = useBookingsText();
  // Two intervals read as "09:00–12:00, 13:00–17:00". No intervals give an empty string, which is
  // shown as not available.
  const hours = intervals.map((interval) => interval.join('–')).join(', ');
  return (
    <div>
      <strong>
        {formatWorkDate(day, language, {
          weekday: 'short',
          day: 'numeric',
          month: 'long',
          year: 'numeric',
        })}
      </strong>
      <small className="app-note">
        {hours ? <bdi dir="ltr">{hours}</bdi> : b('notAvailable')}
        {note && ` · ${isolateText(note)}`}
      </small>
    </div>
  );
}

/**
 * What the form holds while it is being filled in. The hours stay in the draft whichever kind is
 * chosen, so switching to a day off and back does not lose them.
 */
interface Draft {
  day: string;
  kind: 'off' | 'custom';
  edited: typeof FIRST_INTERVALS;
  note: string;
}
const BLANK: Draft = { day: '', kind: 'off', edited: FIRST_INTERVALS, note: '' };

function ExceptionForm({
  runner,
  target,
  onChanged,
}: Pick<ExceptionsProps, 'target' | 'onChanged'> & { runner: ActionRunner }) {
  const { b } = useBookingsText();
  const api = useBookingsApi();
  const { me } = useWorkspace();
  // The key carries the person, so a draft begun for one colleague does not turn up under another.
  // The viewer's own goes under 'me'.
  const keptAs = `availability/${target ?? 'me'}/exception`;
  // Nothing is kept at first, so the blank draft stands in until the first change.
  const [draft = BLANK, setDraft] = useKeptState<Draft>(keptAs);
  const { day, kind, edited, note } = draft;
  // Only a day or a note counts as something to lose; a changed kind or changed hours alone raise
  // no question.
  useQuestionBeforeClosing(Boolean(day || note), keptAs);
  // Merges into the draft of this render, so fields that change together belong in one call: a
  // second call in the same handler would overwrite the first.
  const change = (more: Partial<Draft>) => setDraft({ ...draft, ...more });
  // A day off is sent as an empty list. That also passes the validity check on the button, as
  // every() is true for no elements, even if the hidden custom hours are invalid.
  const intervals = kind === 'off' ? [] : edited;
  const send = () =>
    runner.run(() => api.saveOverride({ day, intervals, note: note.trim() }, target), { onDone });

  // Clears the day and the note but leaves kind and hours, so that several similar days can be
  // entered one after another. It runs only after a successful save; a failed one leaves the draft
  // as it was.
  function onDone() {
    setDraft({ ...draft, day: '', note: '' });
    onChanged();
  }

  return (
    <Form
      busy={runner.busy}
      className="bk-group bk-exception-form"
      aria-label={b('addException')}
      onSend={send}
    >
      <DayField
        label={b('exceptionDay')}
        min={todayIso()}
        value={day}
        onChange={(next) => change({ day: next })}
      />
      <ChoiceField<Draft['kind']>
        label={b('exceptionKind')}
        values={['off', 'custom']}
        textOf={(one) => b(`exception_${one}`)}
        value={kind}
        onChange={(next) => change({ kind: next })}
      />
      {kind === 'off' && <BookedThen from={day} to={day} hostUserId={target ?? me.user.id} />}
      <Field label={b('exceptionNote')} hint={b('optional')}>
        <TextInput maxLength={200} value={note} onChange={(next) => change({ note: next })} />
      </Field>
      {kind === 'custom' && (
        <BookingIntervalEditor
          label={b('exceptionDay')}
          value={edited}
          onChange={(next) => change({ edited: next.length > 0 ? next : FIRST_INTERVALS })}
        />
      )}
      <InlineError error={runner.error} />
      <div>
        <SecondaryButton
          type="submit"
          disabled={runner.busy || !day || !intervals.every(isValidInterval)}
        >
          {b('addException')}
        </SecondaryButton>
      </div>
    </Form>
  );
}
