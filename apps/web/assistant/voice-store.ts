import { useLayoutEffect } from 'react';
import { create } from 'zustand';

export type VoicePhase =
  'idle' | 'connecting' | 'listening' | 'hearing' | 'thinking' | 'speaking' | 'ended' | 'error';

export type EndedBy = 'user' | 'remote' | 'time_limit';

export interface VoiceSessionState {
  phase: VoicePhase;
  /** Null for Ailune. */
  agentId: string | null;
  agentName: string | null;
  muted: boolean;
  /** The microphone picks up sound now. */
  hearing: boolean;
  /** The code of what made the call fail. */
  error: string | null;
  /** The code of a problem in a call that goes on. */
  notice: string | null;
  heard: string | null;
  reply: string | null;
  /** All that was heard, in order. */
  said: readonly string[];
  endedBy: EndedBy | null;
}

/** The one voice call with an AI. Apart from its engine, which most who watch it never need. */
export const voiceSessionStore = create<VoiceSessionState>(() => ({
  phase: 'idle',
  agentId: null,
  agentName: null,
  muted: false,
  hearing: false,
  error: null,
  notice: null,
  heard: null,
  reply: null,
  said: [],
  endedBy: null,
}));

/** How many controls of a page show the call now, and can end it. */
export const callControlCount = create(() => 0);

export function useCallControl(isShown: boolean): void {
  useLayoutEffect(() => {
    if (!isShown) return;
    callControlCount.setState((count) => count + 1);
    return () => callControlCount.setState((count) => count - 1);
  }, [isShown]);
}

const PHASES_AT_REST = ['idle', 'ended', 'error'];

export function isAssistantCallActive({ phase }: { phase: string }): boolean {
  return !PHASES_AT_REST.includes(phase);
}

/** The call follows the store, so a microphone that is still opening opens muted. */
export function setVoiceMuted(muted: boolean): void {
  if (isAssistantCallActive(voiceSessionStore.getState())) voiceSessionStore.setState({ muted });
}

/** Forgets how the last call ended. What was said stays, for whoever is about to take it. */
export function resetVoiceSession(): void {
  const state = voiceSessionStore.getState();
  if (isAssistantCallActive(state)) return;
  const { muted, hearing, said } = state;
  voiceSessionStore.setState({ ...voiceSessionStore.getInitialState(), muted, hearing, said });
}
