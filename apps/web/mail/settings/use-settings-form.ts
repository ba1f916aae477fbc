/*
 * Keeps the edited values of a settings form in state, and merges a save's answer with whatever
 * was typed while it was under way.
 */
import { useState } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { useSettingsText } from './settings-texts.ts';

/** Holds what was loaded and edited. Each save's answer takes its place. */
export function useSettingsForm<Values extends object>(
  loaded: Values,
  send: (values: Values) => Promise<Values>,
) {
  const { t } = useSettingsText();
  // Only the first `loaded` counts; a later one doesn't replace the edits.
  const [values, setValues] = useState(loaded);
  const { run, busy, error, notice } = useAction();

  const change = (changes: Partial<Values>) => setValues((before) => ({ ...before, ...changes }));

  function save(): void {
    const keepTypedSince = (saved: Values) =>
      setValues((now) => {
        const keys = Object.keys(now) as (keyof Values)[];
        // `values` is what was sent, `now` what stands in the form. If footer 'x' was sent and
        // became 'y' before the answer came, the footer stays 'y' and the other fields take the
        // saved values.
        const typed = keys.filter((key) => now[key] !== values[key]);
        return { ...saved, ...Object.fromEntries(typed.map((key) => [key, now[key]])) };
      });
    void run(() => send(values), { onDone: keepTypedSince, notice: t('saved') });
  }

  return { values, change, save, busy, error, notice };
}
