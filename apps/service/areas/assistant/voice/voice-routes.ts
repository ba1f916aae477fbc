/*
 * Lets a member start a voice conversation with an agent, keep it alive and hang up, and ends
 * conversations whose caller has gone. The calls themselves are kept by the voice-calls module;
 * each request finds its call by session id and account together.
 */
import { ASSISTANT_CALLS } from '#contracts/assistant/assistant-calls.ts';
import { agentFor, takesCalls } from '#service/areas/assistant/agents.ts';
import {
  assistantSettingsOf,
  demandAssistantOn,
  usesAssistant,
} from '#service/areas/assistant/assistant-settings.ts';
import {
  answerVoiceCall,
  endVoiceCall,
  endVoiceCalls,
  keepVoiceCall,
} from '#service/areas/assistant/voice-calls.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { conflict } from '#service/frame/refusals.ts';
import { serving } from '#service/frame/serving.ts';

export function serveVoice(host: AreaHost): void {
  const serve = serving(host.company, ASSISTANT_CALLS);

  serve('POST ailune/voice/sessions', usesAssistant, (c, { input }) => {
    demandAssistantOn(c.var);
    const agent = agentFor(c.var, input.agentId);
    // Settled here because answerVoiceCall checks no rights itself.
    if (!assistantSettingsOf(c.var).voiceEnabled || !takesCalls(c.var, agent))
      throw conflict('AI_VOICE_DISABLED', 'Voice is turned off.');
    return answerVoiceCall(c.var, { callerId: c.var.account.id, agent }, input);
  });
  serve('POST ailune/voice/sessions/:id/heartbeat', usesAssistant, (c, { id }) => {
    keepVoiceCall(c.var, c.var.account.id, id);
    return { id };
  });
  serve('POST ailune/voice/sessions/:id/end', usesAssistant, (c, { id }) => {
    endVoiceCall(c.var, c.var.account.id, id);
    return { id };
  });

  // Matches the account alone, so the end of one session also hangs up a call begun in another
  // session of the same account.
  host.events.on('sessionEnded', ({ accountId }) =>
    endVoiceCalls(host, ({ callerId }) => callerId === accountId),
  );
  host.onDispose(() => endVoiceCalls(host, () => true));
}
