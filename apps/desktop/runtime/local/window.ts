/*
 * Drives the browser's window by protocol commands and keeps a copy of its shape, bounds,
 * visibility and focus for `state()` to answer from. Commands wait in one queue; a change of
 * bounds or shape is followed by a look at the real window, and a timer queues the same look to
 * catch what the person did. The look updates the copy, raises the events that follow from a
 * difference, and passes the displays on to the recording system.
 */
import { EventEmitter } from 'node:events';
import { isDeepStrictEqual } from 'node:util';
import { readInfo } from '#desktop/bridge/info-argument.ts';
import type {
  Rectangle,
  RuntimeWindow,
  WindowEvents,
  WindowOptions,
  WindowState,
} from '#desktop/runtime/runtime.ts';
import type { Chromium } from './chromium.ts';
import { interceptCloseButton } from './close-button.ts';
import { fetchDisplays } from './displays.ts';
import { goesAhead } from './notices.ts';
import type { PageHandlers } from './page-handlers.ts';
import { PageLink } from './page-link.ts';
import type { RecordingSystem } from './recording-system.ts';

/** Neither a moved window nor an unplugged display raises an event. */
const POLL_MS = 300;

type Shape = 'normal' | 'minimized' | 'maximized' | 'fullscreen';

interface BrowserWindow {
  windowId: number;
  bounds: { left: number; top: number; width: number; height: number; windowState: Shape };
}

interface Surroundings {
  chromium: Chromium;
  handlers: PageHandlers;
  system: RecordingSystem;
}

/** Chromium's one window. It cannot be hidden: it is minimised, and counts as hidden. */
export class LocalWindow implements RuntimeWindow {
  readonly events = new EventEmitter<WindowEvents>();
  readonly contents: PageLink;
  readonly #chromium: Chromium;
  readonly #system: RecordingSystem;
  readonly #poll = setInterval(() => this.#inTurn(() => this.#lookAround()), POLL_MS);
  #turns = Promise.resolve();
  #shape: Shape = 'normal';
  #shapeBeforeHiding: Shape = 'normal';
  #bounds: Rectangle;
  #normalBounds: Rectangle;
  #isVisible = false;
  #isFocused = false;
  #isClosed = false;

