import { useState } from 'react';
import { useWorkRunner } from '#core/async/use-work-runner.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { differences } from '#core/kit/forms/use-versioned-form.ts';

const NOTHING = {};

/**
 * A form over stored values. Fields that nobody has touched follow what is loaded, so a reload
 * takes nothing typed away, and does not hide that the form was saved. These records have no
 * version, so a save first asks for the newest values: a colleague's other fields are not undone.
 */
export function useStoredForm<Values extends Record<string, string>>(
  stored: Values,
  fetchNewest: () => Promise<Values>,
  onSaved: () => void,
  /** Names the record, as for `useKeptState`. */
  keptAs: string,
) {
  const { run, busy, error } = useWorkRunner(onSaved);
  const [typed = NOTHING as Partial<Values>, setTyped] = useKeptState<Partial<Values>>(keptAs);
  // Shown until it has come back with the stored values.
  const [sent, setSent] = useState<{ values: Values; over: string } | null>(null);
  const loaded = JSON.stringify(stored);
  const current = { ...stored, ...(sent?.over === loaded && sent.values) };
  const values = { ...current, ...typed };
  useQuestionBeforeClosing(Object.keys(differences(typed, current)).length > 0, keptAs);
  return {
    busy,
    error,
    isSaved: sent !== null && typed === NOTHING && !error,
    field: <Name extends keyof Values>(name: Name) => ({
      value: values[name],
      onChange: (value: Values[Name]) => setTyped({ ...typed, [name]: value }),
    }),
    save(send: (values: Values) => Promise<unknown>) {
      return run(async () => {
        await send({ ...(await fetchNewest()), ...typed });
        // Here, because the form itself may have gone meanwhile.
        setTyped((now) => (now === typed ? undefined : now));
        setSent({ values: { ...current, ...typed }, over: loaded });
      });
    },
  };
}
