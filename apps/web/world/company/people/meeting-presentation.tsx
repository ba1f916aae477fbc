/*
 * Shows the screen that somebody shares in a meeting, or a hint with a way to the meetings when
 * there is none to show. usePresenter decides from the communications panel and the live session
 * whether this place shows a screen and whose it is. Presentation then asks meetingMedia for that
 * peer's picture by identity and ties it to a video element.
 */
import { Maximize, MonitorOff } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { FullViewHeader, useFullView } from '#core/kit/overlay/full-view.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { joinParts } from '#world/page/labels.ts';
import { openArea } from '#world/page/navigation/destinations.ts';
import { showsMeetingScreen } from '#world/scene/office/meeting-screen-rules.ts';
import {
  communicationsPanelStore,
  type MeetingPeer,
} from '#world/state/communications-panel-store.ts';
import { PEOPLE_TEXTS } from './people-texts.ts';

interface PresentationProps {
  worldId: string;
  roomId: string | null | undefined;
}

export function MeetingPresentationView(place: PresentationProps) {
  const text = useTexts(PEOPLE_TEXTS);
  const presenter = usePresenter(place);
  if (presenter) return <Presentation presenter={presenter} />;
  return (
    <div className="velkari-row">
      <MonitorOff />
      <p className="vk-lead">{text('cmNoPresentationRoom')}</p>
      <PrimaryButton onClick={() => openArea('meetings')}>{text('openMeetings')}</PrimaryButton>
    </div>
  );
}

function usePresenter({ worldId, roomId }: PresentationProps): MeetingPeer | undefined {
  const { meeting, peers, connection } = communicationsPanelStore();
  // Two connections have to be up, the meeting's and the office's. The rule also gets the world
  // and room of this place, of the viewer and of the meeting. Without a meeting or a session those
  // values are undefined and admitted is false.
  const isShown = useLiveStore((live) =>
    showsMeetingScreen({
      connected: connection === 'connected' && live.connection === 'connected',
      admitted: meeting?.self?.admission === 'admitted',
      world: worldId,
      room: roomId,
      viewerWorld: live.session?.worldId,
      viewerRoom: live.session?.roomId,
      meetingWorld: meeting?.worldId,
      meetingRoom: meeting?.roomId,
    }),
  );
  // If several peers share a screen, the first in the order of peers is shown. Undefined leads to
  // the hint.
  return isShown ? peers.find(({ screen }) => screen) : undefined;
}

function Presentation({ presenter: { identity, name } }: { presenter: MeetingPeer }) {
  const text = useTexts(PEOPLE_TEXTS);
  const fullView = useFullView<HTMLDivElement>();
  const video = useRef<HTMLVideoElement>(null);
  const revision = communicationsPanelStore((panel) => panel.revision);
  const title = joinParts(name, text('cmLivePresentation'));

  // The effect does not read revision, but lists it so that the video is attached anew when the
  // panel's revision changes and the identity does not. What attach returns is handed to React as
  // the cleanup, which runs before the next attach and on unmount.
  useEffect(() => {
    if (video.current) return meetingMedia.attach(identity, 'screen', video.current);
  }, [identity, revision]);

  return (
    <div>
      <div ref={fullView.ref} className="velkari-presentation" {...fullView.props}>
        <FullViewHeader name={title} onBack={fullView.exit} />
        <video ref={video} aria-label={title} autoPlay playsInline muted />
      </div>
      <div className="velkari-row">
        <p>{title}</p>
        <SecondaryButton size="sm" icon={<Maximize />} onClick={fullView.enter}>
          {text('cmFullscreen')}
        </SecondaryButton>
      </div>
    </div>
  );
}
