import { useState } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { ApiError } from '#core/service/api-error.ts';
import { fieldsOf } from './fields-of.ts';
import { useKeptRetryKeys } from './use-kept-retry-keys.ts';
import { useKeptState } from './use-kept-state.ts';
import { useQuestionBeforeClosing } from './use-question-before-closing.ts';

interface VersionedFormOptions<Values, Answer, Version> {
  /** The editable fields of the loaded record, and its version. */
  values: Values;
  version: Version;
  /** The record itself, where it may lack a version: tells one load from the next. */
  loaded?: object;
  /** Names the record, as for `useKeptState`: unsaved changes then outlast the form. */
  keptAs?: string;
  /** With `retry`, a second press after a lost answer does not conflict with the first. */
  save(values: Values, version: Version, retry: { key: string }): Answer;
  /** Loads the record again: after a save, and when asked after a conflict. */
  reload(): void;
  describe?: NonNullable<Parameters<typeof useAction>[0]>['describe'];
}

interface Edits<Values, Version> {
  changes: Partial<Values>;
  /** What stood there, and its version, so that a silent reload hides no conflict. */
  over?: Partial<Values>;
  madeTo?: Version | undefined;
}

/** Shown until the record that the save made has been loaded. */
interface Saved<Values> {
  values: Values;
  over: number | object | undefined;
}

/**
 * Holds only what was changed, over the loaded record: a reload brings in a colleague's other
 * fields and loses nothing typed. Use it inside `ResourceView keep`, keyed by the record's id.
 */
export function useVersionedForm<
  Values extends object,
  Answer extends Promise<unknown> = Promise<unknown>,
  Version extends number | undefined = number,
>(
  record: VersionedFormOptions<Values, Answer, Version> &
    (undefined extends Version ? { loaded: object } : unknown),
) {
  const [edits, setEdits] = useKeptState<Edits<Values, Version>>(record.keptAs);
  const { changes, over, madeTo }: Edits<Values, Version> = edits ?? { changes: {} };
  const [saved, setSaved] = useState<Saved<Values>>();
  const action = useAction({ afterSuccess: record.reload, describe: record.describe });
  const { keyFor, forget } = useKeptRetryKeys(record.keptAs);
  const isCatchingUp = saved !== undefined && saved.over === (record.version ?? record.loaded);
  const stored = isCatchingUp ? saved.values : record.values;
  const values = { ...stored, ...changes };
  const isDirty = Object.keys(changes).length > 0;
  useQuestionBeforeClosing(isDirty, record.keptAs);
  const hasConflict =
    action.failure instanceof ApiError && action.failure.code === 'VERSION_CONFLICT';

  const inPlaceOf = (some: Partial<Values>) =>
    fieldsOf(stored, ...(Object.keys(some) as (keyof Values)[])) as Partial<Values>;

  function change(more: Partial<Values>) {
    const shown = isCatchingUp ? undefined : record.version;
    setEdits((before) => ({
      changes: differences({ ...before?.changes, ...more }, action.busy ? {} : stored),
      over: { ...inPlaceOf(more), ...(isDirty && before?.over) },
      madeTo: isDirty ? (before?.madeTo ?? shown) : shown,
    }));
  }

  function save() {
    // Another part of the record may have been saved since, often by oneself: that is no conflict.
    const isUntouched = Object.keys(differences(inPlaceOf(changes), over ?? {})).length === 0;
    const version = (isDirty && !isUntouched ? madeTo : undefined) ?? record.version;
    const retry = { key: keyFor(values, version) };
    return action.run(async (): Promise<Awaited<Answer>> => {
      const answer = await record.save(values, version, retry);
      // What was typed since stays. Here, because the form itself may have gone meanwhile.
      setEdits((now) => {
        const since = differences(now?.changes ?? {}, values);
        return Object.keys(since).length > 0 ? { changes: since } : undefined;
      });
      setSaved({ values, over: version ?? record.loaded });
      forget();
      return answer;
    });
  }

  return {
    values,
    change,
    save,
    busy: action.busy,
    isDirty,
    isSaved: saved !== undefined && !isDirty,
    hasConflict,
    error: hasConflict ? null : action.error,
    discard() {
      action.clear();
      setEdits(undefined);
    },
    /** After a conflict: the next save goes over the newest version. */
    reload() {
      action.clear();
      setEdits({ changes });
      setSaved(undefined);
      record.reload();
    },
  };
}

/** Of the changes only what makes a difference. */
export function differences<Values>(
  changes: Partial<Values>,
  from: Partial<Values>,
): Partial<Values> {
  const differing = Object.entries(changes).filter(
    ([key, value]) =>
      !(key in from) || JSON.stringify(value) !== JSON.stringify(from[key as keyof Values]),
  );
  return Object.fromEntries(differing) as Partial<Values>;
}
