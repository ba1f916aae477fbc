/*
 * Turns the state of a desk or a call into text keys, and a call's phase into what the figure
 * does. The functions read no store, and the order of their checks decides which answer wins.
 */
import type { VoicePhase } from '#assistant/voice-store.ts';
import type { OfficeDeskState } from '#contracts/visitors/office-frames.ts';
import type { OfficeInsideView } from '#contracts/visitors/office-inside.ts';

const TITLES = {
  requested: 'deskRequested',
  active: 'deskActive',
  unavailable: 'deskUnavailable',
  declined: 'deskDeclined',
} as const;

/**
 * An 'ended' desk reads as ready again: with kind 'ai' it gives 'deskReadyAi', the same as
 * 'ready'.
 */
export function deskTitleKey({ kind, status }: OfficeDeskState) {
  if (status === 'busy') return kind === 'ai' ? 'aiBusy' : 'deskBusy';
  if (status !== 'ready' && status !== 'ended') return TITLES[status];
  return kind === 'ai' ? 'deskReadyAi' : 'deskReadyMember';
}

/**
 * Any phase without a key of its own falls through to 'aiListening', 'hearing' among them.
 */
export function callPhaseKey(phase: VoicePhase) {
  if (phase === 'connecting') return 'aiConnecting';
  if (phase === 'thinking') return 'aiThinking';
  return phase === 'speaking' ? 'aiSpeaking' : 'aiListening';
}

/** What the AI's figure does. */
export function figureState(phase: VoicePhase) {
  if (phase === 'hearing') return 'listening';
  return phase === 'listening' || phase === 'thinking' || phase === 'speaking' ? phase : 'idle';
}

type VoiceTerms = Pick<OfficeInsideView, 'muted' | 'voicePaused' | 'chat'>;

/** Why the visitor is not heard at this desk, if there is anything to say. */
export function voiceHintKey(desk: OfficeDeskState, view: VoiceTerms | null, hasVoice: boolean) {
  if (!desk.voice || desk.status === 'unavailable') return null;
  // Muting comes before the missing voice: a muted visitor with hasVoice false gets 'deskMuted',
  // not 'deskVoiceOff'.
  if (view?.muted) return 'deskMuted';
  if (view?.voicePaused) return 'deskVoicePaused';
  if (hasVoice) return null;
  // Writing is an alternative only if the view has a chat and the desk takes text.
  return view?.chat && desk.text ? 'deskVoiceOff' : 'deskVoiceOffNoChat';
}
