import { isInField } from '#core/browser/in-field.ts';
import { keyName } from '#core/browser/key-name.ts';
import type { PlanPoint } from '#rules/office/geometry/plane.ts';

type KeyHandler = (key: string, event: KeyboardEvent) => void;

/** With Ctrl or Cmd, these are the office's shortcuts instead of the browser's. */
const SHORTCUT_KEYS = ['k', 'z', 'd', 's'];
const SCROLL_KEYS = ['arrowup', 'arrowdown', 'arrowleft', 'arrowright', ' '];
/** The browser would scroll or search the page. */
const CLAIMED_KEYS = ['f3', ...SCROLL_KEYS];

/** The keyboard as the office sees it: held keys for walking, presses for actions. */
export class KeyboardInput {
  readonly #canvas: HTMLCanvasElement;
  readonly #onKey: KeyHandler;
  readonly #onActivity: () => void;
  readonly #keys = new Set<string>();
  readonly #axis: PlanPoint = { x: 0, z: 0 };
  readonly #lifetime = new AbortController();
  #pressed: EventTarget | null = null;
  #active = true;

  constructor(canvas: HTMLCanvasElement, onKey: KeyHandler, onActivity: () => void) {
    this.#canvas = canvas;
    this.#onKey = onKey;
    this.#onActivity = onActivity;
    const { signal } = this.#lifetime;
    window.addEventListener('keydown', (event) => this.#press(event), { signal });
    window.addEventListener('keyup', (event) => this.#release(keyName(event)), { signal });
    // The release of a key goes to whichever window has the focus by then.
    window.addEventListener('blur', () => this.#keys.clear(), { signal });
    canvas.addEventListener('pointerdown', () => this.#touch(), { signal });
    const notePress = ({ target }: PointerEvent) => {
      this.#pressed = target;
    };
    window.addEventListener('pointerdown', notePress, { capture: true, signal });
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
    const isAlwaysHeard = key === 'escape' || (isChord && key === 'k');
    if (event.defaultPrevented || (!isAlwaysHeard && this.#isMeantElsewhere(key, event.target)))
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

  /** A dialog has all keys to itself; beside the office, what holds the focus has those it uses. */
  #isMeantElsewhere(key: string, target: EventTarget | null): boolean {
    if (isInField(target) || document.querySelector('[aria-modal="true"]')) return true;
    if (key === ' ' && target instanceof HTMLButtonElement) return true;
    // A press between two messages leaves the focus nowhere, and the browser still scrolls them.
    const place = target === document.body ? this.#pressed : target;
    return SCROLL_KEYS.includes(key) && place instanceof Element && isInScroller(place);
  }

  #release(key: string): void {
    // macOS says nothing of keys that are released while Cmd is held.
    if (key === 'meta') this.#keys.clear();
    else this.#keys.delete(key);
  }

  #touch(): void {
    this.focus();
    this.#onActivity();
  }

  #held(letter: string, arrow: string): number {
    return this.#keys.has(letter) || this.#keys.has(arrow) ? 1 : 0;
  }
}

function isInScroller(element: Element): boolean {
  const { scrollHeight, clientHeight, scrollWidth, clientWidth, parentElement } = element;
  const overflows = scrollHeight > clientHeight || scrollWidth > clientWidth;
  if (overflows && /auto|scroll/.test(getComputedStyle(element).overflow)) return true;
  return parentElement !== null && isInScroller(parentElement);
}
