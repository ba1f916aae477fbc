/*
 * Puts the state of the meeting into one line of text, from the followed meeting and the panel's
 * store. A connection that is not up, then a call still ringing, each replace the whole line.
 */
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { communicationsLabel, connectedCountLabel } from '#communications/notices/labels.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';

/** How the meeting stands, in a few words. */
export function useRoomLine(): string {
  const language = useLanguage();
  const text = useMeetingText();
  const meeting = usePanel().detail.data;
  const connection = communicationsPanelStore((state) => state.connection);
  const count = communicationsPanelStore(({ peers }) => peers.length);
  // With no peers this compares undefined with false, so an empty room does not claim a muted
  // microphone.
  const isSilent = communicationsPanelStore(({ peers }) => peers[0]?.microphone === false);
  if (connection !== 'connected') return communicationsLabel('connection', connection, language);
  if (meeting?.callStatus === 'ringing') return text('cmCalling', { name: meeting.title });
  // Absent parts are filtered out before joining, so no separator stands alone.
  return [
    // On a phone the line's end may be cut off.
    communicationsLabel('state', meeting?.recordingState, language),
    connectedCountLabel(count, language),
    isSilent && text('cmMicOff'),
    meeting?.locked && text('cmLocked'),
  ]
    .filter(Boolean)
    .join(' · ');
}
