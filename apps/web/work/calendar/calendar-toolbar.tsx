import { ChevronLeft, ChevronRight, Plus } from 'lucide-react';
import { useState } from 'react';
import { useBookingPermissions } from '#business/bookings/bookings-api.ts';
import { todayIso } from '#contracts/calendar-days.ts';
import { RecordChoice } from '#core/kit/forms/record-choice.tsx';
import { IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { SegmentedControl, ToggleButton, ToggleGroup } from '#core/kit/page/tabs.tsx';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { PROJECTS } from '#work/model/project-choice.ts';
import { useWorkPermissions, useWorkViewSetting } from '#work/model/work-hooks.ts';
import { formatShortDay } from '#work/texts/due-texts.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import {
  CALENDAR_LAYERS,
  CALENDAR_VIEWS,
  type CalendarLayer,
  rangeOf,
  turnPage,
} from './calendar-rules.ts';

/** `day` is the chosen one; the range that is shown follows from it. */
export function useCalendarChoices() {
  const [stored, setView] = useWorkViewSetting('calendar-view', 'month');
  // Until somebody turns to another one, the calendar left open goes on to each new day.
  const [day = todayIso(), setDay] = useState<string>();
  const [layers, setLayers] = useState<readonly CalendarLayer[]>(CALENDAR_LAYERS);
  const [projectId, setProjectId] = useState('');
  const view = CALENDAR_VIEWS.find((known) => known === stored) ?? 'month';
  return { view, setView, day, setDay, layers, setLayers, projectId, setProjectId };
}

interface CalendarToolbarProps {
  choices: ReturnType<typeof useCalendarChoices>;
  onNewTask(): void;
  onNewAppointment(): void;
}

export function CalendarToolbar({ choices, onNewTask, onNewAppointment }: CalendarToolbarProps) {
  const { w, language } = useProjectText();
  const { createTask, has } = useWorkPermissions();
  const bookings = useBookingPermissions();
  const { view, day, setDay, layers, setLayers } = choices;
  const { from, to } = rangeOf(view, day);
  const title =
    view === 'month'
      ? formatWorkDate(day, language, { month: 'long', year: 'numeric' })
      : `${formatShortDay(from, language)} – ${formatShortDay(to, language)}`;

  return (
    <>
      <Toolbar
        end={
          <>
            <SegmentedControl
              label={w('view')}
              items={CALENDAR_VIEWS.map((value) => ({ value, label: w(value) }))}
              value={view}
              onChange={choices.setView}
            />
            {bookings.visible && bookings.create && (
              <SecondaryButton onClick={onNewAppointment}>{w('newAppointment')}</SecondaryButton>
            )}
            {createTask && (
              <PrimaryButton icon={<Plus />} onClick={onNewTask}>
                {w('newTask')}
              </PrimaryButton>
            )}
          </>
        }
      >
        <SecondaryButton onClick={() => setDay(todayIso())}>{w('today')}</SecondaryButton>
        <IconButton
          label={w('previous')}
          icon={<ChevronLeft className="vk-mirror" />}
          onClick={() => setDay(turnPage(view, day, -1))}
        />
        <IconButton
          label={w('next')}
          icon={<ChevronRight className="vk-mirror" />}
          onClick={() => setDay(turnPage(view, day, 1))}
        />
        <h2 className="wk-calendar-title" aria-live="polite">
          {title}
        </h2>
      </Toolbar>
      <Toolbar className="wk-quiet-selects wk-calendar-layers">
        <ToggleGroup label={w('layers')}>
          {CALENDAR_LAYERS.map((layer) => (
            <ToggleButton
              key={layer}
              pressed={layers.includes(layer)}
              onChange={(isShown) =>
                setLayers(isShown ? [...layers, layer] : layers.filter((one) => one !== layer))
              }
            >
              {w(layer)}
            </ToggleButton>
          ))}
        </ToggleGroup>
        {has('projects.read') && (
          <RecordChoice
            size="sm"
            source={PROJECTS}
            label={w('project')}
            placeholder={w('allProjects')}
            value={choices.projectId}
            onChange={choices.setProjectId}
          />
        )}
      </Toolbar>
    </>
  );
}
