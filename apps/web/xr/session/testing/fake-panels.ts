/*
 * Stands in for the panel manager and the window manager in routing tests, keeping nothing but two
 * collections of open ids and a head that looks along +z from 1.6 m up; `shown()` reads both.
 */
import type { HeadPose } from '#xr/panels/wearer.ts';
import type { PanelHost, WindowHost } from '#xr/session/routing/hosts.ts';

/** Panels and windows that only know whether they are open. */
export function fakePanels() {
  const open = new Set<string>();
  // Changed in place and never replaced, because `openIds` hands out this very array.
  const openWindows: string[] = [];
  const panels: PanelHost = {
    isOpen: (id) => open.has(id),
    open: (id) => open.add(id),
    positionOf: () => undefined,
    moveTo() {},
    close: (id) => open.delete(id),
  };
  const windows: WindowHost = {
    openIds: openWindows,
    get focused() {
      return openWindows[0];
    },
    isOpen: (id) => openWindows.includes(id),
    open: (id) => openWindows.push(id),
    close: (id) => openWindows.splice(openWindows.indexOf(id), 1),
    closeAll: () => openWindows.splice(0),
    regroup() {},
  };
  const head = (): HeadPose => ({
    position: { x: 0, y: 1.6, z: 0 },
    forward: { x: 0, y: 0, z: 1 },
  });
  return { panels, windows, head, shown: () => [...open, ...openWindows] };
}
