import { useEffect, useRef, useState } from 'react';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';

const PAUSE_MS = 300;

/**
 * The text of a search box. It becomes `query` once the typing rests, or at once by `submit`, and
 * follows a `query` that is changed elsewhere, such as by the browser's "Back".
 */
export function useSearchText(query: string, onSettled: (query: string) => void) {
  const [text, setText] = useState(query);
  // The box's own text coming back must not undo what was typed since.
  const known = useRef(query);
  const wanted = text.trim();

  const submit = useSteadyCallback(() => {
    if (wanted === known.current) return;
    known.current = wanted;
    onSettled(wanted);
  });

  useEffect(() => {
    if (known.current === query) return;
    known.current = query;
    setText(query);
  }, [query]);

  useEffect(() => {
    if (wanted === known.current) return;
    const timer = setTimeout(submit, PAUSE_MS);
    return () => clearTimeout(timer);
  }, [wanted, submit]);

  return { text, setText, submit };
}
