/*
 * Turns raw messages of the voice provider into changes of the call's state. A message is parsed
 * first, then mapped to a partial state that holds only what changes, so an empty object means
 * nothing does. The mapping is free of side effects: phase and earlier speech come in as
 * arguments. A separate lookup gives the short step name for the debug log.
 */
import type { VoiceSessionState } from '#assistant/voice-store.ts';
import type { VoiceProviderEvent } from '#contracts/assistant/voice.ts';

const LONGEST = { heard: 300, reply: 400, piece: 600, said: 2000 };

/** Null for what is not a JSON object. */
export function readProviderEvent(data: unknown): VoiceProviderEvent | null {
  try {
    const event: unknown = JSON.parse(String(data));
    return typeof event === 'object' ? (event as VoiceProviderEvent | null) : null;
  } catch {
    return null;
  }
}

/** What the event changes. */
export function handleProviderEvent(
  { phase, said }: Pick<VoiceSessionState, 'phase' | 'said'>,
  event: VoiceProviderEvent,
): Partial<VoiceSessionState> {
  const text = typeof event.transcript === 'string' ? event.transcript.trim() : '';
  switch (event.type) {
    case 'input_audio_buffer.speech_started':
      return { phase: 'hearing' };
    case 'input_audio_buffer.speech_stopped':
      return { phase: 'thinking' };
    case 'conversation.item.input_audio_transcription.completed': {
      // The limit is checked before the piece is added, so the joined text can end above it: 1999
      // characters, a space and a piece of 600 make 2600.
      const isKept = text !== '' && said.join(' ').length < LONGEST.said;
      return {
        heard: text.slice(0, LONGEST.heard) || null,
        said: isKept ? [...said, text.slice(0, LONGEST.piece)] : said,
      };
    }
    case 'response.created':
      // A response can be created while the previous one is still heard; the phase then stays
      // until the audio stops.
      return phase === 'speaking' ? {} : { phase: 'thinking' };
    case 'output_audio_buffer.started':
      return { phase: 'speaking' };
    case 'response.output_audio_transcript.done':
      return { reply: text.slice(0, LONGEST.reply) || null };
    case 'output_audio_buffer.stopped':
    case 'output_audio_buffer.cleared':
      // While the user is speaking, the end of the reply's audio must not turn 'hearing' back into
      // 'listening'.
      return phase === 'speaking' || phase === 'thinking' ? { phase: 'listening' } : {};
    case 'response.done':
      return hasFailed(event) ? { phase: 'listening', notice: 'VOICE_PROVIDER_ERROR' } : {};
    case 'error':
      return { notice: 'VOICE_PROVIDER_ERROR' };
    default:
      return {};
  }
}

const LOGGED_STEPS: Partial<Record<VoiceProviderEvent['type'], string>> = {
  'input_audio_buffer.speech_started': 'speech_started',
  'input_audio_buffer.speech_stopped': 'speech_stopped',
  'conversation.item.input_audio_transcription.completed': 'transcript',
  'response.created': 'reply_started',
  'output_audio_buffer.started': 'reply_audio',
  error: 'provider_error',
};

export function loggedStepOf(event: VoiceProviderEvent): string | undefined {
  // A failed response has no step of its own in the table, so it is looked for first.
  return hasFailed(event) ? 'reply_failed' : LOGGED_STEPS[event.type];
}

function hasFailed({ type, response }: VoiceProviderEvent): boolean {
  return type === 'response.done' && response?.status === 'failed';
}
