import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { isRefusal } from '#core/service/api-error.ts';
import {
  allowReplacing,
  besideColleagues,
  differences,
  type Edits,
  isOvertaken,
  overtaken,
  typedSince,
  withChanges,
  withoutLastSent,
} from './edits.ts';
import { useKeptState } from './use-kept-state.ts';
import { useQuestionBeforeClosing } from './use-question-before-closing.ts';

/**
 * Unsaved changes to what is `stored`, kept as in `useKeptState`. What colleagues change beside them
 * is shown and stays. `clean` gives what is sent of what was typed.
 */
export function useEdits<Values extends object>(
  keptAs: string | undefined,
  stored: Values,
  clean = (typed: Partial<Values>) => typed,
) {
  const [kept, setEdits] = useKeptState<Edits<Values>>(keptAs);
  const edits = besideColleagues(kept ?? { changes: {}, mayReplace: [] }, stored);
  const toSend = { ...edits, changes: clean(edits.changes) };
  const isDirty = Object.keys(withChanges(toSend, {}, stored).changes).length > 0;
  useQuestionBeforeClosing(isDirty, keptAs);
  const hasTypedSince = useSteadyCallback((sent: Values) => !!typedSince(edits, sent));
  const insist = (newest: Values) =>
    setEdits((now) => now && allowReplacing(besideColleagues(now, stored), newest));

  return {
    values: { ...stored, ...edits.changes },
    isDirty,
    isOvertaken: () => isOvertaken(toSend, stored),
    change: (more: Partial<Values>) =>
      setEdits((now) => withChanges(now && besideColleagues(now, stored), more, stored)),
    drop: () => setEdits(undefined),
    hasTypedSince,
    /** From now on they may replace what stands there. */
    insist,

    /** Refuses to write over what a colleague has made of the same since. */
    async save<Answer>(newest: Values, send: (changes: Partial<Values>) => Promise<Answer>) {
      if (isOvertaken(toSend, newest)) throw overtaken();
      const sent = { ...newest, ...edits.changes };
      insist(sent);
      try {
        const answer = await send(differences(toSend.changes, newest));
        // Whoever left the page meanwhile and came back may have typed on.
        setEdits((now) => now && typedSince(now, sent));
        return answer;
      } catch (failure) {
        if (isRefusal(failure)) setEdits((now) => now && withoutLastSent(now));
        throw failure;
      }
    },
  };
}
