import { useEffect, useRef, useState } from 'react';
import { type Done, done, useAction } from '#core/async/use-action.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { hasCode, isRefusal } from '#core/service/api-error.ts';
import {
  type Edits,
  isOvertaken as isOvertakenBy,
  overtaken,
  typedSince,
  withChanges,
  withKnown,
  withoutLastKnown,
} from './edits.ts';
import { useKeptState } from './use-kept-state.ts';
import { useQuestionBeforeClosing } from './use-question-before-closing.ts';

const CONFLICT = 'VERSION_CONFLICT';
const LONGEST_LOAD_MS = 20_000;

interface VersionedFormOptions<Values, Answer, Version> {
  /** The editable fields of the loaded record, and its version. */
  values: Values;
  version: Version;
  /** The record itself, where it may lack a version: tells one load from the next. */
  loaded?: object;
  /**
   * Names the record, as for `useKeptState`: unsaved changes then outlast the form, and one that is
   * opened again before its list has been loaded knows what was saved. `discard` gives them up.
   */
  keptAs?: string;
  /** There is only one of it, even before its first save: typing on makes no second. */
  isSettings?: boolean;
  save(values: Values, version: Version): Answer;
  /** Loads the record again: after a save, and to see what a colleague has changed. */
  reload(): void;
  describe?: NonNullable<Parameters<typeof useAction>[0]>['describe'];
}

/** Shown until the record that the save made has been loaded. */
interface Saved<Values> {
  values: Values;
  over: number | object | undefined;
  at: number;
}

/**
 * Holds only what was changed, over the loaded record: a reload brings in a colleague's other
 * fields and loses nothing typed. Only a field that both have changed is a conflict.
 * Use it inside `ResourceView keep`, keyed by the record's id.
 */
export function useVersionedForm<
  Values extends object,
  Answer extends Promise<unknown> = Promise<unknown>,
  Version extends number | undefined = number,
>(
  record: VersionedFormOptions<Values, Answer, Version> &
    (undefined extends Version ? { loaded: object } : unknown),
) {
  type Saving = Done<Awaited<Answer>> | undefined;
  const [edits, setEdits] = useKeptState<Edits<Values>>(record.keptAs);
  /**
   * May be loaded only when the form has been opened again, which shows it so long: nobody is to
   * type over what stood there before. It is no colleague's.
   */
  const [lastSaved, setLastSaved] = useKeptState<Saved<Values>>(
    record.keptAs && `${record.keptAs}/last-saved`,
  );
  const [saved, setSaved] = useState(() =>
    lastSaved && Date.now() - lastSaved.at < LONGEST_LOAD_MS ? lastSaved : undefined,
  );
  const action = useAction({ describe: record.describe });
  const loadAgain = useNextLoad(record);
  const isCatchingUp = saved !== undefined && saved.over === (record.version ?? record.loaded);
  // A version that only tells what stands there returns when a colleague puts the former back.
  if (saved?.over !== undefined && !isCatchingUp) setSaved({ ...saved, over: undefined });
  const stored = isCatchingUp ? saved.values : record.values;
  const values = { ...stored, ...edits?.changes };
  const isDirty = Object.keys(edits?.changes ?? {}).length > 0;
  useQuestionBeforeClosing(isDirty, record.keptAs);
  const isNew = record.version === 0 && !record.isSettings;
  const hasConflict = hasCode(action.failure, CONFLICT);

  const isOvertaken =
    edits !== undefined &&
    isOvertakenBy(lastSaved ? withKnown(edits, lastSaved.values) : edits, stored);

  function change(more: Partial<Values>) {
    // What is being made is not to be typed over: it would get lost, or make another.
    if (action.busy && isNew) return;
    setEdits((now) => withChanges(now, more, stored));
  }

  const latestEdits = useSteadyCallback(() => edits);

  const send = useSteadyCallback(async (): Promise<Saving> => {
    if (isOvertaken) throw overtaken();
    setEdits((now) => now && withKnown(now, values));
    try {
      const answer = await record.save(values, record.version);
      const latest = latestEdits();
      const isTypedOn = latest !== undefined && typedSince(latest, values) !== undefined;
      // Here, because the form itself may have gone meanwhile.
      setEdits((now) => now && typedSince(now, values));
      const nowSaved = { values, over: record.version ?? record.loaded, at: Date.now() };
      // The next new one begins empty.
      setLastSaved(isNew ? undefined : nowSaved);
      setSaved(nowSaved);
      record.reload();
      return isTypedOn ? undefined : done(answer);
    } catch (failure) {
      if (isRefusal(failure)) setEdits((now) => now && withoutLastKnown(now));
      throw failure;
    }
  });

  /**
   * Gives nothing when it failed, when more was typed meanwhile, so that a dialog stays open, and
   * once the form has gone, so that a late answer does not close what was opened since.
   */
  async function save() {
    let saving: Saving;
    await action.run(saveOverNewest, {
      notice: 'saved',
      onDone(how) {
        saving = how;
      },
    });
    return saving;
  }

  async function saveOverNewest(): Promise<Saving> {
    // Of a record without a version, the service would not say that it has changed.
    if (record.version === undefined && !isOvertaken) await loadAgain();
    try {
      return await send();
    } catch (failure) {
      if (!hasCode(failure, CONFLICT) || isOvertaken || record.version === undefined) throw failure;
      await loadAgain();
      return send();
    }
  }

  return {
    values,
    change,
    /** `<TextInput {...form.field('name')} />` */
    field: <Name extends keyof Values>(name: Name) => ({
      value: values[name],
      onChange: (value: Values[Name]) => change({ [name]: value as unknown } as Partial<Values>),
    }),
    save,
    busy: action.busy,
    isDirty,
    isSaved: action.notice !== null && !isDirty,
    hasConflict,
    error: hasConflict ? null : action.error,
    discard() {
      action.clear();
      setEdits(undefined);
    },
    /** After a conflict: the next save goes over what is loaded now, and over nothing newer. */
    reload() {
      action.clear();
      setEdits((now) => now && withKnown(now, stored));
      setSaved(undefined);
      record.reload();
    },
  };
}

/** Loads the record again, and waits until it has arrived or takes too long. */
function useNextLoad(record: { version: unknown; loaded?: object; reload(): void }) {
  const onArrival = useRef<() => void>(undefined);
  useEffect(() => onArrival.current?.(), [record.version, record.loaded]);
  return () =>
    new Promise<void>((resolve) => {
      onArrival.current = resolve;
      setTimeout(resolve, navigator.onLine ? LONGEST_LOAD_MS : 0);
      record.reload();
    });
}
