/*
 * Binds the shared work runner to the error texts for attendance.
 */
import { useWorkRunner } from '#core/async/use-work-runner.ts';
import { describeAttendanceError } from './attendance-texts.ts';

export function useAttendanceRunner(onReload?: () => void) {
  return useWorkRunner(onReload, describeAttendanceError);
}
