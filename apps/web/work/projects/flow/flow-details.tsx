/*
 * Fills the card beside the dependency drawing: a frame with a colour legend, and the contents for
 * a selected task or a selected dependency. The parts keep no state; they show what they are given
 * and report clicks through callbacks. Leaving out `onLinking` or `onRemove` takes away the
 * matching button, so the same details serve people who may not change dependencies.
 */
import { Link2, Trash2 } from 'lucide-react';
import type { ReactNode } from 'react';
import type { WorkTask } from '#contracts/work/work.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { TASK_STATUS_LABELS } from '#work/model/status-looks.ts';
import { TaskStatusChip, WaitingOnChip } from '#work/rows/task-marks.tsx';
import { formatShortDay } from '#work/texts/due-texts.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import { FLOW_TONES } from './flow-drawing.tsx';

/**
 * The order here is the order in the legend. `open` has no entry in `FLOW_TONES`, so React leaves
 * out its `data-tone` attribute.
 */
const LEGEND = ['completed', 'in_progress', 'blocked', 'open'] as const;

export function FlowDetails({ children }: { children: ReactNode }) {
  const { w } = useProjectText();
  return (
    <Card className="wk-flow-details" title={w('dependencyDetails')}>
      <div className="wk-stack">
        {children}
        <ul className="wk-flow-legend">
          {LEGEND.map((status) => (
            <li key={status} data-tone={FLOW_TONES[status]}>
              {w(TASK_STATUS_LABELS[status])}
            </li>
          ))}
        </ul>
      </div>
    </Card>
  );
}

interface TaskDetailsProps {
  task: WorkTask;
  isLinking: boolean;
  /** Absent where no dependency may be added. */
  onLinking?(isLinking: boolean): void;
  onOpen(): void;
}

/**
 * The link button is a toggle: it reports the opposite of `isLinking`, so a second press leaves
 * linking without having added anything.
 */
export function TaskDetails({ task, isLinking, onLinking, onOpen }: TaskDetailsProps) {
  const { w, language } = useProjectText();
  return (
    <>
      <strong>
        <bdi>{task.name}</bdi>
      </strong>
      <div className="wk-counts">
        <TaskStatusChip status={task.status} />
        {task.due_on && <Chip tone="outline">{formatShortDay(task.due_on, language)}</Chip>}
        <WaitingOnChip count={task.waiting_on} />
      </div>
      <div className="wk-counts">
        <SecondaryButton size="sm" onClick={onOpen}>
          {w('openTask')}
        </SecondaryButton>
        {onLinking && (
          <Button
            size="sm"
            variant={isLinking ? 'primary' : 'secondary'}
            icon={<Link2 />}
            onClick={() => onLinking(!isLinking)}
          >
            {isLinking ? w('pickDependentTask') : w('addDependency')}
          </Button>
        )}
      </div>
      {isLinking && <p className="app-note">{w('linkingHint')}</p>}
    </>
  );
}

/**
 * The caller looks both tasks up by id, so either may be undefined; its name is then left blank.
 */
interface EdgeDetailsProps {
  waiting?: WorkTask;
  prerequisite?: WorkTask;
  busy: boolean;
  /** Absent where it may not be removed. */
  onRemove?(): void;
}

/**
 * Reads from the waiting task to its prerequisite, while the arrow in the drawing runs the other
 * way. The character is turned for Arabic because the line itself runs from right to left.
 */
export function EdgeDetails({ waiting, prerequisite, busy, onRemove }: EdgeDetailsProps) {
  const { w, language } = useProjectText();
  return (
    <>
      <p>
        <bdi>{waiting?.name}</bdi> {language === 'ar' ? '←' : '→'}{' '}
        <span className="app-lead">{w('dependsOn')}</span> <bdi>{prerequisite?.name}</bdi>
      </p>
      {onRemove && (
        <Button size="sm" variant="danger" icon={<Trash2 />} disabled={busy} onClick={onRemove}>
          {w('removeDependency')}
        </Button>
      )}
    </>
  );
}
