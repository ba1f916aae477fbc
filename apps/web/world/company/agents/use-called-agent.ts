/*
 * Finds the agent of the voice call in the roster and mirrors the phase of the call on that
 * agent's figure in the engine. Without an agentId in the call, the first agent of kind
 * 'assistant' stands in.
 */
import { useEffect } from 'react';
import { type VoicePhase, voiceSessionStore } from '#assistant/voice-store.ts';
import type { OfficeAgent } from '#contracts/assistant/ai-employees.ts';
import type { AiState } from '#world/engine/people/agent-records.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { aiRosterStore } from './roster.ts';

const FIGURE_STATES: Partial<Record<VoicePhase, AiState>> = {
  listening: 'listening',
  hearing: 'listening',
  thinking: 'thinking',
  speaking: 'speaking',
};

/** With whom the voice call is, or would be. Their figure in the office shows how it goes. */
export function useCalledAgent(): OfficeAgent | undefined {
  const engine = useWorldClient();
  const agentId = voiceSessionStore((call) => call.agentId);
  const phase = voiceSessionStore((call) => call.phase);
  const agent = aiRosterStore(({ agents }) =>
    agentId ? agents[agentId] : Object.values(agents).find(({ kind }) => kind === 'assistant'),
  );
  // The effect depends on the id, not on the agent: each poll brings new objects, which would
  // needlessly set the figure to idle and back.
  const targetId = agent?.id;
  useEffect(() => {
    if (!targetId) return;
    engine.setAiState(targetId, FIGURE_STATES[phase] ?? 'idle');
    return () => engine.setAiState(targetId, 'idle');
  }, [engine, targetId, phase]);
  return agent;
}
