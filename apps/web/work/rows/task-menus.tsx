/*
 * Builds the menus that change a task's status, date or assignees. The status menu draws its own
 * button, while the other two are given a function that draws one, and `triggerProps` ties such a
 * button to its menu. A choice goes straight to `onMove`, `onPick` or `onAssign`, so nothing is
 * saved here. The only state is whether the date dialog is open and the day being chosen in it.
 */
import { CalendarDays } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { addDays, todayIso } from '#contracts/calendar-days.ts';
import type { AssigneeScope, TaskStatus, WorkTask } from '#contracts/work/work.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { type MenuItem, type MenuTrigger, OverflowMenu, PopupMenu } from '#core/kit/menus/menu.tsx';
import { SteadyButton } from '#core/kit/overlay/buttons.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useText } from '#core/texts/dictionary.ts';
import { nextMondayAfter } from '#rules/work/due-rules.ts';
import { TASK_TRANSITIONS } from '#rules/work/task-statuses.ts';
import { DayField } from '#work/dialogs/work-fields.tsx';
import { TASK_STATUS_LABELS, TASK_STATUS_TONES } from '#work/model/status-looks.ts';
import { formatNearDay } from '#work/texts/due-texts.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { TaskStatusChip, taskStatusIcon } from './task-marks.tsx';

type DrawTrigger = (trigger: MenuTrigger) => ReactNode;

/** What a button needs to open its menu: `<button {...triggerProps(trigger)}>`. */
export function triggerProps({ open: _open, toggle, ...aria }: MenuTrigger) {
  // `open` is taken out so that it does not end up as an attribute of the button. Whatever else
  // the trigger holds is passed on as it is.
  return { onClick: toggle, ...aria };
}

interface TaskMoveMenuProps {
  task: Pick<WorkTask, 'status'>;
  onMove(status: TaskStatus): void;
  disabled?: boolean;
  /** A move is under way: the button stays, and keeps the focus. */
  busy?: boolean;
  /**
   * Left out, it means the chip.
   */
  trigger?: 'chip' | 'more';
  /** The id of the task's name, in a list of several. */
  describedBy?: string;
}

export function TaskMoveMenu(props: TaskMoveMenuProps) {
  const { onMove, disabled, busy, trigger, describedBy } = props;
  const { status } = props.task;
  const { t } = useText();
  // The table decides which moves exist, so a status it does not list for the current one is not
  // offered.
  const targets = TASK_TRANSITIONS[status];
  // With no move to offer, the status is still shown, as a chip without a menu. This holds for the
  // `more` trigger too.
  if (disabled || targets.length === 0) return <TaskStatusChip status={status} />;
  const items: MenuItem[] = [
    { key: 'title', title: true, label: t('moveTo') },
    ...targets.map((target) => ({
      key: target,
      label: t(TASK_STATUS_LABELS[target]),
      icon: taskStatusIcon(target),
      onSelect: () => onMove(target),
    })),
  ];
  if (trigger === 'more') {
    return <OverflowMenu {...{ items, describedBy }} label={t('moreActions')} disabled={busy} />;
  }
  const tone = TASK_STATUS_TONES[status];
  return (
    <PopupMenu
      items={items}
      label={t('moveTo')}
      align="start"
      trigger={(menu) => (
        <SteadyButton
          className="app-chip app-chip-btn"
          aria-description={t('status')}
          data-tone={tone}
          disabled={busy}
          {...triggerProps(menu)}
        >
          <i className="vk-dot" data-tone={tone} />
          {t(TASK_STATUS_LABELS[status])}
        </SteadyButton>
      )}
    />
  );
}

interface PickingProps {
  value: string | null;
  onPick(day: string | null): void;
  /** Which day it is: "Due" unless given. */
  label?: string;
}

interface DateMenuProps extends PickingProps {
  today: string;
  children: DrawTrigger;
}

/**
 * `value`, `onPick` and `label` travel on together as `picking`, so the quick choices and the
 * dialog report to the same `onPick`.
 */
