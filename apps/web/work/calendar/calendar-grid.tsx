/*
 * Draws a month or a week as a grid of day cells under a row of weekday names. The map supplies
 * the days as well as their entries, so a day without entries needs its key too, and the first
 * seven keys name the columns. Pressing a day's number or its button for more reports the day
 * through `onChoose`, and the choice returns as `chosen`.
 */
import { todayIso } from '#contracts/calendar-days.ts';
import { useText } from '#core/texts/dictionary.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import { CalendarMarker } from './calendar-marker.tsx';
import type { CalendarEntry } from './calendar-rules.ts';
import { type DropOnDay, useDayDrop } from './use-day-drop.ts';

/**
 * The most markers in a cell that is not the chosen one. A month day with 5 entries shows 3 and a
 * button for the other 5 - 3 = 2, while in a week all 5 are shown.
 */
const MARKERS_A_DAY = { month: 3, week: 15 };

interface GridProps {
  view: 'month' | 'week';
  /**
   * Days are `YYYY-MM-DD` strings, which the cells cut by position: the first seven characters
   * give the month, and those from index 8 the day, where `Number` turns `07` into 7.
   */
  chosen: string;
  onChoose(day: string): void;
  onDrop: DropOnDay;
}

export function CalendarGrid({
  entries,
  ...grid
}: GridProps & { entries: Map<string, CalendarEntry[]> }) {
  const { language } = useText();
  return (
    <div className="wk-days" data-view={grid.view}>
      {[...entries.keys()].slice(0, 7).map((day) => (
        <span key={day} className="wk-weekday" aria-hidden="true">
          {formatWorkDate(day, language, { weekday: 'short' })}
        </span>
      ))}
      {[...entries].map(([day, ofDay]) => (
        <DayCell key={day} day={day} entries={ofDay} {...grid} />
      ))}
    </div>
  );
}

function DayCell(props: GridProps & { day: string; entries: CalendarEntry[] }) {
  const { view, day, entries, chosen, onChoose } = props;
  const { w, language } = useProjectText();
  const drop = useDayDrop(day, props.onDrop);
  // The chosen day shows everything, so that each of its tasks can be dragged.
  const shown = day === chosen ? entries : entries.slice(0, MARKERS_A_DAY[view]);
  // Compares year and month only. With a day in May chosen, a cell for the last day of April is
  // outside. The week view has no such cells, even where it spans two months.
  const isOutside = view === 'month' && day.slice(0, 7) !== chosen.slice(0, 7);
  // The full date names both the button and the group of markers, because the bare number and
  // count are hidden from screen readers.
  const name = formatWorkDate(day, language, { dateStyle: 'full' });
  return (
    <div className="wk-day" data-outside={isOutside || undefined} {...drop}>
      <button
        type="button"
        className="wk-day-number"
        aria-description={entries.length > 0 ? w('planned', { n: entries.length }) : undefined}
        aria-current={day === todayIso() ? 'date' : undefined}
        aria-pressed={day === chosen}
        onClick={() => onChoose(day)}
      >
        <span aria-hidden="true">{Number(day.slice(8))}</span>
        {entries.length > 0 && <small aria-hidden="true">{entries.length}</small>}
        <bdi className="vk-visually-hidden">{name}</bdi>
      </button>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout */}
      <div className="wk-markers" role="group" aria-label={name}>
        {shown.map((entry) => (
          <CalendarMarker key={entry.key} entry={entry} />
        ))}
        {shown.length < entries.length && (
          <button type="button" className="wk-marker" onClick={() => onChoose(day)}>
            {w('more', { n: entries.length - shown.length })}
          </button>
        )}
      </div>
    </div>
  );
}
