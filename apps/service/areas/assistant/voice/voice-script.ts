/*
 * Plays the far side of a voice call, knowing only whether each frame was loud. The owner greets
 * once, then steps once a frame and plays tone or silence by the result, while events go out
 * through the given callback. Two counters carry the state: the tone frames left and the length of
 * the current pause.
 */
import type { VoiceProviderEvent } from '#contracts/assistant/voice.ts';
import type { Language } from '#contracts/language.ts';
import { sayingIn } from '#service/records/assistant-help.ts';

// Counted in frames of 20 ms.
const TONE_FRAMES = 20;
/**
 * The pause must exceed this, so speech ends at the 41st quiet frame in a row, 820 ms after the
 * last loud one.
 */
const PAUSE_FRAMES = 40;

/** A partner who hears that somebody speaks, though not what, and answers with a tone. */
export class VoiceScript {
  readonly #send: (event: VoiceProviderEvent) => void;
  readonly #say: ReturnType<typeof sayingIn>;
  #toneLeft = 0;
  /** Null while nobody speaks. */
  #quietFor: number | null = null;

  constructor(language: Language, send: (event: VoiceProviderEvent) => void) {
    this.#send = send;
    this.#say = sayingIn(language);
  }

  greet(): void {
    this.#reply(
      this.#say(
        'Hello. On this local service I hear sound, but no words.',
        'مرحبًا. في هذه الخدمة المحلية أسمع الصوت، لا الكلمات.',
      ),
    );
  }

  /** Once a frame. True while the tone sounds. */
  step(isLoud: boolean): boolean {
    // Sound heard during the tone is ignored. Counting down from 20, the last step ends the reply
    // and still returns true, so exactly 20 frames of tone are played.
    if (this.#toneLeft > 0) {
      if (--this.#toneLeft === 0) this.#endReply();
      return true;
    }
    if (isLoud) {
      if (this.#quietFor === null) this.#send({ type: 'input_audio_buffer.speech_started' });
      this.#quietFor = 0;
    } else if (this.#quietFor !== null && ++this.#quietFor > PAUSE_FRAMES) {
      // Cleared so that the next loud frame after the reply is announced as new speech.
      this.#quietFor = null;
      this.#answerSpeech();
    }
    return false;
  }

  #answerSpeech(): void {
    this.#send({ type: 'input_audio_buffer.speech_stopped' });
    this.#send({ type: 'conversation.item.input_audio_transcription.completed', transcript: '' });
    this.#reply(
      this.#say(
        'I heard you, but I cannot understand speech here. Please write.',
        'سمعتك، لكنني لا أفهم الكلام هنا. اكتب لي من فضلك.',
      ),
    );
  }

  #reply(transcript: string): void {
    this.#send({ type: 'response.created' });
    this.#send({ type: 'output_audio_buffer.started' });
    this.#send({ type: 'response.output_audio_transcript.done', transcript });
    this.#toneLeft = TONE_FRAMES;
  }

  #endReply(): void {
    this.#send({ type: 'output_audio_buffer.stopped' });
    this.#send({ type: 'response.done', response: { status: 'completed' } });
  }
}
