import { useCallback, useLayoutEffect, useRef } from 'react';

/** Stays the same function and calls the newest `callback`: for the handlers of memoised rows. */
export function useSteadyCallback<Input extends unknown[], Result>(
  callback: (...input: Input) => Result,
): (...input: Input) => Result {
  const newest = useRef(callback);
  useLayoutEffect(() => {
    newest.current = callback;
  });
  return useCallback((...input) => newest.current(...input), []);
}
