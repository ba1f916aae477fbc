/*
 * Shows the title of the meeting that is over, the reason, and two ways on: back to the meeting or
 * away from it. The meeting comes from the panel's loaded detail, which may be empty.
 */
import { Maximize2, X } from 'lucide-react';
import { useClosedText } from '#communications/meetings/lobby/use-closed-text.ts';
import { closedBecause } from '#communications/meetings/meeting-rules.ts';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { returnToMeeting, showMeeting } from '#communications/meetings/session/meeting-session.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import './meeting-pill.css';

/** Why a meeting is over for somebody whose panel was closed: they might go on talking. */
export function FarewellPill() {
  const text = useMeetingText();
  const closedText = useClosedText();
  useFocusReturn();
  const meeting = usePanel().detail.data;
  // Falsy both without meeting data and when the meeting gives no reason for being closed; the
  // text then falls back to `cmWasDropped`. The alert role lets screen readers announce it.
  const reason = meeting && closedBecause(meeting);
  return (
    <section className="vk-glass meeting-pill" aria-label={meeting?.title}>
      <p>
        <b dir="auto">{meeting?.title}</b>
        <small role="alert">{reason ? closedText(reason) : text('cmWasDropped')}</small>
      </p>
      <IconButton label={text('cmReturn')} icon={<Maximize2 />} onClick={returnToMeeting} />
      <IconButton label={text('cmDismiss')} icon={<X />} onClick={() => showMeeting(null)} />
    </section>
  );
}
