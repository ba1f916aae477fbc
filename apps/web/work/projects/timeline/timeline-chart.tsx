/*
 * Draws tasks and milestones as rows over a scrolling grid of days, with lines between dependent
 * tasks. Positions come from the timeline rules in pixels, and the same day width and row height
 * go to the styles as custom properties, so both must agree. Lines find their height by a row's
 * index, hence `rows` must be drawn complete and in the order given. On mounting and at each new
 * window, the frame scrolls to where bars are.
 */
import { memo, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { weekdayOf } from '#contracts/calendar-days.ts';
import type { DependencyEdge, TaskStatus } from '#contracts/work/work.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { TASK_STATUS_LABELS } from '#work/model/status-looks.ts';
import { useOpenTask } from '#work/model/task-address.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import {
  type DayWindow,
  dependencyLines,
  placeOf,
  ROW_HEIGHT,
  scrollStartFor,
  scrollTopFor,
  type TimelineRow,
} from './timeline-rules.ts';

const FRIDAY = 5;
/**
 * Narrower bars leave the name to the row's label. In the month zoom a bar of one day is 34 - 6 =
 * 28 px wide and stays bare, one of two days is 68 - 6 = 62 px and is named.
 */
const NAMED_ABOVE_PX = 60;
/**
 * Partial on purpose: label and bar each fall back to a tone of their own for the other states.
 */
const END_TONES: Partial<Record<TaskStatus, Tone>> = { completed: 'success', blocked: 'danger' };

interface TimelineChartProps {
  rows: readonly TimelineRow[];
  edges: readonly DependencyEdge[];
  shown: DayWindow;
  today: string;
}

export function TimelineChart({ rows, edges, shown, today }: TimelineChartProps) {
  const { w } = useProjectText();
  // `RowLabel` and `Bar` are memoized, so this function must stay the same between renders, or
  // every row would be drawn anew.
  const onOpen = useSteadyCallback(useOpenTask());
  const frame = useFrameAtBars(rows, shown);
  const measures = {
    '--days': shown.days.length,
    '--day-width': `${shown.dayWidth}px`,
    '--row-height': `${ROW_HEIGHT}px`,
  };
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
    <figure ref={frame} className="wk-timeline" aria-label={w('timeline')} tabIndex={0}>
      <div style={measures}>
        <DayHeads shown={shown} today={today} />
        <div className="wk-timeline-rows">
          <div className="wk-timeline-days" aria-hidden="true">
            {shown.days.map((day) => (
              <span
                key={day}
                data-weekend={weekdayOf(day) >= FRIDAY || undefined}
                data-today={day === today || undefined}
              />
            ))}
            <svg className="vk-mirror" role="presentation">
              {dependencyLines(edges, rows, shown).map(({ id, path }) => (
                <path key={id} d={path} />
              ))}
            </svg>
          </div>
          {rows.map((row) => (
            <div key={row.id} className="wk-timeline-row">
              <RowLabel row={row} onOpen={onOpen} />
              <Bar row={row} shown={shown} onOpen={onOpen} />
            </div>
          ))}
        </div>
      </div>
    </figure>
  );
}

/** The rows of a long project begin months before the window, which would open on none of its bars. */
function useFrameAtBars(rows: readonly TimelineRow[], shown: DayWindow) {
  const frame = useRef<HTMLElement>(null);
  // An effect event reads the latest rows without making them a dependency: when only the rows
  // change, the reader's place is left alone.
  const scrollToBars = useEffectEvent((days: DayWindow) => {
    if (!frame.current) return;
    const { scrollTop, clientHeight, clientWidth } = frame.current;
    frame.current.scrollTop = scrollTopFor(rows, days, { top: scrollTop, height: clientHeight });
    // The first match is the label in the head, which is there even without rows. Its width is
    // taken off, as the days have only the rest of the frame.
    const names = frame.current.querySelector('.wk-timeline-label')?.clientWidth ?? 0;
    const start = scrollStartFor(days, clientWidth - names);
    // In a right-to-left page `scrollLeft` runs from 0 into the negative. A start of 0 leaves the
    // sideways position as it is.
    if (start > 0) frame.current.scrollLeft = document.dir === 'rtl' ? -start : start;
  });
  // Runs before painting, so the jump is not seen. The window is compared by identity: a caller
  // that built a new one on each render would scroll the frame each time.
  useLayoutEffect(() => scrollToBars(shown), [shown]);
  return frame;
}

function DayHeads({ shown: { days, zoom }, today }: Pick<TimelineChartProps, 'shown' | 'today'>) {
  const { language } = useProjectText();
  // One day for each month in the window: 3 March to 13 April gives 3 March and 1 April, hence a
  // caption of two months.
  const firstDays = days.filter((day, index) => index === 0 || day.endsWith('-01'));
  const caption = firstDays
    .map((day) => formatWorkDate(day, language, { month: 'long', year: 'numeric' }))
    .join(' · ');
  return (
    <div className="wk-timeline-head">
      <div className="wk-timeline-label" title={caption}>
        <span>{caption}</span>
      </div>
      {days.map((day) => (
        <span
          key={day}
          title={formatWorkDate(day, language)}
          data-today={day === today || undefined}
        >
          {(zoom !== 'quarter' || /-(01|15)$/.test(day)) && day.slice(8)}
        </span>
      ))}
    </div>
  );
}

interface RowProps {
  row: TimelineRow;
  onOpen(taskId: string): void;
}

/**
 * A row without a status is a milestone, and its name is plain text because only tasks can be
 * opened.
 */
const RowLabel = memo(function RowLabel({ row: { id, name, status }, onOpen }: RowProps) {
  const { w } = useProjectText();
  return (
    <div className="wk-timeline-label">
      {status ? (
        <>
          <Chip tone={END_TONES[status] ?? 'outline'}>{w(TASK_STATUS_LABELS[status])}</Chip>
          <button type="button" title={name} onClick={() => onOpen(id)}>
            <bdi>{name}</bdi>
          </button>
        </>
      ) : (
        <>
          <Chip tone="purple">{w('milestone')}</Chip>
          <b title={name}>
            <bdi>{name}</bdi>
          </b>
        </>
      )}
    </div>
  );
});

const Bar = memo(function Bar({ row, shown, onOpen }: RowProps & { shown: DayWindow }) {
  const { language } = useProjectText();
  const { isVisible, offset, width } = placeOf(row, shown);
  // Only the bar is left out; the row keeps its label and height, so the lines still meet the
  // right rows.
  if (!isVisible) return null;
  // The set folds equal days into one, so a milestone or a task with a single date shows it once.
  const days = [...new Set([row.start, row.end])].map((day) => formatWorkDate(day, language));
  const title = `${row.name}: ${days.join(language === 'ar' ? ' ← ' : ' → ')}`;
  const look = {
    title,
    'aria-label': title,
    className: 'wk-timeline-bar',
    'data-shape': row.shape,
    'data-tone': toneOf(row),
    style: { '--offset': `${offset}px`, '--width': `${width}px` },
  };
  if (row.shape === 'milestone') return <span role="img" {...look} />;
  return (
    <button type="button" {...look} onClick={() => onOpen(row.id)}>
      {width > NAMED_ABOVE_PX && <span dir="auto">{row.name}</span>}
    </button>
  );
});

/**
 * The order matters: a point is a warning whatever its status, as it lacks one of its dates.
 * Milestones have no status and share purple with open tasks.
 */
function toneOf({ shape, status }: TimelineRow): Tone {
  if (shape === 'point') return 'warning';
  if (!status || status === 'open') return 'purple';
  return END_TONES[status] ?? 'primary';
}
