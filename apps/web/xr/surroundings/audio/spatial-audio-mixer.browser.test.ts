/*
 * Tests the mixer by the sound it produces: page elements play a tone, and analysers at the end of
 * the graph measure each ear. Live players, the meeting and the elements' data decide where a
 * voice is heard. The sound glides to its new value, so the tests poll, and their measuring
 * helpers update the mixer each time.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { resetLiveStore, useLiveStore } from '#core/live/live-store.ts';
import { aPlayer } from '#world/engine/testing/a-player.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { SpatialAudioMixer } from './spatial-audio-mixer.ts';

const HEAD = { x: 0, y: 1.6, z: 0 };
const NORTH = { x: 0, y: 0, z: 1 };
const UP = { x: 0, y: 1, z: 0 };

/** Listens at the graph's end, where the loudspeakers would be. */
function listenAtEars() {
  let ears: AnalyserNode[] = [];
  let tap: ChannelSplitterNode | undefined;
  vi.spyOn(BaseAudioContext.prototype, 'destination', 'get').mockImplementation(function (
    this: BaseAudioContext,
  ) {
    // Made once, by the first context that asks for its destination, since nodes can be connected
    // only within one context.
    if (!tap) {
      const splitter = this.createChannelSplitter(2);
      ears = [0, 1].map((ear) => {
        const analyser = this.createAnalyser();
        splitter.connect(analyser, ear);
        return analyser;
      });
      tap = splitter;
    }
    return tap as unknown as AudioDestinationNode;
  });
  const samples = new Float32Array(2048);
  return () =>
    ears.map((ear) => {
      ear.getFloatTimeDomainData(samples);
      // The root mean square of the samples: a full sine wave gives about 0.71, silence 0.
      return Math.sqrt(samples.reduce((sum, sample) => sum + sample * sample, 0) / samples.length);
    });
}

/** An element as the voices' rooms make them, playing a tone. */
function addVoice(dataset: Record<string, string>, stream = tone()): HTMLAudioElement {
  const element = document.createElement('audio');
  Object.assign(element.dataset, dataset);
  element.srcObject = stream;
  document.body.append(element);
  onTestFinished(() => element.remove());
  return element;
}

function tone(): MediaStream {
  const context = new AudioContext();
  const oscillator = context.createOscillator();
  const end = context.createMediaStreamDestination();
  oscillator.connect(end);
  oscillator.start();
  onTestFinished(() => void context.close());
  return end.stream;
}

function startMixer(): SpatialAudioMixer {
  const mixer = new SpatialAudioMixer();
  onTestFinished(() => mixer.dispose());
  return mixer;
}

afterEach(() => {
  vi.restoreAllMocks();
  resetLiveStore();
  communicationsPanelStore.setState({ meeting: null });
});

test('a voice comes from where its speaker stands, unless all are heard as in a conference', async () => {
  const hear = listenAtEars();
  const mixer = startMixer();
  const stand = (x: number, floorId = 'ground') => {
    const player = aPlayer({ actorId: 'ana', position: { x, y: 0, z: 0 }, floorId });
    useLiveStore.setState({ players: { session: player } });
  };
  /** How much louder the left ear is, once the sound has settled. */
  const leftOverRight = () => {
    mixer.update(HEAD, NORTH, UP, 'ground');
    const [left = 0, right = 0] = hear();
    // Near silence gives undefined, so that two silent ears do not pass for a balanced voice and
    // the poll goes on.
    return left > 0.001 && right > 0.001 ? left / right : undefined;
  };
  addVoice({ velkariAudio: 'track', velkariIdentity: 'seat 7' });
  await expect.poll(() => mixer.streams).toBe(1);

  stand(-2);
  // The speaker stands to the left, but without a meeting "seat 7" leads to no player. The voice
  // has no position and is equally loud in both ears.
  await expect.poll(leftOverRight).toBeCloseTo(1, 5);
  // Who joins later is known with the next look at the meeting.
  const meeting = { id: 'plan', title: 'Plan', participants: [{ id: 'seat 7', actorId: 'ana' }] };
  communicationsPanelStore.setState({ meeting });
  await expect.poll(leftOverRight).toBeGreaterThan(1.3);
  stand(2);
  await expect.poll(leftOverRight).toBeLessThan(0.7);
  // The wearer is on the ground floor, and a speaker on another floor is heard without a
  // direction.
  stand(2, 'attic');
  await expect.poll(leftOverRight).toBeCloseTo(1, 5);
  stand(2);
  await expect.poll(leftOverRight).toBeLessThan(0.7);
  mixer.mode = 'conference';
  await expect.poll(leftOverRight).toBeCloseTo(1, 5);
});

test('a proximity voice keeps its volume, and its element speaks again afterwards', async () => {
  const hear = listenAtEars();
  const mixer = startMixer();
  const element = addVoice({ velkariVoice: 'm:ana' });
  const loudness = () => {
    mixer.update(HEAD, NORTH, UP, 'ground');
    return hear()[0];
  };
  await expect.poll(loudness).toBeGreaterThan(0.5);
  expect(element).toMatchObject({ muted: true, paused: false });
  element.volume = 0.25;
  // A quarter of the volume brings about 0.71 down to 0.18. The element is muted by now, so its
  // volume works only through the gain in the graph.
  await expect.poll(loudness).toBeLessThan(0.2);
  mixer.dispose();
  expect(element.muted).toBe(false);
  // The element is still on the page after the first mixer let it go, and a new one can take it
  // again.
  expect(startMixer().streams).toBe(1);
});

test('a stream without sound is taken when its track comes, and let go with its element', async () => {
  const stream = new MediaStream();
  const element = addVoice({ velkariVoice: 'ana' }, stream);
  const mixer = startMixer();
  expect(mixer.streams).toBe(0);
  // The element stays the same and its stream gains a track, which the mixer has to notice without
  // a call from the test.
  for (const track of tone().getAudioTracks()) stream.addTrack(track);
  await expect.poll(() => mixer.streams).toBe(1);
  element.remove();
  await expect.poll(() => mixer.streams).toBe(0);
  expect(element.muted).toBe(false);
});