  constructor({ chromium, handlers, system }: Surroundings, options: WindowOptions) {
    this.#chromium = chromium;
    this.#system = system;
    const { x, y, ...size } = options.bounds;
    this.#bounds = x === undefined || y === undefined ? this.#centred(size) : { x, y, ...size };
    this.#normalBounds = this.#bounds;
    this.#place(this.#bounds);

    this.contents = new PageLink(chromium, handlers, readInfo([options.pageArgument]));
    this.contents.sightings.on('fullscreen', (isOn) => this.events.emit('page-fullscreen', isOn));
    this.contents.sightings.on('focus', (isFocused) => {
      this.#isFocused = isFocused;
      this.events.emit('notice', isFocused ? 'focus' : 'blur');
    });
    // Nothing is raised here when the closing goes ahead: 'closed' comes once `chromium.ended`
    // resolves.
    interceptCloseButton(chromium, () => this.mayClose() && void chromium.close());
    // Waits until the creator has had the chance to add listeners. If one of them calls `show()`
    // on 'ready-to-show', the window counts as visible by the next line and is not minimised
    // first.
    queueMicrotask(() => {
      this.events.emit('ready-to-show');
      if (!this.#isVisible) this.#reshape('minimized');
    });
    void chromium.ended.then(() => {
      // Set before 'closed' is raised, so a listener that asks `mayClose()` gets yes without
      // another 'close' notice.
      this.#isClosed = true;
      clearInterval(this.#poll);
      this.events.emit('closed');
    });
  }

  state(): WindowState {
    // A hidden window is really minimised, so the shape that `show()` will bring back is told
    // instead: hidden while maximised, it reads `isMaximized` true and `isMinimized` false.
    const shape = this.#isVisible ? this.#shape : this.#shapeBeforeHiding;
    return {
      bounds: this.#bounds,
      normalBounds: this.#normalBounds,
      isVisible: this.#isVisible,
      isFocused: this.#isFocused,
      isMinimized: shape === 'minimized',
      isMaximized: shape === 'maximized',
      isFullscreen: shape === 'fullscreen',
    };
  }

  mayClose(): boolean {
    return this.#isClosed || goesAhead((notice) => this.events.emit('close', notice));
  }

  show(): void {
    if (this.#isVisible) return;
    this.#reshape(this.#shapeBeforeHiding);
    this.#setVisible(true);
  }

  hide(): void {
    if (!this.#isVisible) return;
    this.#shapeBeforeHiding = this.#shape === 'minimized' ? 'normal' : this.#shape;
    // This is only queued, and `#isVisible` turns false right after, before the browser answers. A
    // normal or maximised window therefore gives 'hidden' without a 'minimized' after it.
    this.#reshape('minimized');
    this.#setVisible(false);
  }

  focus(): void {
    // Queued so that it comes after a `show()` called just before. `#isFocused` changes only when
    // the page reports its focus.
    this.#inTurn(() => this.#chromium.page.send('Page.bringToFront'));
  }

  restore = () => this.#unfold('normal');
  maximize = () => this.#unfold('maximized');
  enterFullscreen = () => this.#unfold('fullscreen');
  center = () => this.#place(this.#centred(this.#normalBounds));

  setOverlayIcon(_file: string | null, description: string): void {
    // '3 unread' gives 3; a text that does not start with a number gives NaN and so 0.
    this.#system.setBadgeCount(Number.parseInt(description, 10) || 0);
  }

  #setVisible(isVisible: boolean): void {
    this.#isVisible = isVisible;
    this.events.emit('notice', isVisible ? 'shown' : 'hidden');
  }

  /**
   * A hidden window must not pop up, so the shape is only noted for the next `show()`.
   */
  #unfold(shape: Shape): void {
    if (this.#isVisible) this.#reshape(shape);
    else this.#shapeBeforeHiding = shape;
  }

  #centred({ width, height }: Pick<Rectangle, 'width' | 'height'>): Rectangle {
    const room = this.#system.displays().find(({ isPrimary }) => isPrimary)?.workArea;
    // A work area from x 64 with width 1856 and a window 1200 wide give 64 + 328 = 392. Without a
    // known primary display the window goes to 0, 0.
    const x = room ? room.x + Math.round((room.width - width) / 2) : 0;
    const y = room ? room.y + Math.round((room.height - height) / 2) : 0;
    return { x, y, width, height };
  }

  #place({ x, y, width, height }: Rectangle): void {
    this.#inTurn(() => this.#setBounds({ left: x, top: y, width, height }));
  }

  /** Chromium goes from one special shape to another only by way of the normal one. */
  #reshape(windowState: Shape): void {
    this.#inTurn(async () => {
      await this.#setBounds({ windowState: 'normal' });
      if (windowState !== 'normal') await this.#setBounds({ windowState });
    });
  }

  #fetchWindow(): Promise<BrowserWindow> {
    const { browser, targetId } = this.#chromium;
    return browser.send('Browser.getWindowForTarget', { targetId });
  }

  async #setBounds(bounds: Partial<BrowserWindow['bounds']>): Promise<void> {
    const { windowId } = await this.#fetchWindow();
    await this.#chromium.browser.send('Browser.setWindowBounds', { windowId, bounds });
    // Looks within the same turn, so the copy is up to date before the next change starts.
    await this.#lookAround();
  }

  async #lookAround(): Promise<void> {
    const { left: x, top: y, width, height, windowState } = (await this.#fetchWindow()).bounds;
    const before = { shape: this.#shape, bounds: this.#bounds };
    this.#shape = windowState;
    this.#bounds = { x, y, width, height };
    // Left alone in the other shapes, so a maximised window still knows its normal size.
    if (windowState === 'normal') this.#normalBounds = this.#bounds;
    // Compares by value: `#bounds` is a new object after each look, and comparing identities would
    // raise 'reshaped' at every poll.
    if (!isDeepStrictEqual(before, { shape: this.#shape, bounds: this.#bounds })) {
      this.events.emit('reshaped');
    }
    this.#noticeMinimizing(before.shape === 'minimized', windowState === 'minimized');

    const displays = await fetchDisplays(this.#chromium);
    if (isDeepStrictEqual(displays, this.#system.displays())) return;
    this.#system.connectedDisplays = displays;
    this.#system.events.emit('displays-changed');
  }

  #noticeMinimizing(was: boolean, is: boolean): void {
    if (was === is) return;
    if (this.#isVisible) this.events.emit('notice', is ? 'minimized' : 'restored');
    // The person has fetched the "hidden" window from the task bar.
    else if (was) this.#setVisible(true);
  }

  /** One after the other, so that a look never falls between two steps of a change. */
  #inTurn(work: () => Promise<unknown>): void {
    // Both outcomes end as undefined, so a failed turn does not hold up those after it.
    this.#turns = this.#turns.then(work).then(
      () => undefined,
      // The browser may be on its way out.
      () => undefined,
    );
  }
}
