/*
 * Chooses and draws the one dialog open on the goals page: creating a goal, objective or key
 * result, editing a goal, updating a key result, or archiving any of the three. `OpenGoalsDialog`
 * turns the id in the page's state into a record, then hands it to the dialog for that task.
 * Creating keeps its draft with `useKeptFields`; the two editing dialogs use `useVersionedForm`,
 * which hands a version to the save, and archiving sends the version too. `onReload` refreshes the
 * goals behind the dialog, and `onClose` clears the page's state.
 */
import { useState } from 'react';
import type { KeyResult, WorkGoal } from '#contracts/work/work.ts';
import { MAX_UNIT_LENGTH, MAX_WORK_NAME_LENGTH } from '#contracts/work/work-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';
import { WorkConfirmDialog } from '#work/dialogs/work-confirm-dialog.tsx';
import { DayField, FieldRow, NameField } from '#work/dialogs/work-fields.tsx';
import { useAssignees, useWorkApi } from '#work/model/work-hooks.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import {
  type ArchiveTarget,
  findArchiveTarget,
  findKeyResult,
  type GoalsDialog,
  type NewGoalPart,
  PLAIN_UNIT,
} from './goal-tree.ts';

/**
 * Dictionary keys by kind of part; they match the buttons that open the dialog.
 */
const NEW_TITLES = { goal: 'newGoal', objective: 'addObjective', kr: 'addKeyResult' } as const;

interface Closing {
  onClose(): void;
  onReload(): void;
}

interface OpenGoalsDialogProps {
  dialog: GoalsDialog;
  goals: readonly WorkGoal[];
  /**
   * Another dialog replaces the current one; null closes it.
   */
  onOpen(dialog: GoalsDialog | null): void;
  onReload(): void;
}

export function OpenGoalsDialog({ dialog, goals, onOpen, onReload }: OpenGoalsDialogProps) {
  // Set at the first render and kept while one dialog gives way to another. The current goals come
  // first in `known`, so a lookup finds the reloaded record with its new version, and falls back
  // to this copy only when the id is gone from them.
  const [before] = useState(goals);
  // What is typed must not vanish with a goal that a colleague archives.
  const known = [...goals, ...before];
  const closing = { onClose: () => onOpen(null), onReload };
  if (dialog.to === 'create') return <GoalDialog part={dialog.part} {...closing} />;
  const { id } = dialog;
  if (dialog.to === 'edit') {
    const goal = known.find((one) => one.id === id);
    return goal && <EditGoalDialog goal={goal} {...closing} />;
  }
  if (dialog.to === 'update') {
    const kr = findKeyResult(known, id);
    const onArchive = () => onOpen({ to: 'archive', id });
    return kr && <KeyResultDialog kr={kr} onArchive={onArchive} {...closing} />;
  }
  // Only `archive` is left, and its id may belong to any of the three levels.
  const target = findArchiveTarget(known, id);
  return target && <ArchiveDialog target={target} {...closing} />;
}

/**
 * One draft serves all three kinds; target, current and unit are sent for a key result only, owner
 * and date for a goal only.
 */
const BLANK = { name: '', ownerId: '', dueOn: '', target: 100, current: 0, unit: PLAIN_UNIT };

function GoalDialog({ part, onReload, onClose }: Closing & { part: NewGoalPart }) {
  const { t } = useText();
  const { w } = useWorkText();
  const api = useWorkApi();
  const { run, busy, error } = useAction();
  // Only a goal has an owner, and the picker also needs the scope `everyone`: someone limited to
  // themselves sees none.
  const people = useAssignees(part.kind === 'goal').data;
  // The key holds the whole part, so each parent has its own draft:
  // `new-goal/{"kind":"objective","goalId":"g1"}` is apart from the one for `g2`.
  const { draft, isBegun, change, drop, dropSent } = useKeptFields(
    `new-goal/${JSON.stringify(part)}`,
    BLANK,
  );
  const { ownerId, dueOn, target, current, unit } = draft;
  const name = draft.name.trim();

  // Returns the request to send, not yet started, or null when the name is blank, which disables
  // the confirm button.
  function saving() {
    if (!name) return null;
    if (part.kind === 'objective') return () => api.createObjective(part.goalId, name);
    if (part.kind === 'goal') {
      const goal = { name, ownerMemberId: ownerId || undefined, dueOn: dueOn || undefined };
      return () => api.createGoal(goal);
    }
    // A unit of only spaces counts as none and becomes `PLAIN_UNIT`.
    const measure = { target, current, unit: unit.trim() || PLAIN_UNIT };
    return () => api.createKeyResult({ objectiveId: part.objectiveId, name, ...measure });
  }

  const save = saving();
  const create =
    save &&
    (async () => {
      // The goals are reloaded after a failure too. `finally` passes the failure on, so `dropSent`
      // is reached only on success and the draft outlives a failed save.
      await save().finally(onReload);
      dropSent();
    });
  return (
    <ConfirmDialog
      title={t(NEW_TITLES[part.kind])}
      confirm={t('save')}
      disabled={!create}
      onConfirm={() => create && run(create, { onDone: onClose })}
      isBegun={isBegun}
      onClose={() => {
        // Closing by hand gives up the draft; after a save `onDone` calls `onClose` alone, as
        // `dropSent` has already run.
        drop();
        onClose();
      }}
      {...{ busy, error }}
    >
      <NameField label={t('name')} value={draft.name} onChange={(name) => change({ name })} />
      {people?.scope === 'everyone' && (
        <Field label={t('owner')}>
          <Select
            label={t('owner')}
            placeholder={t('noOwner')}
            options={people.items.map(({ memberId, name }) => ({ value: memberId, label: name }))}
            value={ownerId}
            onChange={(ownerId) => change({ ownerId })}
          />
        </Field>
      )}
      {part.kind === 'goal' && (
        <DayField label={t('dueOn')} value={dueOn} onChange={(dueOn) => change({ dueOn })} />
      )}
      {part.kind === 'kr' && (
        <FieldRow>
          <Field label={t('target')}>
            <NumberInput
              decimal
              required
              percent={unit.trim() === '%'}
              problem={target > 0 ? '' : w('wkTargetAboveZero')}
              value={target}
              onChange={(target) => change({ target })}
            />
          </Field>
          <Field label={t('current')}>
            <NumberInput
              decimal
              required
              percent={unit.trim() === '%'}
              value={current}
              onChange={(current) => change({ current })}
            />
          </Field>
          <Field label={t('unit')}>
            <TextInput
              maxLength={MAX_UNIT_LENGTH}
              value={unit}
              onChange={(unit) => change({ unit })}
            />
          </Field>
        </FieldRow>
      )}
    </ConfirmDialog>
  );
}

