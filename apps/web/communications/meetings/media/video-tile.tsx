/*
 * Draws one participant's tile: their camera, the first letter of their name, or, with screen set,
 * what they present. The peer prop decides which of these appears, while the video itself comes
 * from meetingMedia.attach and reactions come from the panel store.
 */
import { Maximize, MicOff } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { avatarColor } from '#core/kit/avatar-rules.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { FullViewHeader, useFullView } from '#core/kit/overlay/full-view.tsx';
import { classNames } from '#core/kit/styles/class-names.ts';
import {
  communicationsPanelStore,
  type MeetingPeer,
} from '#world/state/communications-panel-store.ts';
import './video-tile.css';

export function VideoTile({ peer, screen = false }: { peer: MeetingPeer; screen?: boolean }) {
  const text = useMeetingText();
  const { identity, name, local } = peer;
  // Called for camera tiles too, since hooks cannot be conditional; only a screen tile receives
  // the ref and props.
  const { ref, props, enter, exit } = useFullView<HTMLElement>();
  // Spreading the name splits it by code point, so a first character made of two UTF-16 units
  // stays whole. An empty name simply leaves the circle blank.
  return (
    <figure
      className={classNames('meeting-tile', screen && 'is-screen', peer.speaking && 'is-speaking')}
      style={{ '--avatar-bg': avatarColor(identity) }}
      {...(screen && { ref, ...props })}
    >
      {screen && <FullViewHeader name={`${name} · ${text('cmLivePresentation')}`} onBack={exit} />}
      {screen || peer.camera ? (
        <TrackVideo identity={identity} kind={screen ? 'screen' : 'camera'} local={local} />
      ) : (
        <span className="meeting-initial" aria-hidden="true">
          {[...name][0]?.toUpperCase()}
        </span>
      )}
      {screen ? (
        <IconButton label={text('cmFullscreenPresentation')} icon={<Maximize />} onClick={enter} />
      ) : (
        <Reaction identity={identity} name={name} />
      )}
      <figcaption>
        {!peer.microphone && <MicOff role="img" aria-label={text('cmMicOff')} />}
        <bdi>{name}</bdi>
        {local && ` · ${text('chatYou')}`}
        {peer.quality === 'poor' && <em>{text('cmWeakConnection')}</em>}
      </figcaption>
    </figure>
  );
}

function TrackVideo(props: { identity: string; kind: 'camera' | 'screen'; local: boolean }) {
  const { identity, kind, local } = props;
  const video = useRef<HTMLVideoElement>(null);
  // Not read in the effect: as a dependency it makes attach run again when the store's revision
  // changes while identity and kind stay the same.
  const revision = communicationsPanelStore((panel) => panel.revision);
  useEffect(() => {
    if (video.current) return meetingMedia.attach(identity, kind, video.current);
  }, [identity, kind, revision]);
  // One's own shared screen is left unmirrored, or its text would read backwards.
  const className = local && kind === 'camera' ? 'mirrored' : undefined;
  return <video ref={video} className={className} autoPlay muted playsInline />;
}

function Reaction({ identity, name }: { identity: string; name: string }) {
  // The store holds one reaction at a time. For other peers the selector stays false, so their
  // tiles do not render again.
  const shown = communicationsPanelStore(
    ({ reaction }) => reaction?.identity === identity && reaction,
  );
  // Keyed by its time, so that the same emoji sent again mounts a new element.
  return (
    shown && (
      <span key={shown.at} className="meeting-reaction" role="status">
        <span className="vk-visually-hidden">{name}: </span>
        {shown.emoji}
      </span>
    )
  );
}
