/*
 * Shows a tile for each video in the voice store, with a dismissible notice above them when the
 * devices failed. The list holds which tile is large and passes that down, while each tile handles
 * its own full view. The picture does not pass through React: a tile hands its video element to
 * `spatialVoice`, which attaches the stream to it.
 */
import { Maximize, Maximize2, Minimize2, ScreenShare, Video, X } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { spatialVoice, voiceStore } from '#communications/media/spatial-voice.ts';
import type { VoiceVideo } from '#communications/media/voice/voice-store.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { FullViewHeader, useFullView } from '#core/kit/overlay/full-view.tsx';
import { useLiveStore } from '#core/live/live-store.ts';
import { useHudText } from '#world/page/hud/hud-texts.ts';
import { joinParts } from '#world/page/labels.ts';
import { HUDDLE_ERROR_KEYS } from '#world/state/voice-tables.ts';
import './huddle-videos.css';

/** The cameras and screens of the people within earshot, and one's own. */
export function HuddleVideos() {
  const { t } = useHudText();
  const videos = voiceStore((voice) => voice.videos);
  const errorKey = voiceStore(({ mediaError }) => HUDDLE_ERROR_KEYS[mediaError ?? '']);
  // One id for the whole list, so at most one tile is large. Enlarging a second tile shrinks the
  // first.
  const [largeId, setLargeId] = useState<string | null>(null);
  // Set during rendering, so React renders again at once with null. Without this, the section
  // would keep `data-large` after the large video ended, with no large tile in it.
  if (largeId && !videos.some(({ id }) => id === largeId)) setLargeId(null);
  // An error is shown even without videos, for instance when the very first camera fails to start.
  if (videos.length === 0 && !errorKey) return null;

  return (
    <section
      className="velkari-huddle"
      aria-label={t('huddleVideo')}
      data-large={largeId ? '' : undefined}
    >
      {errorKey && (
        <p className="vk-glass velkari-pill" role="status">
          {t(errorKey)}
          <IconButton
            size="sm"
            label={t('huddleDismiss')}
            icon={<X />}
            onClick={() => voiceStore.setState({ mediaError: null })}
          />
        </p>
      )}
      {videos.map((video) => (
        <HuddleVideoTile
          key={video.id}
          video={video}
          large={video.id === largeId}
          onToggle={() => setLargeId(video.id === largeId ? null : video.id)}
        />
      ))}
    </section>
  );
}

interface HuddleVideoTileProps {
  video: VoiceVideo;
  large: boolean;
  onToggle(): void;
}

function HuddleVideoTile({
  video: { id, actorId, kind, local },
  large,
  onToggle,
}: HuddleVideoTileProps) {
  const { t } = useHudText();
  const liveName = useLiveStore(
    ({ players }) => Object.values(players).find((player) => player.actorId === actorId)?.name,
  );
  // Somebody who is no longer among the live players, or not yet, may still have a video, and then
  // gets the general name.
  const name = local ? t('huddleYou') : (liveName ?? t('huddleSomeone'));
  const label = joinParts(name, t(kind === 'screen' ? 'huddleScreen' : 'huddleCamera'));
  const fullView = useFullView<HTMLElement>();
  const player = useRef<HTMLVideoElement>(null);
  // What `attachVideo` returns is the effect's cleanup, so the old video is released before
  // another id is attached, and on unmount.
  useEffect(
    () => (player.current ? spatialVoice.attachVideo(id, player.current) : undefined),
    [id],
  );

  // `|| undefined` leaves the attribute out. A plain false would be written as "false", and a
  // style that asks for the attribute would still match.
  return (
    <figure
      ref={fullView.ref}
      className="velkari-huddle-tile"
      data-kind={kind}
      data-local={local || undefined}
      data-large={large || undefined}
      {...fullView.props}
    >
      <FullViewHeader name={label} onBack={fullView.exit} />
      <video ref={player} aria-label={label} autoPlay playsInline muted />
      <figcaption onDoubleClick={(event) => event.stopPropagation()}>
        {kind === 'screen' ? <ScreenShare /> : <Video />}
        <bdi>{name}</bdi>
        <IconButton
          size="sm"
          label={t(large ? 'huddleShrink' : 'huddleExpand')}
          icon={large ? <Minimize2 /> : <Maximize2 />}
          onClick={onToggle}
        />
        <IconButton
          size="sm"
          label={t('cmFullscreen')}
          icon={<Maximize />}
          onClick={fullView.enter}
        />
      </figcaption>
    </figure>
  );
}