function KeyResultDialog({
  kr,
  onArchive,
  onReload,
  onClose,
}: Closing & { kr: KeyResult; onArchive(): void }) {
  const { w } = useWorkText();
  const api = useWorkApi();
  const form = useVersionedForm({
    values: fieldsOf(kr, 'name', 'current', 'target'),
    version: kr.version,
    keptAs: `key-result/${kr.id}`,
    save({ name, current, target }, version) {
      // `current` goes along every time, the others only when they differ from `kr`. Raising 40 to
      // 55 with name and target untouched sends `current` as 55 and leaves both of them undefined.
      const changes = {
        target: target !== kr.target ? target : undefined,
        name: name.trim() !== kr.name ? name.trim() : undefined,
      };
      return api.updateKeyResult(kr.id, { version, current, ...changes });
    },
    reload: onReload,
  });
  const { values, change } = form;
  const percent = kr.unit === '%';

  return (
    <RecordDialog
      title={kr.name}
      lead={w('updateKeyResultLead')}
      aside={
        <Button
          variant="danger"
          onClick={() => {
            // The edits are dropped first, because the archive dialog then takes this one's place.
            form.discard();
            onArchive();
          }}
        >
          {w('wkArchive')}
        </Button>
      }
      form={form}
      disabled={!values.name.trim()}
      onClose={onClose}
    >
      <Field label={w('name')}>
        <TextInput
          required
          maxLength={MAX_WORK_NAME_LENGTH}
          value={values.name}
          onChange={(name) => change({ name })}
        />
      </Field>
      <Field label={kr.unit === PLAIN_UNIT ? w('current') : `${w('current')} (${kr.unit})`}>
        <NumberInput
          decimal
          required
          percent={percent}
          data-autofocus
          value={values.current}
          onFocus={({ target }) => target.select()}
          onChange={(current) => change({ current })}
        />
      </Field>
      <Field label={w('target')}>
        <NumberInput
          decimal
          required
          percent={percent}
          problem={values.target > 0 ? '' : w('wkTargetAboveZero')}
          value={values.target}
          onChange={(target) => change({ target })}
        />
      </Field>
    </RecordDialog>
  );
}

function EditGoalDialog({ goal, onReload, onClose }: Closing & { goal: WorkGoal }) {
  const { w } = useWorkText();
  const api = useWorkApi();
  const form = useVersionedForm({
    values: { name: goal.name, dueOn: goal.due_on ?? '' },
    version: goal.version,
    keptAs: `goal/${goal.id}`,
    // Name and date are both sent, changed or not. A cleared date goes as null, whereas a new goal
    // without one leaves it undefined.
    save: ({ name, dueOn }, version) =>
      api.updateGoal(goal.id, { version, name: name.trim(), dueOn: dueOn || null }),
    reload: onReload,
  });
  const { values, change } = form;
  return (
    <RecordDialog
      title={w('wkEditGoal')}
      form={form}
      disabled={!values.name.trim()}
      onClose={onClose}
    >
      <NameField label={w('name')} value={values.name} onChange={(name) => change({ name })} />
      <DayField label={w('dueOn')} value={values.dueOn} onChange={(dueOn) => change({ dueOn })} />
    </RecordDialog>
  );
}

/**
 * `findArchiveTarget` has added the `kind` that tells `archiveGoal` which level is meant. The
 * texts are the same for all three, with the target's name filled in. A reload after a failure can
 * bring a new `version`, which the next confirm then sends.
 */
function ArchiveDialog({ target, onReload, onClose }: Closing & { target: ArchiveTarget }) {
  const { w } = useWorkText();
  const api = useWorkApi();
  const { kind, id, version } = target;
  return (
    <WorkConfirmDialog
      title={w('wkArchiveGoal')}
      body={w('wkArchiveGoalConfirm', { name: target.name })}
      confirm={w('wkArchive')}
      change={() => api.archiveGoal(kind, id, version)}
      onChanged={() => {
        onReload();
        onClose();
      }}
      onReload={onReload}
      onClose={onClose}
    />
  );
}
