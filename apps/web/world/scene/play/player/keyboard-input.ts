import { keyName } from '#core/browser/key-name.ts';
import type { PlanPoint } from '#world/model/geometry/plane.ts';

type KeyHandler = (key: string, event: KeyboardEvent) => void;

/** With Ctrl or Cmd, these are the office's shortcuts instead of the browser's. */
const SHORTCUT_KEYS = ['k', 'z', 'd', 's'];
/** The browser would scroll or search the page. */
const CLAIMED_KEYS = ['f3', 'arrowup', 'arrowdown', 'arrowleft', 'arrowright', ' '];
const FIELD_TAGS = ['INPUT', 'TEXTAREA', 'SELECT'];

/** The keyboard as the office sees it: held keys for walking, presses for actions. */
export class KeyboardInput {
  readonly #canvas: HTMLCanvasElement;
  readonly #onKey: KeyHandler;
  readonly #onActivity: () => void;
  readonly #keys = new Set<string>();
  readonly #axis: PlanPoint = { x: 0, z: 0 };
  readonly #lifetime = new AbortController();
  #active = true;

  constructor(canvas: HTMLCanvasElement, onKey: KeyHandler, onActivity: () => void) {
    this.#canvas = canvas;
    this.#onKey = onKey;
    this.#onActivity = onActivity;
    const { signal } = this.#lifetime;
    window.addEventListener('keydown', (event) => this.#press(event), { signal });
    window.addEventListener('keyup', (event) => this.#keys.delete(keyName(event)), { signal });
    // The release of a key goes to whichever window has the focus by then.
    window.addEventListener('blur', () => this.#keys.clear(), { signal });
    canvas.addEventListener('pointerdown', () => this.#touch(), { signal });
  }

  get running(): boolean {
    return this.#keys.has('shift');
  }

  /** The same object at every call. */
  axis(): Readonly<PlanPoint> {
    this.#axis.x = this.#held('d', 'arrowright') - this.#held('a', 'arrowleft');
    this.#axis.z = this.#held('w', 'arrowup') - this.#held('s', 'arrowdown');
    return this.#axis;
  }

  /** While inactive, presses are still reported but no key counts as held. */
  setActive(on: boolean): void {
    if (on === this.#active) return;
    this.#active = on;
    this.#keys.clear();
  }

  focus(): void {
    this.#canvas.focus();
  }

  dispose(): void {
    this.#lifetime.abort();
    this.#keys.clear();
  }

  #press(event: KeyboardEvent): void {
    const key = keyName(event);
    const isChord = event.ctrlKey || event.metaKey;
    const leavesFields = key === 'escape' || (isChord && key === 'k');
    if (isField(event.target) && !leavesFields) return;
    // A menu has used the arrow, or the space bar is about to press a button.
    if (event.defaultPrevented || (key === ' ' && event.target instanceof HTMLButtonElement))
      return;
    if (isChord && SHORTCUT_KEYS.includes(key)) {
      event.preventDefault();
      this.#onKey(key, event);
      return;
    }
    if (CLAIMED_KEYS.includes(key)) event.preventDefault();
    if (!event.repeat) this.#onKey(key, event);
    if (this.#active && !isChord) this.#keys.add(key);
    this.#onActivity();
  }

  #touch(): void {
    this.focus();
    this.#onActivity();
  }

  #held(letter: string, arrow: string): number {
    return this.#keys.has(letter) || this.#keys.has(arrow) ? 1 : 0;
  }
}

function isField(target: EventTarget | null): boolean {
  if (!(target instanceof HTMLElement)) return false;
  return FIELD_TAGS.includes(target.tagName) || target.isContentEditable;
}
