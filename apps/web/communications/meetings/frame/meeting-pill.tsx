/*
 * Keeps a running or awaited meeting in reach as a small bar with its title, one line of news and
 * the most needed controls. The panel context supplies the meeting and the waiting state, and the
 * panel store supplies the connection and the person's own sources.
 */
import { Maximize2, PhoneOff } from 'lucide-react';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { SourceButton } from '#communications/meetings/room/control-bar.tsx';
import { useKnock } from '#communications/meetings/room/use-knock.ts';
import { useRoomLine } from '#communications/meetings/room/use-room-line.ts';
import { leaveMeeting, returnToMeeting } from '#communications/meetings/session/meeting-session.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import './meeting-pill.css';

/** The meeting while its panel is closed. Nothing is sent that it does not show. */
export function MeetingPill() {
  const text = useMeetingText();
  const { api, detail, isWaiting, surface, recordingNews } = usePanel();
  useFocusReturn();
  const line = useRoomLine();
  const isConnected = communicationsPanelStore(({ connection }) => connection === 'connected');
  // The host goes on reading it, but whoever is cut off has to know that first.
  const hasStopped = isConnected && recordingNews === 'cmRecordingStopped';
  // A knock goes before a stopped recording, and that before the line of the room. While
  // reconnecting, `hasStopped` is false, so the room's line is shown unless somebody knocks.
  const news = useKnock()?.line ?? (hasStopped ? text(recordingNews) : line);
  // Relies on the person's own entry standing first. With no peers, the camera and screen buttons
  // are left out.
  const self = communicationsPanelStore(({ peers }) => peers[0]);
  // Camera and screen have a button only while they are on; the microphone's does not depend on
  // its state.
  return (
    <section className="vk-glass meeting-pill" aria-label={detail.data?.title}>
      <p>
        <b dir="auto">{detail.data?.title}</b>
        <small role="status">{isWaiting ? text('cmWaitingTitle') : news}</small>
      </p>
      {!isWaiting && surface !== 'world' && <SourceButton kind="microphone" />}
      {self?.camera && <SourceButton kind="camera" />}
      {self?.screen && <SourceButton kind="screen" />}
      <IconButton label={text('cmReturn')} icon={<Maximize2 />} onClick={returnToMeeting} />
      <IconButton
        className="meeting-leave"
        label={text('cmLeave')}
        icon={<PhoneOff />}
        onClick={() => leaveMeeting(api)}
      />
    </section>
  );
}
