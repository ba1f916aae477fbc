import { Maximize2, PhoneOff } from 'lucide-react';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { SourceButton } from '#communications/meetings/room/control-bar.tsx';
import { useRoomLine } from '#communications/meetings/room/use-room-line.ts';
import { leaveMeeting } from '#communications/meetings/session/meeting-session.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';

/** The meeting while its panel is closed. */
export function MeetingPill() {
  const text = useMeetingText();
  const { api, detail, isWaiting, surface } = usePanel();
  const line = useRoomLine();
  const knocking = detail.data?.participants.find(({ admission }) => admission === 'waiting');
  const news = knocking ? text('cmAsksToJoin', { name: knocking.name }) : line;
  const open = () => communicationsPanelStore.setState({ open: true, view: 'meetings' });
  return (
    <section className="vk-glass meeting-pill" aria-label={detail.data?.title}>
      <p>
        <b dir="auto">{detail.data?.title}</b>
        <small role="status">{isWaiting ? text('cmWaitingTitle') : news}</small>
      </p>
      {!isWaiting && surface !== 'world' && <SourceButton kind="microphone" />}
      <IconButton label={text('cmReturn')} icon={<Maximize2 />} onClick={open} />
      <IconButton
        className="meeting-leave"
        label={text('cmLeave')}
        icon={<PhoneOff />}
        onClick={() => leaveMeeting(api)}
      />
    </section>
  );
}
