/*
 * Draws one goal as a card, from the goal down through its objectives to their key results. The
 * three components nest in that order and pass the same `onOpen` down, so a button at any depth
 * only names the dialog it wants and the part it concerns. Each level reads the `updateProject`
 * permission for itself and leaves out its buttons without it, so a reader who lacks it sees the
 * same figures with nothing to press.
 */
import { Archive, Pencil, Plus, X } from 'lucide-react';
import type { KeyResult, Objective, WorkGoal } from '#contracts/work/work.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, IconButton } from '#core/kit/overlay/buttons.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { formatPercent, formatWorkDate } from '#rules/texts/formats.ts';
import { useWorkPermissions } from '#work/model/work-hooks.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { formatMeasure, type GoalsDialog, PLAIN_UNIT } from './goal-tree.ts';

/**
 * What each level gets from the page: a way to ask for a dialog, not to change the data.
 */
interface Opening {
  onOpen(dialog: GoalsDialog): void;
}

/**
 * The avatar is seeded by `userId`, or by `employeeId` for an owner who has no user. The due date
 * comes with a no-break space and a dot before it, and all of that is left out when there is none.
 * The buttons repeat on every card, so `aria-description` adds the goal's name to each.
 */
export function GoalCard({ goal, onOpen }: Opening & { goal: WorkGoal }) {
  const { w, language } = useWorkText();
  const { updateProject } = useWorkPermissions();
  const { id, name, owner, due_on, progress } = goal;
  return (
    <Card ref={keepFocusInList} className="wk-goal">
      <div className="wk-goal-head">
        <div>
          <h2>
            <bdi>{name}</bdi>
          </h2>
          <p>
            {owner ? (
              <Person size="sm" name={owner.name} seed={owner.userId ?? owner.employeeId} />
            ) : (
              w('noOwner')
            )}
            {due_on && `\u00a0· ${w('dueOn')} ${formatWorkDate(due_on, language)}`}
          </p>
        </div>
        <strong>{formatPercent(progress, language)}</strong>
      </div>
      <ProgressBar value={progress} tone="success" size="lg" label={name} showValue={false} />
      {goal.objectives.map((objective) => (
        <ObjectivePart key={objective.id} objective={objective} onOpen={onOpen} />
      ))}
      {updateProject && (
        <Toolbar className="wk-goal-tools">
          <Button
            size="sm"
            icon={<Plus />}
            aria-description={name}
            onClick={() => onOpen({ to: 'create', part: { kind: 'objective', goalId: id } })}
          >
            {w('addObjective')}
          </Button>
          <Button
            size="sm"
            icon={<Pencil />}
            aria-description={name}
            onClick={() => onOpen({ to: 'edit', id })}
          >
            {w('wkEditGoal')}
          </Button>
          <Button
            size="sm"
            icon={<Archive />}
            aria-description={name}
            onClick={() => onOpen({ to: 'archive', id })}
          >
            {w('archive')}
          </Button>
        </Toolbar>
      )}
    </Card>
  );
}

/**
 * Its remove button asks for the same `archive` dialog as the goal's own button: only the id
 * differs, and the dialog finds out from it which level is meant. An objective with no key results
 * shows a note in their place.
 */
function ObjectivePart({ objective, onOpen }: Opening & { objective: Objective }) {
  const { t, language } = useText();
  const { updateProject } = useWorkPermissions();
  const { id, name, progress, keyResults } = objective;
  return (
    <section className="wk-objective">
      <div className="wk-objective-head">
        <h3>
          <bdi>{name}</bdi>
        </h3>
        <span>{formatPercent(progress, language)}</span>
        {updateProject && (
          <span>
            <IconButton
              size="sm"
              label={t('addKeyResult')}
              aria-description={name}
              icon={<Plus />}
              onClick={() => onOpen({ to: 'create', part: { kind: 'kr', objectiveId: id } })}
            />
            <IconButton
              size="sm"
              label={t('remove')}
              aria-description={name}
              icon={<X />}
              onClick={() => onOpen({ to: 'archive', id })}
            />
          </span>
        )}
      </div>
      {keyResults.map((result) => (
        <KeyResultLine key={result.id} result={result} onOpen={onOpen} />
      ))}
      {keyResults.length === 0 && <p className="app-note">{t('noKeyResults')}</p>}
    </section>
  );
}

/**
 * `dir="ltr"` keeps current before target in right-to-left languages too, while `bdi` lets the
 * name and the unit follow their own direction. With 4.5 of 5 and the plain unit, English shows
 * "4.5 / 5"; another unit is added after it. Archiving a key result starts from the update dialog,
 * not from this line.
 */
function KeyResultLine({ result, onOpen }: Opening & { result: KeyResult }) {
  const { t, language } = useText();
  const { updateProject } = useWorkPermissions();
  const { id, name, current, target, unit, progress } = result;
  return (
    <div className="wk-key-result">
      <span>
        <bdi>{name}</bdi>
      </span>
      <small dir="ltr">
        {`${formatMeasure(current, language)} / ${formatMeasure(target, language)}`}
        {unit !== PLAIN_UNIT && (
          <>
            {' '}
            <bdi>{unit}</bdi>
          </>
        )}
      </small>
      <ProgressBar value={progress} label={name} showValue={false} />
      {updateProject && (
        <Button
          size="sm"
          variant="tertiary"
          aria-label={`${t('update')}: ${name}`}
          onClick={() => onOpen({ to: 'update', id })}
        >
          {t('update')}
        </Button>
      )}
    </div>
  );
}
