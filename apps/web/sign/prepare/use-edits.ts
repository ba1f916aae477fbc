import {
  allowReplacing,
  differences,
  type Edits,
  isOvertaken,
  overtaken,
  withChanges,
} from '#core/kit/forms/edits.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';

/**
 * Unsaved changes to what is `stored`, kept as in `useKeptState`. What colleagues change beside them
 * is shown and stays. `clean` gives what is sent of what was typed.
 */
export function useEdits<Values extends object>(
  key: string,
  stored: Values,
  clean = (typed: Partial<Values>) => typed,
) {
  const [edits = { changes: {}, mayReplace: [{}] }, setEdits] = useKeptState<Edits<Values>>(key);
  const typed = edits.changes;
  const isDirty = Object.keys(differences(clean(typed), stored)).length > 0;
  useQuestionBeforeClosing(isDirty, key);
  return {
    values: { ...stored, ...typed },
    isDirty,
    change: (more: Partial<Values>) => setEdits(withChanges(edits, more, stored)),
    drop: () => setEdits(undefined),
    /** From now on they may replace what stands there. */
    insist: (newest: Values) => setEdits((now) => now && allowReplacing(now, newest)),

    /** Refuses to write over what a colleague has made of the same since. */
    async save<Answer>(newest: Values, send: (changes: Partial<Values>) => Promise<Answer>) {
      const changes = clean(typed);
      if (isOvertaken({ changes, mayReplace: edits.mayReplace }, newest)) throw overtaken();
      const sent = allowReplacing(edits, changes);
      setEdits(sent);
      const answer = await send(differences(changes, newest));
      // Whoever left the page meanwhile and came back may have typed on.
      setEdits((now) => (now === sent ? undefined : now));
      return answer;
    },
  };
}
