/*
 * Serves the assistant's chat over HTTP: its status, asking, threads, feedback, meeting follow-ups
 * and the daily briefing. Handlers pass the caller's context on to the functions that do the work,
 * and keep to themselves little more than checks of ownership and of the assistant being switched
 * on.
 */
import { ASSISTANT_CALLS, AskBody } from '#contracts/assistant/assistant-calls.ts';
import { approvalsFor } from '#service/areas/assistant/approvals.ts';
import {
  assistantSettingsOf,
  demandAssistantOn,
  usesAssistant,
} from '#service/areas/assistant/assistant-settings.ts';
import {
  messagesOf,
  messageView,
  ownThread,
  threadsFor,
  threadsOf,
} from '#service/areas/assistant/threads.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { notFound } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { answerStream } from './answer-stream.ts';
import { briefingFor, chooseBriefing } from './briefing.ts';
import { followUpMeeting } from './meeting-follow-up.ts';

export function serveChat({ company }: AreaHost): void {
  const serve = serving(company, ASSISTANT_CALLS);

  serve('GET ailune/status', usesAssistant, (c) => {
    const { ailuneEnabled, voiceEnabled } = assistantSettingsOf(c.var);
    return {
      available: ailuneEnabled,
      configured: true,
      enabled: ailuneEnabled,
      voice: ailuneEnabled && voiceEnabled,
      workforceReady: true,
      canApprove: may(c.var, 'ai.approve'),
      pendingApprovals: approvalsFor(c.var, { status: 'pending' }).length,
    };
  });

  // Registered on the router itself, as it returns a stream, so it has to parse its own body. A
  // malformed body fails before the assistant's switch is looked at.
  company.post('/ailune/ask', usesAssistant, async (c) => {
    const question = AskBody.parse(await c.req.json());
    demandAssistantOn(c.var);
    return answerStream({ ...c.var }, question);
  });

  serve('GET ailune/threads', usesAssistant, (c, { input }) => threadsFor(c.var, input));
  serve('GET ailune/threads/:id', usesAssistant, (c, { id }) => ({
    thread: ownThread(c.var, id),
    messages: messagesOf(c.var)
      .where({ threadId: id })
      .map((message) => messageView(c.var, message)),
  }));
  serve('PATCH ailune/threads/:id', usesAssistant, (c, { id, input }) =>
    threadsOf(c.var).save({ ...ownThread(c.var, id), title: input.title }),
  );
  // Archives the thread and keeps its messages. Somebody else's thread gets the same refusal as
  // one that is not found, and a repeated call gives the same id again.
  serve('DELETE ailune/threads/:id', usesAssistant, (c, { id }) => {
    // Also one that is gone already: the first answer may have been lost.
    if (threadsOf(c.var).get(id).ownerId !== c.var.account.id) throw notFound();
    threadsOf(c.var).update(id, { isArchived: true });
    return { id };
  });
  serve('POST ailune/messages/:id/feedback', usesAssistant, (c, { id, input }) => {
    // Called only for its refusal, so it must stay ahead of the update.
    ownThread(c.var, messagesOf(c.var).get(id).threadId);
    messagesOf(c.var).update(id, { feedback: input.value });
    return { id };
  });

  serve('POST ailune/meetings/:id/follow-up', usesAssistant, (c, { id }) => {
    // followUpMeeting does not ask this itself and would open a thread at once.
    demandAssistantOn(c.var);
    return { threadId: followUpMeeting(c.var, id) };
  });

  serve('GET ailune/briefing', usesAssistant, (c) => briefingFor(c.var));
  serve('PUT ailune/briefing', usesAssistant, (c, { input }) => {
    chooseBriefing(c.var, input);
    // Read back after saving, because the answer also holds the zone and the last run.
    return briefingFor(c.var);
  });
}
