import { useState } from 'react';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { describeAssistantError } from '#assistant/failure-message.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { ApprovalStatus, Decision } from '#contracts/assistant/assistant.ts';
import { useAction } from '#core/async/use-action.ts';
import { ERROR_CODE_MESSAGES } from '#core/errors/error-code-messages.ts';
import { codeOf, hasCode, isRefusal } from '#core/service/api-error.ts';

export interface Outcome {
  id: string;
  status: ApprovalStatus;
}

/**
 * The one way to approve or reject what Ailune prepared. `onSettled` also follows a refusal: without
 * outcomes where a colleague decided first. After a lost answer, the end of a session or too many
 * requests nothing is settled: it can be pressed again.
 */
export function useDecisions(onSettled: (outcomes: readonly Outcome[]) => void) {
  const { z, language } = useAssistantText();
  const api = useAssistantApi();
  const { run, clear, busy, error } = useAction({ describe: describeAssistantError });
  const [problem, setProblem] = useState<string | null>(null);

  async function send([id = '', ...others]: readonly string[], decision: Decision, reason = '') {
    if (others.length > 0) return (await api.decideAll([id, ...others], decision)).results;
    return [{ id, status: (await api.decide(id, decision, reason)).status }];
  }

  /** Of approved actions that could not be done, only the list tells why. */
  async function problemOf(outcomes: readonly Outcome[]): Promise<string | null> {
    const failed = outcomes.filter(({ status }) => status === 'failed').map(({ id }) => id);
    if (failed.length === 0) return null;
    const code = await api
      .approvals('all')
      .then(
        (all) => all.find((one) => one.errorCode && failed.includes(one.id))?.errorCode,
        codeOf,
      );
    const why = code && ERROR_CODE_MESSAGES.has(code) && ERROR_CODE_MESSAGES.text(language, code);
    return [z('failedAction'), why].filter(Boolean).join(': ');
  }

  async function decide(ids: readonly string[], decision: Decision, reason?: string) {
    setProblem(null);
    const outcomes = await run(async () => {
      const settled = await send(ids, decision, reason).catch((failure: unknown) => {
        if (isRefusal(failure)) {
          const isUnknown = ids.length > 1 || hasCode(failure, 'ALREADY_DECIDED');
          onSettled(isUnknown ? [] : ids.map((id) => ({ id, status: 'failed' })));
        }
        throw failure;
      });
      setProblem(await problemOf(settled));
      return settled;
    });
    if (!outcomes) return undefined;
    onSettled(outcomes);
    return outcomes;
  }

  return {
    decide,
    clear,
    busy,
    error: error ?? (problem ? { message: problem } : null),
  };
}
