import { useKeptState } from './use-kept-state.ts';
import { useQuestionBeforeClosing } from './use-question-before-closing.ts';

/** `useKeptState` for a field that begins empty. The browser asks before what is typed there is lost. */
export function useKeptText(key: string) {
  const [text = '', setText] = useKeptState<string>(key);
  useQuestionBeforeClosing(text.trim() !== '', key);
  return [text, setText] as const;
}
