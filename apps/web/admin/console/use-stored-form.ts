import { useEffect, useEffectEvent, useState } from 'react';
import { useWorkRunner } from '#core/async/use-work-runner.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';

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
  const [sent, setSent] = useState<{ typed: Partial<Values>; over: string } | null>(null);
  const isSent = sent?.typed === typed;
  const forgetSent = useEffectEvent(() => {
    if (isSent) setTyped(undefined);
  });
  useEffect(() => () => forgetSent(), []);
  const loaded = JSON.stringify(stored);
  // Once what was sent has come back, the stored values speak again.
  const unsaved = isSent && sent.over !== loaded ? {} : typed;
  const values = { ...stored, ...unsaved };
  return {
    busy,
    error,
    isSaved: isSent && !error,
    field: <Name extends keyof Values>(name: Name) => ({
      value: values[name],
      onChange: (value: Values[Name]) => setTyped({ ...unsaved, [name]: value }),
    }),
    save(send: (values: Values) => Promise<unknown>) {
      setTyped(unsaved);
      return run(
        async () => send({ ...(await fetchNewest()), ...unsaved }),
        () => setSent({ typed: unsaved, over: loaded }),
      );
    },
  };
}
