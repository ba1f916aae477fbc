/*
 * Checks the state changes that provider events cause, given the current phase and what was said
 * so far. The table expects an empty object where an event must leave the state alone, such as a
 * new response while a reply is still being spoken.
 */
import { expect, test } from 'vitest';
import type { VoicePhase } from '#assistant/voice-store.ts';
import type { VoiceProviderEvent } from '#contracts/assistant/voice.ts';
import { handleProviderEvent } from './provider-events.ts';

test.each<[VoicePhase, VoiceProviderEvent, object]>([
  ['speaking', { type: 'input_audio_buffer.speech_started' }, { phase: 'hearing' }],
  ['speaking', { type: 'response.created' }, {}],
  ['hearing', { type: 'output_audio_buffer.cleared' }, {}],
  ['thinking', { type: 'response.done', response: { status: 'completed' } }, {}],
  [
    'thinking',
    { type: 'response.done', response: { status: 'failed' } },
    { phase: 'listening', notice: 'VOICE_PROVIDER_ERROR' },
  ],
])('while %s, %j', (phase, event, changes) => {
  expect(handleProviderEvent({ phase, said: [] }, event)).toEqual(changes);
});

test('what is heard is cut, and no longer kept once it fills the check-in’s field', () => {
  const type = 'conversation.item.input_audio_transcription.completed';
  const hear = (said: string[]) =>
    handleProviderEvent({ phase: 'thinking', said }, { type, transcript: 'a'.repeat(700) });
  expect(hear([])).toEqual({ heard: 'a'.repeat(300), said: ['a'.repeat(600)] });
  // The 2000 characters already reach the limit, so the list keeps its one entry and the new piece
  // is dropped.
  expect(hear(['b'.repeat(2000)]).said).toHaveLength(1);
});
