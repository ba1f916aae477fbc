import { useEffect, useRef } from 'react';
import { useLocation, useNavigate } from 'react-router';

/**
 * For a record that opens beside its list: the browser's "Back" closes it, however many were looked
 * at, and closing it takes that step back. One that a link has opened has no list behind it, so the
 * address then has to `forget` it.
 */
export function useRecordStep(isOpen: boolean) {
  const { key, state } = useLocation();
  const navigate = useNavigate();
  const left = useRef('');
  useEffect(() => {
    if (left.current !== key) left.current = '';
  }, [key]);

  function close(forget: () => void): void {
    if (!state?.besideList) forget();
    // The way back takes a moment, in which Escape may be pressed again.
    else if (left.current !== key) void navigate(-1);
    left.current = key;
  }
  const step = isOpen ? { replace: true, state } : { replace: false, state: { besideList: true } };
  return { step, close };
}
