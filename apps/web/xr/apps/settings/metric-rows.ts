/*
 * Turns the measurements of a session into labelled, formatted rows for the diagnostics panel. The
 * quality tier, the phase and a missing round-trip time are read from the stores at the call; the
 * rest comes from the argument. The frame rate and the p95 frame time also get a colour, judged
 * against the refresh rate.
 */
import { useLiveStore } from '#core/live/live-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { type XrMetrics, xrStore } from '#world/state/xr-store.ts';
import { formatNumber } from '#xr/panels/formats.ts';
import { panelColours } from '#xr/panels/theme.ts';

export interface MetricRow {
  label: string;
  value: string;
  color?: string;
}

/** Frames a second that may be missing before it counts as a problem. */
const SLACK_FPS = 4;

/** In the words of those who read such figures, in every language. */
export function metricRows(metrics: XrMetrics): MetricRow[] {
  const { success, warning, danger } = panelColours;
  const { fps, p95Ms, refreshRate, referenceSpace, input, handTracking } = metrics;
  // A missing or zero refresh rate counts as 72, which keeps the limits below finite. At 72 the
  // frame rate is good from 68 up, and a p95 above 1000 / 72, about 13.9 ms, is marked as danger.
  const rate = refreshRate || 72;
  return [
    {
      label: 'FPS',
      value: figure(fps),
      color: fps >= rate - SLACK_FPS ? success : warning,
    },
    { label: 'Frame time (avg)', value: figure(metrics.frameMs, ' ms') },
    {
      label: 'Frame time (p95)',
      value: figure(p95Ms, ' ms'),
      color: p95Ms > 1000 / rate ? danger : success,
    },
    { label: 'Refresh rate', value: figure(refreshRate, ' Hz') },
    { label: 'Draw calls', value: figure(metrics.drawCalls) },
    { label: 'Meshes (active)', value: figure(metrics.meshes) },
    { label: 'Triangles', value: figure(metrics.triangles) },
    { label: 'Texture memory', value: figure(metrics.textureMB, ' MB') },
    { label: 'Script memory', value: figure(metrics.memoryMB, ' MB') },
    { label: 'Avatars', value: figure(metrics.avatars) },
    { label: 'Media streams', value: figure(metrics.mediaStreams) },
    { label: 'Network RTT', value: figure(metrics.rttMs ?? useLiveStore.getState().rtt, ' ms') },
    { label: 'Viewport scale', value: figure(metrics.viewportScale) },
    { label: 'Foveation', value: figure(metrics.foveation) },
    { label: 'Reference space', value: referenceSpace },
    { label: 'Input', value: handTracking ? `${input} · hands` : input },
    { label: 'Quality tier', value: worldUiStore.getState().performance.quality || '—' },
    { label: 'Session', value: xrStore.getState().phase },
  ];
}

/**
 * Gives a dash without a unit for null, while 0 is a real value and is shown. One decimal is kept:
 * 71.64 becomes 71.6. Colours are chosen from the unrounded figure.
 */
function figure(value: number | null, unit = ''): string {
  return value === null ? '—' : formatNumber(Math.round(value * 10) / 10) + unit;
}
