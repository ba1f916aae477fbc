/*
 * Gives each visit status the tone it is shown in.
 */
import type { Tone } from '#core/kit/styles/tone.ts';

export const VISIT_STATUS_TONES: Readonly<Record<string, Tone>> = {
  requested: 'warning',
  approved: 'info',
  active: 'success',
  ended: 'muted',
  denied: 'danger',
  revoked: 'danger',
};
