import type { Language } from '#contracts/language.ts';

/** The label that the voice provider expects of the data channel. */
export const VOICE_EVENT_CHANNEL = 'oai-events';

export interface VoiceRequest {
  /** Absent for Ailune. */
  agentId?: string;
  locale: Language;
  purpose?: 'checkin';
}

export interface VoiceOffer extends VoiceRequest {
  sdp: string;
}

export interface VoiceAnswer {
  sessionId: string;
  sdpAnswer: string;
  agent: { name: string };
  maxSeconds: number;
}

/** What a heartbeat tells of the call. */
export type VoiceStats = {
  ice: string;
  conn: string;
  dc: string;
  sent: number;
  recv: number;
  audio: 'none' | 'playing' | 'blocked';
  mic: 'live' | 'muted' | 'ended' | 'off';
  /** The microphone's peak since the last heartbeat, 0 to 128. */
  level: number;
  device: 'chosen' | 'default';
  turns: number;
  replies: number;
};

/** A message on the event channel. Types other than these occur, and mean nothing to us. */
export interface VoiceProviderEvent {
  type:
    | 'input_audio_buffer.speech_started'
    | 'input_audio_buffer.speech_stopped'
    | 'conversation.item.input_audio_transcription.completed'
    | 'response.created'
    | 'output_audio_buffer.started'
    | 'response.output_audio_transcript.done'
    | 'output_audio_buffer.stopped'
    | 'output_audio_buffer.cleared'
    | 'response.done'
    | 'error';
  transcript?: string;
  response?: { status?: string };
}
