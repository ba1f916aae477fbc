import { placeTip, sideFrom } from './placement.ts';
import './tooltip.css';

const TOOLTIP_ID = 'vk-tooltip';
const DELAY_MS = 300;
const QUICK_DELAY_MS = 60;
/** Whoever has just read a tip is looking around: the next one comes quickly. */
const QUICK_WINDOW_MS = 400;

/** The page's one tooltip element, and the timer that brings it up. */
export class Tooltip {
  readonly #element: HTMLElement;
  readonly #window: Window;
  #target: HTMLElement | null = null;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #hiddenAt = 0;

  constructor(window: Window) {
    this.#window = window;
    this.#element = window.document.createElement('div');
    Object.assign(this.#element, {
      id: TOOLTIP_ID,
      className: 'vk-tooltip',
      role: 'tooltip',
      hidden: true,
    });
    window.document.body.append(this.#element);
  }

  schedule(target: HTMLElement, cause: 'pointer' | 'keyboard'): void {
    if (target === this.#target && !this.#element.hidden) return;
    clearTimeout(this.#timer);
    const isQuick = cause === 'keyboard' || Date.now() - this.#hiddenAt < QUICK_WINDOW_MS;
    this.#timer = setTimeout(() => this.#show(target), isQuick ? QUICK_DELAY_MS : DELAY_MS);
  }

  hide(): void {
    clearTimeout(this.#timer);
    if (!this.#target) return;
    if (this.#target.getAttribute('aria-describedby') === TOOLTIP_ID) {
      this.#target.removeAttribute('aria-describedby');
    }
    this.#hiddenAt = Date.now();
    this.#target = null;
    this.#element.hidden = true;
    delete this.#element.dataset.side;
  }

  dispose(): void {
    this.hide();
    this.#element.remove();
  }

  #show(target: HTMLElement): void {
    this.hide();
    const text = target.dataset.tip?.trim();
    if (!text || !target.isConnected) return;
    this.#target = target;
    this.#element.textContent = text;
    this.#element.dir = target.closest('[dir]')?.getAttribute('dir') || 'ltr';
    this.#element.hidden = false;
    this.#placeAt(target);
    // A tip that only repeats the name would be read out twice.
    if (!target.hasAttribute('aria-describedby') && target.ariaLabel !== text) {
      target.setAttribute('aria-describedby', TOOLTIP_ID);
    }
  }

  #placeAt(target: HTMLElement): void {
    const { style, dataset, dir } = this.#element;
    // Measured in the corner, where no edge of the window wraps its text.
    Object.assign(style, { left: '0', top: '0' });
    const { side, left, top } = placeTip(sideFrom(target.dataset.tipPlacement), {
      target: target.getBoundingClientRect(),
      tip: this.#element.getBoundingClientRect(),
      view: { width: this.#window.innerWidth, height: this.#window.innerHeight },
      isRtl: dir === 'rtl',
    });
    Object.assign(style, { left: `${left}px`, top: `${top}px` });
    dataset.side = side;
  }
}
