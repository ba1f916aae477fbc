import { useEffect, useState } from 'react';
import { Latest } from './latest.ts';

/** A late-answer guard whose run also ends when the component goes away. */
export function useLatest(): Latest {
  const [latest] = useState(() => new Latest());
  useEffect(() => () => latest.cancel(), [latest]);
  return latest;
}
