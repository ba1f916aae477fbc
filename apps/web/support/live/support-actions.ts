import { type RunnerOptions, useAction } from '#core/async/use-action.ts';
import { hasCode } from '#core/service/api-error.ts';
import { supportErrorMessage } from '#support/support-texts.ts';

/** After these, the data is loaded again and the member may simply try once more. */
const RETRY_SAFE_CODES: readonly string[] = [
  'VERSION_CONFLICT',
  'CUSTOMER_WROTE',
  'ALREADY_ASSIGNED',
  'INVALID_TRANSITION',
];

interface SupportActionOptions extends Omit<RunnerOptions, 'describe' | 'onConflict'> {
  /** Somebody else was quicker: the error then stands beside fresh data. */
  onStale?: () => void;
}

export function useSupportAction({ onStale, ...options }: SupportActionOptions = {}) {
  return useAction({
    ...options,
    describe: supportErrorMessage,
    onConflict(refusal) {
      if (hasCode(refusal, ...RETRY_SAFE_CODES)) onStale?.();
    },
  });
}
