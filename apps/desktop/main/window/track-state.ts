/*
 * Follows one window through its events, saving its shape after a pause and again on closing, and
 * centring it when a display change leaves too little in view.
 */
import type { OperatingSystem, RuntimeWindow } from '#desktop/runtime/runtime.ts';
import { findDisplayOf, visibleOn, type WindowBounds } from './bounds.ts';

const QUIET_MS = 400;

/** Remembers the window's place for the next start and keeps it on a display, until it closes. */
export function trackWindowState(
  window: RuntimeWindow,
  system: OperatingSystem,
  remember: (bounds: WindowBounds) => void,
): void {
  let isPageFullscreen = false;
  let timer: NodeJS.Timeout | undefined;

  function save(): void {
    const { normalBounds, isMaximized, isFullscreen } = window.state();
    remember({
      ...normalBounds,
      maximized: isMaximized,
      fullscreen: isFullscreen && !isPageFullscreen,
      displayId: findDisplayOf(normalBounds, system.displays())?.id,
    });
  }

  function keepOnDisplay(): void {
    if (!visibleOn(window.state().bounds, system.displays())) window.center();
  }

  system.events.on('displays-changed', keepOnDisplay);
  window.events.on('page-fullscreen', (isOn) => {
    isPageFullscreen = isOn;
  });
  // Each change restarts the wait, so a drag ends in one save and not in hundreds.
  window.events.on('reshaped', () => {
    clearTimeout(timer);
    timer = setTimeout(save, QUIET_MS);
  });
  // Saves at once, because 'closed' cancels a save that is still waiting.
  window.events.on('close', save);
  window.events.once('closed', () => {
    clearTimeout(timer);
    // The system outlives the window; without this, a later display change would still reach for
    // the closed one.
    system.events.off('displays-changed', keepOnDisplay);
  });
}
