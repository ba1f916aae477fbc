/*
 * Turns the reason why a reader cannot join into display text; 'ended' is answered before the
 * lookup because the table has no entry for it.
 */
import type { ClosedReason } from '#communications/meetings/meeting-rules.ts';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';

const CLOSED_TEXTS = {
  declined: 'cmCallWasDeclined',
  missed: 'cmCallWasMissed',
  hungUp: 'cmCallIsOver',
  cancelled: 'cmWasCancelled',
  denied: 'cmWasDenied',
  removed: 'cmWasRemoved',
} as const;

export function useClosedText(): (reason: ClosedReason) => string {
  const text = useMeetingText();
  return (reason) => (reason === 'ended' ? text('cmErrMeetingEnded') : text(CLOSED_TEXTS[reason]));
}
