import { type AvatarAction, isMovingAction, isSittingAction } from './character-visual.ts';

export const REQUIRED_CLIPS = [
  'VLK_Idle',
  'VLK_Walk',
  'VLK_SitDown',
  'VLK_Seated',
  'VLK_StandUp',
] as const;

export type ClipName = (typeof REQUIRED_CLIPS)[number] | 'VLK_Wave';

const PLAYED_ONCE: ReadonlySet<ClipName> = new Set(['VLK_SitDown', 'VLK_StandUp', 'VLK_Wave']);
const RESTING: ReadonlySet<ClipName> = new Set(['VLK_Idle', 'VLK_Seated']);
const RUN_RATE = 1.65;

const TEMPO_SPREAD = 0.4;
/** Steps of this size round a circle keep well apart, however many are taken. */
const GOLDEN_STEP = 0.618034;
let temposGiven = 0;

/** Everybody breathes, glances and blinks at a pace of their own, so nobody is in step. */
export function nextRestingTempo(): number {
  const place = (0.5 + GOLDEN_STEP * temposGiven++) % 1;
  return 1 + TEMPO_SPREAD * (place - 0.5);
}

/** Decides which clip shows an action, and how far into it the avatar is. */
export class ClipPlayer {
  clip: ClipName | null = null;
  /** The moment to show, from 0 at the clip's first frame to 1 at its last. */
  phase = 0;
  /** From 0 standing to 1 seated. */
  sittingBlend = 0;

  readonly #clips: ReadonlyMap<string, { seconds: number }>;
  readonly #restingTempo: number;
  #elapsed = 0;
  #isSeated = false;
  #hasWaved = false;

  constructor(clips: ReadonlyMap<string, { seconds: number }>, restingTempo = 1) {
    this.#clips = clips;
    this.#restingTempo = restingTempo;
  }

  advance(dt: number, action: AvatarAction, instant: boolean): void {
    if (action !== 'wave') this.#hasWaved = false;
    const clip = this.#choose(action, instant);
    if (clip !== this.clip) this.#elapsed = 0;
    this.clip = clip;
    this.#isSeated = isSittingAction(action);
    const tempo = RESTING.has(clip) ? this.#restingTempo : 1;
    this.#elapsed += Math.max(0, dt) * tempo * (action === 'run' ? RUN_RATE : 1);

    const rounds = this.#rounds();
    const progress = Math.min(1, rounds);
    const eased = progress * progress * (3 - 2 * progress);
    if (clip === 'VLK_SitDown') this.sittingBlend = eased;
    else if (clip === 'VLK_StandUp') this.sittingBlend = 1 - eased;
    else this.sittingBlend = this.#isSeated ? 1 : 0;

    if (instant) this.phase = 0;
    else this.phase = PLAYED_ONCE.has(clip) ? progress : rounds % 1;
  }

  reset(): void {
    this.clip = null;
    this.phase = 0;
    this.sittingBlend = 0;
    this.#elapsed = 0;
    this.#isSeated = false;
    this.#hasWaved = false;
  }

  #choose(action: AvatarAction, instant: boolean): ClipName {
    if (isSittingAction(action)) {
      if (instant) return 'VLK_Seated';
      return !this.#isSeated || this.#isPlaying('VLK_SitDown') ? 'VLK_SitDown' : 'VLK_Seated';
    }
    if (isMovingAction(action)) return 'VLK_Walk';
    if (instant) return 'VLK_Idle';
    if (this.#isSeated || this.#isPlaying('VLK_StandUp')) return 'VLK_StandUp';
    if (action !== 'wave' || !this.#clips.has('VLK_Wave')) return 'VLK_Idle';
    if (this.clip === 'VLK_Wave' && !this.#isPlaying('VLK_Wave')) this.#hasWaved = true;
    return this.#hasWaved ? 'VLK_Idle' : 'VLK_Wave';
  }

  #isPlaying(clip: ClipName): boolean {
    return this.clip === clip && this.#rounds() < 1;
  }

  /** How many times the current clip has run through. One of a single frame is over at once. */
  #rounds(): number {
    const seconds = this.clip ? this.#clips.get(this.clip)?.seconds : 0;
    return seconds ? this.#elapsed / seconds : 1;
  }
}
