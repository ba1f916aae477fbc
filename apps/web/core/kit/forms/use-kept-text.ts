import { differences } from './edits.ts';
import { useKeptState } from './use-kept-state.ts';
import { useQuestionBeforeClosing } from './use-question-before-closing.ts';

/** `useKeptState` for a field that begins empty. The browser asks before what is typed there is lost. */
export function useKeptText(key: string) {
  const [text = '', setText] = useKeptState<string>(key);
  useQuestionBeforeClosing(text.trim() !== '', key);
  return [text, setText] as const;
}

/** The same for a form that makes something new and begins as `blank`. */
export function useKeptFields<Draft extends object>(key: string | undefined, blank: Draft) {
  const [draft = blank, setDraft] = useKeptState<Draft>(key);
  const isBegun = Object.keys(differences<Draft>(draft, blank)).length > 0;
  useQuestionBeforeClosing(isBegun, key);
  return {
    draft,
    /** For its dialog, which then asks before it closes. */
    isBegun,
    change: (changes: Partial<Draft>) => setDraft((now = blank) => ({ ...now, ...changes })),
    drop: () => setDraft(undefined),
    /** The page may have been left since, and something else begun there: that stays. */
    dropSent: () => setDraft((now) => (now === draft ? undefined : now)),
  };
}
