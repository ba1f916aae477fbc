/*
 * Shows the start and end times of an attendance correction, with a note when it covers the whole
 * day.
 */
import type { AttendanceCorrection } from '#contracts/people/attendance.ts';
import { useAttendanceFormat } from './attendance-formats.ts';
import { useAttendanceText } from './attendance-texts.ts';
import './hr.css';

interface CorrectionTimesProps {
  correction: AttendanceCorrection;
  /** Without it, the device's. */
  zone?: string;
}

export function CorrectionTimes({ correction, zone }: CorrectionTimesProps) {
  const { a } = useAttendanceText();
  const { time } = useAttendanceFormat();
  // The fixed left-to-right direction keeps the start time before the end time on an Arabic page,
  // and each bdi stops one time from reordering the other.
  return (
    <>
      <span className="hr-unbroken" dir="ltr">
        <bdi>{time(correction.checked_in, zone)}</bdi>–
        <bdi>{time(correction.checked_out, zone)}</bdi>
      </span>
      {correction.wholeDay && <small className="app-note">{a('noOtherHours')}</small>}
    </>
  );
}
