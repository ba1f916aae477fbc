/*
 * Draws a project's dated work as a chart over a window of days, with controls to zoom and to move
 * that window. Zoom and anchor day are the only state held here, and `windowAround` turns the two
 * into the days shown. Rows depend on tasks and milestones alone, so moving the window does not
 * build them again. Tasks with neither a start nor a due day are named in a note below the chart.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react';
import { useMemo, useState } from 'react';
import { addDays } from '#contracts/calendar-days.ts';
import type { ProjectGraph, WorkTask } from '#contracts/work/work.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import { TimelineChart } from './timeline-chart.tsx';
import { timelineRows, windowAround, ZOOMS, type Zoom } from './timeline-rules.ts';
import './timeline.css';

const UNDATED_NAMED = 8;

export interface TimelineProps extends Omit<ProjectGraph, 'day'> {
  today: string;
}

export function Timeline({ tasks, edges, milestones, today }: TimelineProps) {
  const { w } = useProjectText();
  const [zoom, setZoom] = useState<Zoom>('month');
  // `today` is only the starting value: if the prop changes later, the window stays until the
  // today button is pressed.
  const [anchor, setAnchor] = useState(today);
  const rows = useMemo(() => timelineRows(tasks, milestones), [tasks, milestones]);
  const shown = useMemo(() => windowAround(anchor, zoom), [anchor, zoom]);
  // Moves by half a window, so half of what was on screen stays in view. Rounding comes before the
  // sign, so one step back undoes one step forward: a zoom of 7 days would move by 4 either way.
  const step = (sign: number) =>
    setAnchor(addDays(anchor, sign * Math.round(ZOOMS[zoom].days / 2)));

  const steps = (
    <>
      <SecondaryButton size="sm" aria-label={w('previous')} onClick={() => step(-1)}>
        <ChevronLeft className="vk-mirror" />
      </SecondaryButton>
      <SecondaryButton size="sm" onClick={() => setAnchor(today)}>
        {w('today')}
      </SecondaryButton>
      <SecondaryButton size="sm" aria-label={w('next')} onClick={() => step(1)}>
        <ChevronRight className="vk-mirror" />
      </SecondaryButton>
    </>
  );
  return (
    <>
      <Toolbar end={steps}>
        <SegmentedControl
          label={w('zoom')}
          value={zoom}
          onChange={setZoom}
          items={[
            { value: 'week', label: w('week') },
            { value: 'month', label: w('month') },
            { value: 'quarter', label: w('quarter') },
          ]}
        />
      </Toolbar>
      {rows.length > 0 ? (
        <TimelineChart {...{ rows, edges, shown, today }} />
      ) : (
        <Card>
          <p className="app-lead">{w('timelineEmpty')}</p>
        </Card>
      )}
      <UndatedNote tasks={tasks.filter(({ starts_on, due_on }) => !starts_on && !due_on)} />
    </>
  );
}

function UndatedNote({ tasks }: { tasks: WorkTask[] }) {
  const { w } = useProjectText();
  if (tasks.length === 0) return null;
  // With 11 undated tasks, 8 are named and "+3" follows. Each name is isolated, so that one
  // written right to left does not reorder its neighbours.
  const names = tasks.slice(0, UNDATED_NAMED).map(({ name }) => isolateText(name));
  const others = tasks.length - names.length;
  return (
    <p className="app-note">
      {`${w('undatedTasks')}: ${names.join(' · ')} `}
      {others > 0 && <bdi dir="ltr">{`+${others}`}</bdi>}
    </p>
  );
}
