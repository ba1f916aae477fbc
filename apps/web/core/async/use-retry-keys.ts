import { useState } from 'react';
import { retryKeys } from './retry-keys.ts';

/** `retryKeys` that last as long as the component. */
export function useRetryKeys() {
  return useState(retryKeys)[0];
}
