/*
 * Describes failures with signErrorMessage; describe comes last, so options cannot replace it.
 */
import { type RunnerOptions, useAction } from '#core/async/use-action.ts';
import { signErrorMessage } from '#sign/texts/sign-texts.ts';

export function useSignAction(options?: Omit<RunnerOptions, 'describe'>) {
  return useAction({ ...options, describe: signErrorMessage });
}
