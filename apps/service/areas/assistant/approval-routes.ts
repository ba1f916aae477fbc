/*
 * Serves the list of actions that the assistant has proposed, and the decisions on them, singly or
 * many at once. The rules on who may see or decide what are in approvals.ts; here only the entry
 * to each route is set.
 */
import type { ApprovalStatus } from '#contracts/assistant/assistant.ts';
import { ASSISTANT_CALLS } from '#contracts/assistant/assistant-calls.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { forEveryMember, requiresModule } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { approvalsFor, decide } from './approvals.ts';
import { usesAssistant } from './assistant-settings.ts';

export function serveApprovals({ company }: AreaHost): void {
  const serve = serving(company, ASSISTANT_CALLS);

  serve('GET ailune/approvals', usesAssistant, (c, { input }) => approvalsFor(c.var, input));

  // Also without the right to use her, or one's own actions would wait for it to come back.
  const decides: Parameters<typeof serve>[1] = [forEveryMember, requiresModule('module.ai')];
  serve('POST ailune/approvals/:id/decision', decides, async (c, { id, input }) => ({
    status: await decide(c.var, id, input.decision, input.reason),
  }));

  // Decides one after the other, in the order given. If the second of three is refused, it is
  // reported as 'failed' and the third is still decided.
  serve('POST ailune/approvals/decide-all', decides, async (c, { input }) => {
    const results = [];
    for (const id of input.ids) {
      results.push({ id, status: await decide(c.var, id, input.decision).catch(failedIfRefused) });
    }
    return { results };
  });
}

/**
 * Only refusals become a result. Any other error is thrown on and ends the whole request, as it
 * says nothing about the single action.
 */
function failedIfRefused(failure: unknown): ApprovalStatus {
  if (failure instanceof Refusal) return 'failed';
  throw failure;
}
