import { useState } from 'react';

/**
 * A copy to type in, taken anew when the office's value changes. By value, not identity: any edit
 * makes every object of the document a new one.
 */
export function useLocalCopy<Value>(source: Value): [Value, (copy: Value) => void] {
  const taken = JSON.stringify(source);
  const [state, setState] = useState({ taken, copy: source });
  if (state.taken !== taken) setState({ taken, copy: source });
  return [state.copy, (copy) => setState({ taken, copy })];
}
