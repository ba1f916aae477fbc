import { useRef, useState } from 'react';
import { useLocation } from 'react-router';
import { differences } from '#core/kit/forms/edits.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { hasCode } from '#core/service/api-error.ts';
import type { Problem } from '#support/settings/kit/lines.tsx';
import { useSettingsAction } from '#support/settings/kit/use-settings-action.ts';
import { mergedChoices } from './merged-choices.ts';
import { recordSaver, type SaveCalls, type SettingsRecord } from './record-saver.ts';

export interface FormOutcomes {
  onClose(): void;
  /** With what the record now says, as far as that is known. */
  onSaved(saved?: object): void;
  onConflict(): void;
  /** The save failed after the form was closed. */
  onLateFailure(failure: unknown): void;
}

export interface RecordFormProps<Row> extends FormOutcomes {
  /** Null for a new one. */
  record: Row | null;
  /** All that there are when the form opens. */
  listed: readonly Row[];
}

interface Edits<Values> {
  changes: Partial<Values>;
  /** The record as it was when they began: a colleague may have changed it since. */
  over: SettingsRecord | null;
  /** After a conflict, what they were made to: in lists, only the difference is one's own. */
  madeTo?: Values;
}

type Problems<Values> = Partial<Record<keyof Values, Problem>>;

interface FormRules<Values, Body> {
  /** What a new record is made for, where its form begins in several ways. */
  about?: string;
  calls: SaveCalls<NoInfer<Body>>;
  initial: Values;
  problemsOf(values: NoInfer<Values>): Problems<NoInfer<Values>>;
  bodyOf(values: NoInfer<Values>): Body;
}

/** Problems show from the first attempt to save, and nothing is sent while there is one. */
export function useRecordForm<Values extends object, Body extends object>(
  { record, listed, onClose, onSaved, onConflict, onLateFailure }: RecordFormProps<SettingsRecord>,
  { about, calls, initial, problemsOf, bodyOf }: FormRules<Values, Body>,
) {
  const { pathname } = useLocation();
  const keptAs = `settings/${record?.id ?? about ?? pathname}`;
  const [edits, keep] = useKeptState<Edits<Values>>(keptAs);
  const values = { ...initial, ...changesOver(initial, edits) };
  const isBegun = Object.keys(differences(values, initial)).length > 0;
  useQuestionBeforeClosing(isBegun, keptAs);
  const [isTried, setTried] = useState(false);
  const action = useSettingsAction(onLateFailure);
  const [send] = useState(() => recordSaver(calls, edits?.over ?? record, listed));
  const problems: Problems<Values> = isTried ? problemsOf(values) : {};
  const change = (more: Partial<Values>) =>
    keep((now) => ({
      over: now?.over ?? record,
      changes: { ...changesOver(initial, now), ...more },
    }));
  const isGivenUp = useRef(false);
  /** What is kept after giving up belongs to a form that was opened since. */
  const settle = (next: (now: Edits<Values>) => Edits<Values> | undefined) =>
    keep((now) => (isGivenUp.current ? now : now && next(now)));

  async function save() {
    try {
      const body = bodyOf(values);
      await send(body);
      // Who looked elsewhere and came back may have typed on: that waits for the next save.
      settle((now) => (now === edits ? undefined : { ...now, over: null }));
      onSaved(body);
    } catch (failure) {
      if (!hasCode(failure, 'VERSION_CONFLICT')) throw failure;
      // It lies over the newest version when it is opened again.
      settle((now) => {
        const changes = differences(changesOver(initial, now), initial);
        return { changes, over: null, madeTo: initial };
      });
      onConflict();
    }
  }

  function submit() {
    setTried(true);
    const isSound = !Object.values(problemsOf(values)).some(Boolean);
    if (isSound && !action.busy) void action.run('save', save);
  }

  /** To be spread on the field that edits this value. */
  const field = <Key extends keyof Values>(key: Key) => ({
    value: values[key],
    onChange: (value: Values[Key]) => change({ [key]: value } as unknown as Partial<Values>),
    problem: problems[key],
  });

  const busy = action.busy !== null;
  // What seemed to fail may have been saved, too: the list has to show it, or it is made again.
  const close = action.error ? onSaved : onClose;
  function giveUp() {
    isGivenUp.current = true;
    keep(undefined);
    close();
  }
  const form = { values, problems, change, field, submit, isBegun };
  return { ...form, onClose: giveUp, busy, error: action.error };
}

function changesOver<Values extends object>(
  initial: Values,
  edits: Edits<Values> | undefined,
): Partial<Values> {
  if (!edits?.madeTo) return edits?.changes ?? {};
  const { changes, madeTo } = edits;
  const over = (Object.keys(changes) as (keyof Values)[]).map((name) => [
    name,
    mergedChoices(changes[name], madeTo[name], initial[name]) ?? changes[name],
  ]);
  return Object.fromEntries(over);
}

/** Of a record only the fields that its form has: counts and ids are not sent back. */
export function startingValues<Values extends object>(
  blank: Values,
  record: NoInfer<Values> | null,
): Values {
  const keys = Object.keys(blank) as (keyof Values)[];
  return Object.fromEntries(keys.map((key) => [key, (record ?? blank)[key]])) as Values;
}
