/*
 * The same runner setup for enterprise screens, with failures worded by
 * signEnterpriseErrorMessage.
 */
import { type RunnerOptions, useAction } from '#core/async/use-action.ts';
import { signEnterpriseErrorMessage } from '#sign/texts/enterprise-texts.ts';

export function useSignEnterpriseAction(options?: Omit<RunnerOptions, 'describe'>) {
  return useAction({ ...options, describe: signEnterpriseErrorMessage });
}
