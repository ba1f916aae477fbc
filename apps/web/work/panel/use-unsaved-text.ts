import { create } from 'zustand';
import { useWorkspace } from '#core/session/workspace.tsx';

const useUnsavedTexts = create<Record<string, string | undefined>>(() => ({}));

/** What was typed into a task outlasts its panel, which a look at a subtask already replaces. */
export function useUnsavedText(taskId: string, field: 'name' | 'description' | 'comment') {
  const key = `${useWorkspace().me.user.id} ${taskId} ${field}`;
  const text = useUnsavedTexts((texts) => texts[key]);
  const discard = () => useUnsavedTexts.setState({ [key]: undefined });
  return {
    text,
    type: (typed: string) => useUnsavedTexts.setState({ [key]: typed }),
    discard,
    /** What was typed while the write was under way is not saved by it, and stays. */
    markSaved() {
      if (useUnsavedTexts.getState()[key] === text) discard();
    },
  };
}
