import { useEffect, useState } from 'react';

/** State that returns to null by itself; another value starts the time again. */
export function useFleeting<Value>(lifeMs: number) {
  const [value, setValue] = useState<Value | null>(null);
  useEffect(() => {
    if (value === null) return;
    const timer = setTimeout(() => setValue(null), lifeMs);
    return () => clearTimeout(timer);
  }, [value, lifeMs]);
  return [value, setValue] as const;
}
