/*
 * Draws shares as arcs of one ring, with their sum or a given total in the centre and a legend
 * below. Each arc is a full circle whose dash pattern shows only its part, shifted along by the
 * arcs before it. The legend lists slices of value 0 too, though they get no arc.
 */
import { useLanguage } from '#core/preferences/preferences.ts';
import { formatCount } from '#rules/texts/formats.ts';
import './charts.css';

interface DonutSlice {
  label: string;
  value: number;
  color: string;
}

interface DonutChartProps {
  slices: readonly DonutSlice[];
  /** Shown in the centre in place of the slices' sum. */
  total?: number | string;
  label: string;
  centerLabel?: string;
  size?: number;
}

const RING = { cx: 50, cy: 50, r: 42, fill: 'none', strokeWidth: 12 };
/**
 * Dash lengths are measured along the ring in view box units, so they hold at any `size`.
 */
const CIRCUMFERENCE = 2 * Math.PI * RING.r;

export function DonutChart({ slices, total, label, centerLabel, size = 150 }: DonutChartProps) {
  const language = useLanguage();
  return (
    <div className="app-donut">
      <svg width={size} height={size} viewBox="0 0 100 100" role="img" aria-label={label}>
        <circle {...RING} stroke="var(--app-surface-hover)" />
        {arcsOf(slices).map(({ slice, start, length }) => (
          <circle
            key={start}
            {...RING}
            stroke={slice.color}
            strokeDasharray={`${length} ${CIRCUMFERENCE - length}`}
            strokeDashoffset={-start}
            transform="rotate(-90 50 50)"
          >
            <title>{`${slice.label}: ${slice.value}`}</title>
          </circle>
        ))}
        <text className="app-donut-center" x={50} y={49}>
          {total ?? formatCount(sumOf(slices), language)}
        </text>
        {centerLabel && (
          <text className="app-donut-sub" x={50} y={63}>
            {centerLabel}
          </text>
        )}
      </svg>
      <ul className="app-legend">
        {slices.map((slice) => (
          <li key={slice.label} style={{ '--c': slice.color }}>
            {slice.label}
            <b>{formatCount(slice.value, language)}</b>
          </li>
        ))}
      </ul>
    </div>
  );
}

function sumOf(slices: readonly DonutSlice[]): number {
  return slices.reduce((sum, { value }) => sum + value, 0);
}

function arcsOf(slices: readonly DonutSlice[]) {
  // A slice of 0 would start where the next one does, and `start` is the arcs' React key. With
  // nothing left to draw, the division by zero below is never used.
  const drawn = slices.filter(({ value }) => value > 0);
  const lengthPerUnit = CIRCUMFERENCE / sumOf(drawn);
  // Values 1 and 3 share about 264 units at 66 each: the first arc starts at 0 with length 66, the
  // second at 66 with length 198.
  return drawn.map((slice, index) => ({
    slice,
    start: sumOf(drawn.slice(0, index)) * lengthPerUnit,
    length: slice.value * lengthPerUnit,
  }));
}
