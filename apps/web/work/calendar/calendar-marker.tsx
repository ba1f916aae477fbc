/*
 * Turns calendar entries of different kinds into the same small marker, which is a button where
 * pressing it leads somewhere and plain text where it does not. The entry's kind picks the tone,
 * icon and target. Meetings and bookings pass through a step that adds the time, tasks through one
 * that adds dragging, and all end in `Marker`, which does the drawing and keeps no state.
 */
import { CalendarClock, Check, Flag, Play, TreePalm, Video } from 'lucide-react';
import type { DragEvent, ReactNode } from 'react';
import { withReaderTitle } from '#communications/meetings/reader-title.ts';
import { todayIso } from '#contracts/calendar-days.ts';
import type { WorkTask } from '#contracts/work/work.ts';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatTime } from '#rules/texts/formats.ts';
import { dueTone } from '#rules/work/due-rules.ts';
import { projectColor } from '#work/model/project-colours.ts';
import { useOpenTask, useWorkNavigate } from '#work/model/task-address.ts';
import { useWorkPermissions } from '#work/model/work-hooks.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import type { CalendarEntry } from './calendar-rules.ts';

export function CalendarMarker({ entry }: { entry: CalendarEntry }) {
  const { w } = useProjectText();
  const go = useWorkNavigate();
  switch (entry.kind) {
    case 'milestone': {
      const { name, project_id } = entry.milestone;
      // A milestone without a project has nowhere to lead. The falsy id is turned into undefined
      // where it is passed on, and the marker becomes plain text.
      const openProject = project_id && (() => go(`projects/${encodeURIComponent(project_id)}`));
      return (
        <Marker tone="purple" icon={<Flag />} text={name} onClick={openProject || undefined} />
      );
    }
    case 'meeting':
      return (
        <TimedMarker
          {...withReaderTitle(entry.meeting)}
          tone="info"
          icon={<Video />}
          opensAt="meetings?meeting="
        />
      );
    case 'booking': {
      // The booking is spread first below, so that the title with the guest's name, written after
      // it, replaces the booking's own.
      const { status, title, guest } = entry.booking;
      return (
        <TimedMarker
          {...entry.booking}
          title={guest?.name ? `${title} · ${guest.name}` : title}
          tone={status === 'pending' ? 'warning' : 'success'}
          icon={<CalendarClock />}
          opensAt="bookings?booking="
        />
      );
    }
    case 'leave':
      return <Marker tone="teal" icon={<TreePalm />} text={entry.name} note={w('away')} />;
    // The kinds left are `start` and `due`, and both carry a task.
    default:
      return <TaskMarker task={entry.task} kind={entry.kind} />;
  }
}

interface TimedMarkerProps extends Pick<MarkerProps, 'tone' | 'icon'> {
  id: string;
  title: string;
  startsAt: string;
  /** The path that the id is appended to. */
  opensAt: string;
}

function TimedMarker({ id, title, startsAt, tone, icon, opensAt }: TimedMarkerProps) {
  const { language } = useText();
  const { go } = useWorkspace();
  // Used twice: as a part of its own in the marker, and in the tooltip, where time and title share
  // one string. The title is isolated there, so that one written in the other direction does not
  // reorder the time.
  const time = formatTime(startsAt, language);
  return (
    <Marker
      tone={tone}
      icon={icon}
      time={time}
      text={title}
      title={`${time} ${isolateText(title)}`}
      onClick={() => go(opensAt + encodeURIComponent(id))}
    />
  );
}

function TaskMarker({ task, kind }: { task: WorkTask; kind: 'start' | 'due' }) {
  const { w } = useProjectText();
  const { updateTask } = useWorkPermissions();
  const openTask = useOpenTask();
  const isStart = kind === 'start';
  // Used for due markers only. A completed task shows a tick, and one in any other status a dot in
  // its project's colour.
  const dueIcon =
    task.status === 'completed' ? (
      <Check />
    ) : (
      <i className="vk-dot" style={{ '--mark': projectColor(task.project_id) }} />
    );

  function onDragStart({ dataTransfer }: DragEvent) {
    // The kind travels with the id because a task can be marked by its start as well as by its due
    // date, and the drop has to know which of the two to change.
    dataTransfer.setData('text/plain', JSON.stringify({ id: task.id, kind }));
    dataTransfer.effectAllowed = 'move';
  }

  return (
    <Marker
      tone={isStart ? 'outline' : dueTone(task, todayIso()) === 'danger' ? 'danger' : 'muted'}
      icon={isStart ? <Play className="vk-mirror" /> : dueIcon}
      text={task.name}
      title={isStart ? w('starts', { name: task.name }) : task.name}
      draggable={updateTask}
      onClick={() => openTask(task.id)}
      onDragStart={onDragStart}
    />
  );
}

interface MarkerProps {
  tone: Tone;
  icon: ReactNode;
  /** Apart from the text, which in a narrow cell loses its end and never its start. */
  time?: string;
  text: string;
  /** Gives way first where there is little room. */
  note?: string;
  /**
   * The tooltip. If left out, it is the text and the note joined by a space, so that a leave entry
   * reads as the name and then the word for being away.
   */
  title?: string;
  draggable?: boolean;
  onClick?(): void;
  onDragStart?(event: DragEvent): void;
}

function Marker({ tone, icon, time, text, note, title, ...acting }: MarkerProps) {
  // `acting` holds the handlers and `draggable`, which are spread onto the element. With a click
  // handler it is a real button, which the keyboard can reach; as a span it gets no `type`, since
  // undefined attributes are not written.
  const Element = acting.onClick ? 'button' : 'span';
  return (
    <Element
      type={acting.onClick && 'button'}
      className="wk-marker"
      data-tone={tone}
      title={title ?? [text, note].filter(Boolean).join(' ')}
      {...acting}
    >
      {icon}
      {time && <span>{time}</span>}
      <bdi>{text}</bdi>
      {note && <small>{note}</small>}
    </Element>
  );
}
