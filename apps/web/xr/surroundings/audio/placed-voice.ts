import { tolerate } from '#communications/media/tolerate.ts';
import type { Vec3 } from '#rules/office/world-document.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { glideVector } from './glide.ts';

const PANNER: PannerOptions = {
  panningModel: 'HRTF',
  distanceModel: 'inverse',
  refDistance: 1.2,
  maxDistance: 25,
  rolloffFactor: 0.9,
};
const GAIN_GLIDE_S = 0.05;
const POSITION_GLIDE_S = 0.03;

/** A hidden audio element of the page, in whose place the headset's audio graph plays. */
export class PlacedVoice {
  readonly #element: HTMLAudioElement;
  readonly #wasMuted: boolean;
  readonly #source: MediaStreamAudioSourceNode;
  readonly #gain: GainNode;
  readonly #panner: PannerNode;
  readonly #axes;
  #isSpatial = false;

  constructor(context: AudioContext, element: HTMLAudioElement, stream: MediaStream) {
    this.#element = element;
    this.#source = context.createMediaStreamSource(stream);
    this.#gain = context.createGain();
    this.#panner = new PannerNode(context, PANNER);
    this.#axes = [this.#panner.positionX, this.#panner.positionY, this.#panner.positionZ] as const;
    this.#source.connect(this.#gain).connect(context.destination);

    this.#wasMuted = element.muted;
    // Silent, but playing: only then does the browser fetch the sound of a received stream.
    element.muted = true;
    if (element.paused) this.play();
  }

  /** The speaker's, in the live office. */
  get actorId(): string {
    const { velkariVoice, velkariIdentity } = this.#element.dataset;
    const people = communicationsPanelStore.getState().meeting?.participants;
    const participant = people?.find(({ id }) => id === velkariIdentity);
    return participant?.actorId ?? (velkariVoice ?? velkariIdentity ?? '').replace(/^[mg]:/, '');
  }

  /** Without a position it is heard as in an ordinary call. */
  update(position: Vec3 | undefined): void {
    const { currentTime } = this.#gain.context;
    // The volume of a proximity voice falls with the distance.
    const isProximityVoice = this.#element.dataset.velkariVoice !== undefined;
    const volume = isProximityVoice ? this.#element.volume : 1;
    this.#gain.gain.setTargetAtTime(volume, currentTime, GAIN_GLIDE_S);
    this.#route(position !== undefined);
    if (position) glideVector(this.#axes, position, currentTime, POSITION_GLIDE_S);
  }

  play(): void {
    void tolerate('Playing a voice', this.#element.play());
  }

  release(): void {
    for (const node of [this.#source, this.#gain, this.#panner]) node.disconnect();
    this.#element.muted = this.#wasMuted;
  }

  #route(isSpatial: boolean): void {
    if (isSpatial === this.#isSpatial) return;
    this.#isSpatial = isSpatial;
    const { destination } = this.#gain.context;
    this.#gain.disconnect();
    this.#panner.disconnect();
    if (isSpatial) this.#gain.connect(this.#panner).connect(destination);
    else this.#gain.connect(destination);
  }
}
