/*
 * Lists a person's correction requests with their times, the state of each and a button to cancel
 * those that still wait. The requests are sorted first and cut to a first part afterwards, which
 * `LoadMore` extends. One `useAction` serves the whole list: while a request is being cancelled
 * all the buttons are disabled, and an error appears once, below the list. Cancelling sends the
 * version of the correction along with its id.
 */
import type { AttendanceCorrection } from '#contracts/people/attendance.ts';
import { useAction } from '#core/async/use-action.ts';
import { useShownPart } from '#core/async/use-shown-part.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useAttendanceFormat } from '#people/hr/attendance-formats.ts';
import { describeAttendanceError, useAttendanceText } from '#people/hr/attendance-texts.ts';
import { CorrectionTimes } from '#people/hr/correction-times.tsx';
import { hrApi } from '#people/hr/hr-api.ts';

const LISTED_AT_ONCE = 5;
/**
 * Typed by the status itself, so a new status does not compile until it has a tone here.
 */
const STATUS_TONES: Record<AttendanceCorrection['status'], Tone> = {
  approved: 'success',
  rejected: 'danger',
  submitted: 'info',
  cancelled: 'muted',
};

interface MyCorrectionsListProps {
  corrections: readonly AttendanceCorrection[];
  /**
   * Used for corrections that carry no time zone of their own.
   */
  zone: string;
  onChanged(): void;
}

export function MyCorrectionsList({ corrections, zone, onChanged }: MyCorrectionsListProps) {
  const { a } = useAttendanceText();
  const { day } = useAttendanceFormat();
  // Only those that wait can still be cancelled.
  const waitingFirst = corrections.toSorted(
    (one, other) => Number(other.status === 'submitted') - Number(one.status === 'submitted'),
  );
  // Takes the sorted copy, so a waiting request from further down is not hidden behind the first
  // five. The sort is stable: within the waiting ones, and within the rest, the order received is
  // kept.
  const part = useShownPart(waitingFirst, LISTED_AT_ONCE);
  const api = hrApi(useWorkspace().organizationId);
  const { run, busy, error } = useAction({ reload: onChanged, describe: describeAttendanceError });
  return (
    <div>
      <h3>{a('myCorrections')}</h3>
      <ul className="hr-lines">
        {part.items.map((correction) => (
          <li key={correction.id}>
            <div>
              <b className="hr-name">{day(correction.work_date)}</b>{' '}
              <CorrectionTimes correction={correction} zone={correction.timezone ?? zone} />
              <small className="app-note">
                <bdi>{correction.decision_note || correction.reason}</bdi>
              </small>
            </div>
            <Chip dot tone={STATUS_TONES[correction.status]}>
              {a(`cr_${correction.status}`)}
            </Chip>
            {correction.status === 'submitted' && (
              <Button
                variant="tertiary"
                size="sm"
                disabled={busy}
                onClick={() => run(() => api.cancelCorrection(correction.id, correction.version))}
              >
                {a('cancel')}
              </Button>
            )}
          </li>
        ))}
      </ul>
      <LoadMore pager={part} label={a('loadMore')} />
      <InlineError error={error} />
    </div>
  );
}
