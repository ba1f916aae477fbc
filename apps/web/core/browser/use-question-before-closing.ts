import { useEffect } from 'react';

/** Other pages of the application keep what is unsaved; a reload or a closed tab would lose it. */
export function useQuestionBeforeClosing(isUnsaved: boolean): void {
  useEffect(() => {
    if (!isUnsaved) return;
    const hold = (event: Event) => event.preventDefault();
    window.addEventListener('beforeunload', hold);
    return () => window.removeEventListener('beforeunload', hold);
  }, [isUnsaved]);
}
