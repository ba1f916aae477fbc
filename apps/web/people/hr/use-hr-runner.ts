/*
 * Binds the shared work runner to the HR error texts.
 */
import { useWorkRunner } from '#core/async/use-work-runner.ts';
import { describeHrError } from './hr-texts.ts';

export function useHrRunner(onReload?: () => void) {
  return useWorkRunner(onReload, describeHrError);
}
