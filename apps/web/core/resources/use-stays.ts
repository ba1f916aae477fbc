import { useEffect, useState } from 'react';
import { useInterval } from '#core/async/use-interval.ts';
import { followPage, isSomethingEntered } from '#core/browser/entered.ts';

const LOOK_AGAIN_MS = 500;

/**
 * For what is offered only while a setting or a state says so, and in which somebody may type: it
 * stays when that changes, until what was entered is sent or given up. The service refuses to save it.
 */
export function useStays(isOffered: boolean): boolean {
  const [isShown, setShown] = useState(isOffered);
  useEffect(followPage, []);
  const stays = isOffered || (isShown && isSomethingEntered());
  if (stays !== isShown) setShown(stays);
  useInterval(
    () => setShown(isOffered || isSomethingEntered()),
    stays && !isOffered ? LOOK_AGAIN_MS : null,
  );
  return stays;
}