export function DateMenu({ today, children, ...picking }: DateMenuProps) {
  const { value, onPick } = picking;
  const { w } = useWorkText();
  const [isPicking, setPicking] = useState(false);
  // The tick goes by equal day strings. Should tomorrow and the day from `nextMondayAfter` be the
  // same, both entries are ticked.
  const choice = (key: 'wkToday' | 'wkTomorrow' | 'wkNextWeek', day: string): MenuItem => ({
    key,
    label: w(key),
    checked: value === day,
    onSelect: () => onPick(day),
  });
  const items: MenuItem[] = [
    choice('wkToday', today),
    choice('wkTomorrow', addDays(today, 1)),
    choice('wkNextWeek', nextMondayAfter(today)),
    {
      key: 'pick',
      label: w('wkPickDate'),
      icon: <CalendarDays />,
      onSelect: () => setPicking(true),
    },
  ];
  // Clearing is offered only when there is a date to clear, and is reported as null.
  if (value) {
    items.push(
      { key: 'line', separator: true },
      { key: 'clear', label: w('wkClearDate'), onSelect: () => onPick(null) },
    );
  }

  // The dialog is mounted only while it is open. Each opening therefore starts from the current
  // `value`, and a choice that was not confirmed is forgotten.
  return (
    <>
      <PopupMenu items={items} label={w('wkSetDate')} trigger={children} />
      {isPicking && <DayDialog {...picking} onClose={() => setPicking(false)} />}
    </>
  );
}

/** Day, month and year are chosen one after another, and only the last choice makes the date. */
function DayDialog({ value, onPick, label, onClose }: PickingProps & { onClose(): void }) {
  const { w } = useWorkText();
  // A draft, so that `onPick` is not called before the choice is confirmed. No date is an empty
  // string here, and `pick` turns it back into null.
  const [day, setDay] = useState(value ?? '');

  function pick() {
    onClose();
    onPick(day || null);
  }

  // Confirming is off while the draft equals the value it began with, so an unchanged date is not
  // sent. Emptying a date that was set counts as a change.
  return (
    <ConfirmDialog
      title={w('wkSetDate')}
      confirm={w('save')}
      disabled={day === (value ?? '')}
      onConfirm={pick}
      onClose={onClose}
    >
      <DayField label={label ?? w('wkDue')} value={day} onChange={setDay} />
    </ConfirmDialog>
  );
}

interface DuePickerProps extends Pick<PickingProps, 'value' | 'onPick'> {
  placeholder: string;
  tone?: Tone;
}

/**
 * A `DateMenu` whose button is a chip showing the day, or `placeholder` when there is none. Once a
 * day is set, the placeholder becomes the button's description, and in both cases it labels the
 * field in the dialog.
 */
export function DuePicker({ value, placeholder, onPick, tone }: DuePickerProps) {
  const { language } = useWorkText();
  const today = todayIso();
  return (
    <DateMenu value={value} onPick={onPick} today={today} label={placeholder}>
      {(menu) => (
        <button
          type="button"
          className="app-chip app-chip-btn wk-due-picker"
          data-tone={tone ?? 'outline'}
          data-empty={!value || undefined}
          aria-description={value ? placeholder : undefined}
          {...triggerProps(menu)}
        >
          <CalendarDays />
          {value ? formatNearDay(value, today, language) : placeholder}
        </button>
      )}
    </DateMenu>
  );
}

interface AssigneeMenuProps {
  task: Pick<WorkTask, 'assignees'>;
  assignees: AssigneeScope | null | undefined;
  onAssign(memberId: string, isAdded: boolean): void;
  label?: string;
  children: DrawTrigger;
}

export function AssigneeMenu({ task, assignees, onAssign, label, children }: AssigneeMenuProps) {
  const { w } = useWorkText();
  // Without anyone to choose from, the button goes as well as the menu, since `children` is never
  // called.
  if (!assignees?.items.length) return null;
  // Whoever has the task comes first, to be found again among hundreds.
  const items = () =>
    assignees.items
      .map(({ memberId, userId, name }) => {
        // People are matched by `userId` but reported by `memberId`. The flag is the state to
        // reach: picking someone who is ticked reports false, someone who is not reports true.
        const checked = task.assignees.some((person) => person.userId === userId);
        const onSelect = () => onAssign(memberId, !checked);
        return { key: memberId, label: name, checked, multiple: true, onSelect };
      })
      .sort((one, other) => Number(other.checked) - Number(one.checked));
  // `items` is passed as a function, which leaves building the list to the menu. The sort puts
  // ticked people first, and as JavaScript's sort is stable, the order of the scope holds within
  // both groups.
  return <PopupMenu items={items} label={label ?? w('wkSetAssignee')} trigger={children} />;
}
