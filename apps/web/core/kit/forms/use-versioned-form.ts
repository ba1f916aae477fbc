import { use, useEffect, useRef, useState } from 'react';
import { type Done, done, useAction } from '#core/async/use-action.ts';
import { useIsShown } from '#core/async/use-is-shown.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { StaleContext } from '#core/resources/resource-view.tsx';
import { hasCode } from '#core/service/api-error.ts';
import { type FindMade, type MadeRecord, NewRecord } from './new-record.ts';
import { useEdits } from './use-edits.ts';
import { useKeptState } from './use-kept-state.ts';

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
  /** With `madeId`, it changes a new record that an earlier save has made without an answer. */
  save(values: Values, version: Version, madeId?: string): Answer;
  /** For a new record, so that what is typed after a save without an answer makes no second. */
  findMade?: FindMade<Values, Awaited<Answer>, MadeRecord>;
  /** Loads the record again: after a save, and to see what a colleague has changed. */
  reload(): void;
  /** The form had gone by then. */
  onLateFailure?(failure: unknown): void;
  describe?: NonNullable<Parameters<typeof useAction>[0]>['describe'];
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
  const { keptAs } = record;
  const isNew = record.version === 0 && !record.isSettings;
  const { stored, keepSaved, showLoaded } = useStoredValues(record, isNew);
  const edits = useEdits(keptAs, stored);
  const { values, aside } = edits;
  const isDirty = edits.isDirty || aside !== undefined;
  const [begunRecord, setBegunRecord] = useKeptState<
    NewRecord<Values, Awaited<Answer>, MadeRecord>
  >(keptAs && `${keptAs}/begun`);
  const { describe, onLateFailure } = record;
  const action = useAction({ describe, onLateFailure });
  const loadAgain = useNextLoad(record);
  const isShown = useIsShown();
  const hasConflict = hasCode(action.failure, CONFLICT);

  function change(more: Partial<Values>) {
    // What is being made is not to be typed over: it would get lost, or make another.
    if (!action.busy || !isNew) edits.change(more);
  }

  async function make(findMade: FindMade<Values, Awaited<Answer>, MadeRecord>) {
    const newRecord = begunRecord ?? new NewRecord();
    setBegunRecord(newRecord);
    const send = async (sent: Values, made?: MadeRecord): Promise<Awaited<Answer>> =>
      await (made
        ? record.save(sent, made.version as Version, made.id)
        : record.save(sent, record.version));
    const answer = await newRecord.save(values, send, findMade);
    setBegunRecord(undefined);
    return answer;
  }

  async function store(): Promise<Awaited<Answer>> {
    const { version, findMade } = record;
    const answer = await (isNew && findMade ? make(findMade) : record.save(values, version));
    keepSaved(values);
    return answer;
  }

  const send = useSteadyCallback(async (): Promise<Saving> => {
    const answer = await edits.save(stored, store);
    record.reload();
    return edits.hasMore(values) ? undefined : done(answer);
  });

  /**
   * Gives nothing when it failed, when more was typed meanwhile or lies aside, so that a dialog stays
   * open, and once the form has gone, so that a late answer does not close what was opened since.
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
    if (record.version === undefined && !edits.isOvertaken()) await loadAgain({ after: undefined });
    try {
      return await send();
    } catch (failure) {
      const mayLieOverNewest =
        isShown.current && !edits.isOvertaken() && record.version !== undefined;
      if (!hasCode(failure, CONFLICT) || !mayLieOverNewest) throw failure;
      // What a new one has become is looked for by its save.
      if (!isNew) await loadAgain({ after: record.version });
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
    isSaved: action.notice !== null && !edits.isDirty,
    hasConflict,
    error: hasConflict ? null : action.error,
    discard() {
      action.clear();
      edits.drop();
      setBegunRecord(undefined);
    },
    /** After a conflict: shows what stands there now, and keeps one's own changes of it `aside`. */
    reload() {
      action.clear();
      edits.showTheirs(stored);
      showLoaded();
      record.reload();
    },
    aside,
    /** In place of `reload`, where what stands there is said beside the field. */
    insist() {
      action.clear();
      edits.insist(stored);
    },
  };
}

/** What stands in the service: what was saved is shown until the record has been loaded again. */
function useStoredValues<Values>(
  record: { values: Values; version: unknown; loaded?: object; keptAs?: string },
  isNew: boolean,
) {
  const loaded = record.version ?? record.loaded;
  // Kept, as the form may be closed by then and opened again.
  const [saved, setSaved] = useKeptState<{ values: Values; replaced: unknown; at: number }>(
    record.keptAs && `${record.keptAs}/last-saved`,
  );
  const [isAwaited, setAwaited] = useState(
    () => !isNew && saved !== undefined && Date.now() - saved.at < LONGEST_LOAD_MS,
  );
  const newer = isAwaited && saved && saved.replaced === loaded ? saved.values : undefined;
  // Once and for all: a version may return, when a colleague puts back what stood there.
  if (isAwaited && !newer) setAwaited(false);
  return {
    stored: newer ?? record.values,
    keepSaved(values: Values) {
      setSaved({ values, replaced: loaded, at: Date.now() });
      setAwaited(true);
    },
    showLoaded: () => setAwaited(false),
  };
}

/** Loads the record again, and waits until it has arrived, has failed to or takes too long. */
function useNextLoad(record: { version: unknown; loaded?: object; reload(): void }) {
  const onEnd = useRef<() => void>(undefined);
  const hasFailed = use(StaleContext);
  useEffect(() => onEnd.current?.(), [record.version, record.loaded]);
  useEffect(() => {
    if (hasFailed) onEnd.current?.();
  }, [hasFailed]);
  return useSteadyCallback(async ({ after }: { after: unknown }) => {
    // A colleague's change may have come by itself, and would not arrive again.
    if (record.version !== after) return;
    await new Promise<void>((resolve) => {
      onEnd.current = resolve;
      setTimeout(resolve, navigator.onLine ? LONGEST_LOAD_MS : 0);
      record.reload();
    });
  });
}
