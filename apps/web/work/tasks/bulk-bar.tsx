/*
 * Draws the bar that applies one change to all selected tasks: a status, a priority or an
 * assignee. Each menu hands its choice to `apply`, which sends the ids with the versions of the
 * tasks as loaded here. After an answer it clears the selection, tells the caller about the change
 * and sums up the result in a toast. While a call runs, `busy` turns the menus off.
 */
import { useState } from 'react';
import type { AssigneeScope, TaskPriority, TaskStatus, WorkTask } from '#contracts/work/work.ts';
import type { BulkChange } from '#contracts/work/work-calls.ts';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { CommandMenu } from '#core/kit/menus/command-menu.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import type { DictionaryKey } from '#core/texts/dictionary.ts';
import { countOf } from '#rules/texts/formats.ts';
import { showFailureToast, showUndoToast } from '#work/actions/work-toast.tsx';
import { useWorkApi, useWorkOptions } from '#work/model/work-hooks.ts';
import { useWorkText } from '#work/texts/work-texts.ts';

/**
 * Limits the names in the toast, not the count: with 5 failures it says 5 and names the first 3.
 */
const NAMED_FAILURES = 3;

interface BulkBarProps {
  ids: string[];
  tasks: readonly WorkTask[];
  assignees: AssigneeScope | null;
  onClear(): void;
  onChanged(): void;
}

/**
 * Floats at the foot of the list, so that no row moves away under the pointer when it appears. For
 * the keyboard it comes before the rows: after them it would be hundreds of stops away.
 */
export function BulkBar({ ids, tasks, assignees, onClear, onChanged }: BulkBarProps) {
  const { w, language } = useWorkText();
  const api = useWorkApi();
  const { statuses, priorities } = useWorkOptions();
  const [busy, setBusy] = useState(false);
  useFocusReturn();
  // A task that is not among `tasks` is named by its id.
  const nameOf = ({ id }: { id: string }) => tasks.find((task) => task.id === id)?.name ?? id;

  async function apply(change: Omit<BulkChange, 'ids'>) {
    setBusy(true);
    try {
      // The empty array makes `flatMap` skip an id that is not among `tasks`, so this list can be
      // shorter than `ids`.
      const versions = ids.flatMap((id) => tasks.find((task) => task.id === id)?.version ?? []);
      const { results } = await api.bulk({ ids, ...change }, { seen: { versions } });
      // A call that succeeds can still report failures for single tasks, so these are counted here
      // and not caught below. The selection is cleared even then; only a call that throws leaves
      // it in place.
      const failed = results.filter(({ ok }) => !ok);
      const reason = failed.slice(0, NAMED_FAILURES).map(nameOf).join('، ');
      onClear();
      onChanged();
      showUndoToast(
        failed.length > 0
          ? w('wkBulkFailed', { n: failed.length, reason })
          : w('wkBulkDone', { n: results.length }),
      );
    } catch (failure) {
      showFailureToast(failure);
    }
    // Reached after a failure too, since the catch does not throw again.
    setBusy(false);
  }

  // The type parameter ties the value given to `onChoose` to the values of that menu's options.
  const choice = <Value extends string>(
    text: DictionaryKey,
    options: readonly { value: Value; label: string }[],
    onChoose: (value: Value) => void,
  ) => <CommandMenu size="sm" label={w(text)} disabled={busy} {...{ options, onChoose }} />;

  // `cancelled` is filtered out, so tasks cannot be cancelled from this bar. Without a scope of
  // assignees there is no menu for them.
  return (
    <Toolbar className="wk-bulk-bar">
      <b role="status">{countOf(ids.length, w('selected'), language)}</b>
      {choice<TaskStatus>(
        'moveTo',
        statuses.filter(({ value }) => value !== 'cancelled'),
        (status) => apply({ status }),
      )}
      {choice<TaskPriority>('priority', priorities, (priority) => apply({ priority }))}
      {assignees &&
        choice(
          'assign',
          assignees.items.map(({ memberId, name }) => ({ value: memberId, label: name })),
          (assignMemberId) => apply({ assignMemberId }),
        )}
      <Button size="sm" onClick={onClear}>
        {w('cancel')}
      </Button>
    </Toolbar>
  );
}
