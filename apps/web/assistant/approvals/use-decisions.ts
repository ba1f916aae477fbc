import { useState } from 'react';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { describeAssistantError } from '#assistant/failure-message.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { ApprovalStatus, Decision } from '#contracts/assistant/assistant.ts';
import { useAction } from '#core/async/use-action.ts';
import { hasCode, isRefusal } from '#core/service/api-error.ts';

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
  const { z } = useAssistantText();
  const api = useAssistantApi();
  const { run, clear, busy, error } = useAction({ describe: describeAssistantError });
  const [hasFailed, setHasFailed] = useState(false);

  async function send([id = '', ...others]: readonly string[], decision: Decision, reason = '') {
    if (others.length > 0) return (await api.decideAll([id, ...others], decision)).results;
    return [{ id, status: (await api.decide(id, decision, reason)).status }];
  }

  async function decide(ids: readonly string[], decision: Decision, reason?: string) {
    setHasFailed(false);
    const outcomes = await run(() =>
      send(ids, decision, reason).catch((failure: unknown) => {
        if (isRefusal(failure)) {
          const isUnknown = ids.length > 1 || hasCode(failure, 'ALREADY_DECIDED');
          onSettled(isUnknown ? [] : ids.map((id) => ({ id, status: 'failed' })));
        }
        throw failure;
      }),
    );
    if (!outcomes) return undefined;
    setHasFailed(outcomes.some(({ status }) => status === 'failed'));
    onSettled(outcomes);
    return outcomes;
  }

  return {
    decide,
    clear,
    busy,
    error: error ?? (hasFailed ? { message: z('failedAction') } : null),
  };
}
