/**
 * Works out a bar chart's geometry in pixels without touching the page: the width is shared into
 * equal slots with a bar centred in each, and heights are fractions of the greatest value.
 */
export interface BarDatum {
  label: string;
  value: number;
  /** A wider, paler bar behind the main one: a target, or the period before. */
  soft?: number;
}

export const SIDE_PX = 6;
const TOP_PX = 8;
const LABELS_PX = 22;
const WIDEST_BAR_PX = 28;
const BAR_SHARE_OF_SLOT = 0.55;
const ROOM_PER_LABEL_PX = 84;
const GRID_FRACTIONS = [0.25, 0.5, 0.75, 1];

/** Where the bars go, from left to right. `measuredWidth` is 0 until the chart has been drawn. */
export function layOutBars(data: readonly BarDatum[], measuredWidth: number, height: number) {
  const width = measuredWidth || Math.max(240, 34 * data.length);
  const plotHeight = height - TOP_PX - LABELS_PX;
  // Counts the soft bars too, so a target above its value still fits; the floor of 1 avoids
  // dividing by zero when all values are 0.
  const greatest = Math.max(1, ...data.flatMap(({ value, soft = 0 }) => [value, soft]));
  const slot = (width - 2 * SIDE_PX) / Math.max(1, data.length);
  const barWidth = Math.min(WIDEST_BAR_PX, BAR_SHARE_OF_SLOT * slot);
  const labelsThatFit = Math.max(1, Math.floor(width / ROOM_PER_LABEL_PX));
  // With 12 bars in 336 px, 4 labels fit, so every third bar is labelled: 0, 3, 6 and 9.
  const labelStep = Math.max(1, Math.ceil(data.length / labelsThatFit));
  const rise = (fraction: number) => ({
    y: TOP_PX + plotHeight * (1 - fraction),
    height: plotHeight * fraction,
  });

  return {
    width,
    gridYs: GRID_FRACTIONS.map((fraction) => rise(fraction).y),
    bars: data.map((datum, index) => {
      const x = SIDE_PX + index * slot + (slot - barWidth) / 2;
      return {
        datum,
        main: { x, width: barWidth, ...rise(datum.value / greatest) },
        soft:
          datum.soft === undefined
            ? null
            : { x: x - 2, width: barWidth + 4, ...rise(datum.soft / greatest) },
        isLabelled: index % labelStep === 0,
      };
    }),
  };
}
