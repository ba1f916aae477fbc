/*
 * Draws bars as SVG at the width the chart really has on the page. The first render uses a
 * stand-by width from `layOutBars`; once the observer reports, the view box matches the drawn
 * size, so labels are not scaled.
 */
import { useCallback, useState } from 'react';
import { useRootAttribute } from '#core/kit/styles/use-root-attribute.ts';
import { type BarDatum, layOutBars, SIDE_PX } from './bar-layout.ts';
import './charts.css';

interface BarChartProps {
  data: readonly BarDatum[];
  height?: number;
  label: string;
  formatValue?(value: number): string;
}

export function BarChart({ data, height = 160, label, formatValue = String }: BarChartProps) {
  const [measuredWidth, measure] = useDrawnWidth();
  const isRtl = useRootAttribute('dir') === 'rtl';
  // The layout runs from left to right, so right-to-left pages pass the data reversed and the
  // first datum stands rightmost. `toReversed` copies, which leaves the caller's array alone.
  const { width, gridYs, bars } = layOutBars(
    isRtl ? data.toReversed() : data,
    measuredWidth,
    height,
  );
  return (
    <svg
      ref={measure}
      className="app-chart"
      viewBox={`0 0 ${width} ${height}`}
      role="img"
      aria-label={label}
      style={{ height }}
    >
      {gridYs.map((y) => (
        <line key={y} className="app-chart-grid" x1={SIDE_PX} x2={width - SIDE_PX} y1={y} y2={y} />
      ))}
      {bars.map(({ datum, main, soft, isLabelled }) => (
        <g key={main.x}>
          {soft && <rect className="app-chart-bar-soft" {...soft} />}
          <rect className="app-chart-bar" {...main}>
            <title>{`${datum.label}: ${formatValue(datum.value)}`}</title>
          </rect>
          {isLabelled && (
            <text x={main.x + main.width / 2} y={height - 6} textAnchor="middle">
              {datum.label}
            </text>
          )}
        </g>
      ))}
    </svg>
  );
}

function useDrawnWidth() {
  const [width, setWidth] = useState(0);
  // The callback must stay the same between renders, or React would disconnect and rebuild the
  // observer each time. React calls the returned function when the chart goes.
  const measure = useCallback((chart: SVGSVGElement) => {
    const observer = new ResizeObserver(() => setWidth(chart.clientWidth));
    observer.observe(chart);
    return () => observer.disconnect();
  }, []);
  return [width, measure] as const;
}
