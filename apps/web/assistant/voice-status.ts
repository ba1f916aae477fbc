/*
 * Turns the state of a voice call into two lines of text. The first follows the phase; the second
 * is optional and shows a problem, the last reply or what was heard, in that order. Errors and
 * notices share one table of codes.
 */
import type { AssistantText, AssistantTextKey } from './assistant-texts.ts';
import type { VoiceSessionState } from './voice-store.ts';

const VOICE_CALL_ERRORS = [
  'MIC_DENIED',
  'MIC_MISSING',
  'MIC_BUSY',
  'MIC_LOST',
  'MIC_SILENT',
  'AGENT_BUSY',
  'AI_VOICE_DISABLED',
  'AI_NOT_CONFIGURED',
  'VOICE_CONNECT_FAILED',
  'AUDIO_BLOCKED',
  'VOICE_PROVIDER_ERROR',
] as const;

/**
 * "MIC_BUSY" gives voiceErr_MIC_BUSY; null or an unlisted code gives voiceErr_generic, so a new
 * code needs both a list entry and a text.
 */
function voiceErrorKey(code: string | null): AssistantTextKey {
  return `voiceErr_${VOICE_CALL_ERRORS.find((known) => known === code) ?? 'generic'}`;
}

/** The first line of a call's status. */
export function voicePhaseText(state: VoiceSessionState, z: AssistantText): string {
  switch (state.phase) {
    case 'connecting':
      return z('voiceConnecting');
    case 'listening':
      return z(state.hearing ? 'voiceMicPicksUp' : 'voiceListening');
    case 'hearing':
      return z('voiceHearsYou');
    case 'thinking':
      return z('voiceThinking');
    case 'speaking':
      return z('voiceSpeaking');
    case 'ended':
      return z(state.endedBy === 'time_limit' ? 'voiceLimit' : 'voiceEnded');
    default:
      return z(voiceErrorKey(state.error));
  }
}

/** The second line, if there is one. */
export function voiceStatusLine(
  { phase, notice, reply, heard }: VoiceSessionState,
  z: AssistantText,
  name: string,
): string | null {
  if (phase === 'idle' || phase === 'error') return null;
  if (notice) return z(voiceErrorKey(notice));
  // Once the member speaks again or the AI is thinking, the old reply makes way for what was
  // heard.
  const isReplyFresh = phase === 'speaking' || phase === 'listening';
  if (reply && isReplyFresh) return z('voiceReplied', { name, text: reply });
  return heard ? z('voiceHeard', { text: heard }) : null;
}
