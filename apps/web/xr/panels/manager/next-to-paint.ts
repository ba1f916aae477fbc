import type { StandingPanel } from './standing-panel.ts';

type Candidate = Pick<StandingPanel, 'state' | 'painted' | 'lastPaint' | 'hoverIds'> & {
  view: Pick<StandingPanel['view'], 'dirty'>;
};

/**
 * One canvas a frame is all that a headset can afford. First comes what was never seen, then what
 * somebody points at, then what has waited longest.
 */
export function nextToPaint<Panel extends Candidate>(
  panels: Iterable<Panel>,
  clock: number,
): Panel | undefined {
  let next: { panel: Panel; urgency: number } | undefined;
  for (const panel of panels) {
    if (panel.state !== 'open' || !panel.view.dirty) continue;
    const isPointedAt = [...panel.hoverIds.values()].some((id) => id !== undefined);
    const urgency =
      (panel.painted ? 0 : 1_000_000) + (isPointedAt ? 1000 : 0) + clock - panel.lastPaint;
    if (!next || urgency > next.urgency) next = { panel, urgency };
  }
  return next?.panel;
}
