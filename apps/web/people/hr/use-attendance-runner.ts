import { useWorkRunner } from '#core/async/use-work-runner.ts';
import { describeAttendanceError } from './attendance-texts.ts';

/** Also for schedules and holidays, whose words stand in the same table. */
export function useAttendanceRunner(onReload?: () => void) {
  return useWorkRunner(onReload, describeAttendanceError);
}
