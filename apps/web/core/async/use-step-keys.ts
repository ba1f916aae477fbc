import { useState } from 'react';
import { useKeptPlace } from '#core/kit/forms/use-kept-state.ts';
import { type StepKeys, stepKeys } from './step-keys.ts';

const kept = new Map<string, StepKeys>();

/**
 * `stepKeys` for several requests that make one thing. With a name, as for `useKeptState`, they
 * outlast the component: whoever looks elsewhere after a failure and tries again goes on with it.
 */
export function useStepKeys(keptAs?: string): StepKeys {
  const [own] = useState(stepKeys);
  const place = useKeptPlace(keptAs);
  if (!place) return own;
  const keys = kept.get(place) ?? own;
  kept.set(place, keys);
  return keys;
}
