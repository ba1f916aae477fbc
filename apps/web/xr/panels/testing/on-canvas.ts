/*
 * Lets a test draw a panel and press its buttons without a headset. A context is built from fixed
 * defaults that the caller may override in part, the panel is painted once on a new canvas, and
 * the regions that painting gave back are the ones `press` searches. Picture and regions stay as
 * they were at that painting, so what a press changed shows only after another call.
 */
import { createPanelContext, type PanelContextSources } from '#xr/panels/create-panel-context.ts';
import { type PaintedPanel, paintPanel } from '#xr/panels/paint-panel.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import type { PanelActions } from '#xr/panels/panel-context.ts';

const NO_ACTIONS: PanelActions = {
  openPanel() {},
  closePanel() {},
  keyboard: async () => null,
  exitVr() {},
  recenter() {},
  safeSpot() {},
  walkTo: () => true,
  toggleMicrophone() {},
  decideKnock() {},
  haptic() {},
};

interface TestSources extends Partial<Omit<PanelContextSources, 'actions'>> {
  actions?: Partial<PanelActions>;
}

/** A panel's surroundings without a headset; the language is that of the preferences. */
export function testPanelContext({ actions, ...sources }: TestSources = {}) {
  // Actions are merged one by one, so a test that names one of them keeps the stubs for the
  // others.
  return createPanelContext({
    invalidate() {},
    org: () => 'sample',
    worldId: () => 'hq',
    me: () => ({ userId: 'me', name: 'Sarah Khalil' }),
    ...sources,
    actions: { ...NO_ACTIONS, ...actions },
  });
}

export interface PanelOnCanvas extends PaintedPanel {
  canvas: HTMLCanvasElement;
  /** Runs what a press on that region runs. */
  press(id: string): void;
}

/** Draws a panel as the headset would show it, with its layout checked. */
export function onCanvas(panel: XrPanel, context = testPanelContext()): PanelOnCanvas {
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(panel.width * panel.density);
  canvas.height = Math.round(panel.height * panel.density);
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('This browser draws on no canvas.');
  const painted = paintPanel(panel, pen, context, { audit: true });
  const press = (id: string) => {
    // Where an id occurs twice, the region that was added last is pressed.
    const region = painted.hits.findLast((hit) => hit.id === id);
    if (!region?.onPress || region.disabled) throw new Error(`Nobody can press "${id}".`);
    region.onPress();
  };
  return { ...painted, canvas, press };
}
