/*
 * Builds a settings row from a label, its options, the marked value and a function that stores a
 * choice. setting keeps the value type inside its closure, so rows of texts, numbers and switches
 * fit into one list of SettingRow.
 */
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { drawSegmented } from '#xr/panels/widgets/segmented.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';

export type Options<Value> = readonly (readonly [value: Value, label: string])[];

export interface SettingRow {
  /** It also names the regions of the row's choices. */
  label: XrTextKey;
  drawChoice(painter: PanelPainter, rect: Rect, onChosen: () => void): void;
}

export function setting<Value extends string | number | boolean>(
  label: XrTextKey,
  options: Options<Value>,
  shown: Value,
  write: (value: Value) => void,
): SettingRow {
  const choices = options.map(([value, text]) => ({ value, label: text }));
  return {
    label,
    drawChoice(painter, rect, onChosen) {
      drawSegmented(painter, label, rect, choices, shown, (value) => {
        // The value is stored before onChosen runs, so a redraw that it asks for reads the new
        // one.
        write(value);
        onChosen();
      });
    },
  };
}

/** The earlier one of two that are equally near. */
export function nearestValue(list: readonly number[], value: number): number {
  // For 52.5 both 45 and 60 are 7.5 away, and the strict comparison keeps 45. An empty list
  // throws, as reduce has no starting value.
  return list.reduce((best, candidate) =>
    Math.abs(candidate - value) < Math.abs(best - value) ? candidate : best,
  );
}
