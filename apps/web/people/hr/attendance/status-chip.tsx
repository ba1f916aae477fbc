/*
 * Maps each attendance status to a colour tone and draws one day's status as a chip. The week
 * strip reads the same map, so a tone changed here changes there too.
 */
import type { AttendanceDay, AttendanceStatus } from '#contracts/people/attendance.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useAttendanceText } from '#people/hr/attendance-texts.ts';

export const ATTENDANCE_STATUS_TONES: Record<AttendanceStatus, Tone> = {
  off: 'muted',
  holiday: 'teal',
  leave: 'info',
  upcoming: 'outline',
  working: 'primary',
  present: 'success',
  late: 'warning',
  absent: 'danger',
};

export function AttendanceStatusChip({ day: { status, lateTolerated } }: { day: AttendanceDay }) {
  const { a } = useAttendanceText();
  // A tolerated late day keeps its "late" text but swaps the warning tone for a neutral outline.
  const isTolerated = status === 'late' && lateTolerated;
  return (
    <Chip dot tone={isTolerated ? 'outline' : ATTENDANCE_STATUS_TONES[status]}>
      {a(`st_${status}`)}
    </Chip>
  );
}
