import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { isRefusal } from '#core/service/api-error.ts';
import {
  allowReplacing,
  besideColleagues,
  differences,
  type Edits,
  isOvertaken,
  overtaken,
  setAside,
  typedSince,
  undecided,
  withChanges,
  withoutLastSent,
} from './edits.ts';
import { useKeptState } from './use-kept-state.ts';
import { useQuestionBeforeClosing } from './use-question-before-closing.ts';

/** One's own changes, where a colleague's of the same are shown in their place. */
export interface Aside {
  putBack(): void;
  drop(): void;
}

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
  const [aside, keepAside] = useKeptState<Partial<Values>>(keptAs && `${keptAs}/aside`);
  const edits = besideColleagues(kept ?? { changes: {}, mayReplace: [] }, stored);
  const toSend = { ...edits, changes: clean(edits.changes) };
  const isDirty = Object.keys(withChanges(toSend, {}, stored).changes).length > 0;
  useQuestionBeforeClosing(isDirty || aside !== undefined, keptAs);
  const hasMore = useSteadyCallback(
    (sent: Values) => !!typedSince(edits, sent) || !!undecided(aside, edits.changes),
  );
  const insist = (newest: Values) =>
    setEdits((now) => now && allowReplacing(besideColleagues(now, stored), newest));

  function change(more: Partial<Values>) {
    setEdits((now) => withChanges(now && besideColleagues(now, stored), more, stored));
  }

  const shownAside: Aside | undefined = aside && {
    putBack() {
      change(aside);
      keepAside(undefined);
    },
    drop: () => keepAside(undefined),
  };

  return {
    values: { ...stored, ...edits.changes },
    isDirty,
    isOvertaken: () => isOvertaken(toSend, stored),
    change,
    drop() {
      setEdits(undefined);
      keepAside(undefined);
    },
    /** Than was `sent`: typed since, or still aside. */
    hasMore,
    /** For forms that say themselves what stands there: from now on, it may be replaced. */
    insist,
    aside: shownAside,
    /** After a conflict: what a colleague has made of the same is shown, and one's own kept aside. */
    showTheirs: useSteadyCallback((newest: Values) => {
      const split = setAside(besideColleagues(toSend, newest), newest);
      if (Object.keys(split.aside).length === 0) return;
      setEdits(split.edits);
      keepAside((before) => ({ ...before, ...split.aside }));
    }),

    /** Refuses to write over what a colleague has made of the same since. */
    async save<Answer>(newest: Values, send: (changes: Partial<Values>) => Promise<Answer>) {
      if (isOvertaken(toSend, newest)) throw overtaken();
      const sent = { ...newest, ...edits.changes };
      insist(sent);
      try {
        const answer = await send(differences(toSend.changes, newest));
        // Whoever left the page meanwhile and came back may have typed on.
        setEdits((now) => now && typedSince(now, sent));
        keepAside((now) => undecided(now, edits.changes));
        return answer;
      } catch (failure) {
        if (isRefusal(failure)) setEdits((now) => now && withoutLastSent(now));
        throw failure;
      }
    },
  };
}
