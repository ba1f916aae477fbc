import { useEffect, useState } from 'react';

export type Answer<Value> = { value: Value } | { failure: unknown };

/**
 * What `ask` comes to, null until then; a new `ask` asks anew. For pages that decide by the
 * failure itself, or that a reload must not disturb. Everything else takes `useResource`.
 */
export function useAnswer<Value>(ask?: () => Promise<Value>): Answer<Value> | null {
  const [settled, setSettled] = useState<{ ask: unknown; answer: Answer<Value> }>();

  useEffect(() => {
    if (!ask) return;
    const question = new AbortController();
    const settle = (answer: Answer<Value>) => {
      if (!question.signal.aborted) setSettled({ ask, answer });
    };
    ask().then(
      (value) => settle({ value }),
      (failure: unknown) => settle({ failure }),
    );
    return () => question.abort();
  }, [ask]);

  return settled && settled.ask === ask ? settled.answer : null;
}
