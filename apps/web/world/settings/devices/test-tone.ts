/*
 * Plays a short tone on the preferred speaker and tells the view whether it is idle, playing or
 * failed. The oscillator feeds a media stream, the stream feeds an audio element, and the element
 * is what gets routed to a speaker.
 */
import { useState } from 'react';
import { preferredSpeakerId } from '#communications/media/device-preferences.ts';
import { routeToSpeaker } from '#communications/media/devices/audio-output.ts';
import { logger } from '#core/kit/logger.ts';

const PITCH_HZ = 440;
const GAIN = 0.08;
const LENGTH_S = 0.4;

/** Through an element, as voices are played: more browsers let those choose their speaker. */
async function playTestTone(speakerId?: string): Promise<void> {
  const context = new AudioContext();
  const element = new Audio();
  try {
    const oscillator = new OscillatorNode(context, { frequency: PITCH_HZ });
    const destination = context.createMediaStreamDestination();
    oscillator.connect(new GainNode(context, { gain: GAIN })).connect(destination);
    element.srcObject = destination.stream;
    // Routed before playing, so that the tone does not begin on another speaker.
    if (speakerId) await routeToSpeaker(element, speakerId);
    await context.resume();
    await element.play();
    oscillator.start();
    oscillator.stop(context.currentTime + LENGTH_S);
    // Without this wait the `finally` block would close the context at once and cut the tone off.
    await new Promise((ended) => oscillator.addEventListener('ended', ended));
  } finally {
    element.pause();
    element.srcObject = null;
    await context.close();
  }
}

export function useTestTone() {
  const [state, setState] = useState<'idle' | 'playing' | 'failed'>('idle');
  async function play() {
    setState('playing');
    try {
      await playTestTone(preferredSpeakerId());
      setState('idle');
    } catch (failure) {
      logger.debug('The test sound did not play', failure);
      setState('failed');
    }
  }
  return { play, isPlaying: state === 'playing', hasFailed: state === 'failed' };
}
