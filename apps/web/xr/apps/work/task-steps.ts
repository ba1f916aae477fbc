import type { TaskStatus } from '#contracts/work/work.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';

interface TaskStep {
  status: TaskStatus;
  label: XrTextKey;
}

const STEPS: Readonly<Partial<Record<string, TaskStep>>> = {
  open: { status: 'in_progress', label: 'start' },
  in_progress: { status: 'completed', label: 'complete' },
  // The service may want it unblocked first; its answer is shown then.
  blocked: { status: 'completed', label: 'complete' },
  completed: { status: 'open', label: 'reopen' },
};

/** The one step that the headset offers for a task; a cancelled one has none. */
export function nextTaskStep(status: string): TaskStep | undefined {
  return STEPS[status];
}
