import type { WidgetSettings } from '#contracts/support/widget.ts';
import { DEFAULT_WIDGET_ACCENT, isWidgetColour } from '#contracts/support/widget-colours.ts';
import { contrastLevel, contrastRatio, readableForeground } from '#rules/texts/colour.ts';

export type LauncherContrast = ReturnType<typeof launcherContrast>;

/** Ratio and level are those of the chosen colour, also when it is replaced. */
export function launcherContrast({ accent, appearance: { launcher } }: WidgetSettings) {
  const background =
    [launcher.background?.trim(), accent].find(isWidgetColour) ?? DEFAULT_WIDGET_ACCENT;
  const chosen = [launcher.foreground?.trim()].find(isWidgetColour);
  const readable = readableForeground(background);
  const ratio = contrastRatio(chosen ?? readable, background);
  const level = contrastLevel(ratio);
  const replaced = level === 'fail';
  const foreground = chosen && !replaced ? chosen : readable;
  return { background, foreground, ratio, level, automatic: !chosen, replaced };
}

/** Cut, not rounded: 4.49 must not read as if it reached 4.5. */
export function formatContrastRatio(ratio: number): string {
  return (Math.floor(ratio * 10) / 10).toFixed(1);
}
