/*
 * Draws the people of a meeting from the peers in the panel's store. While nobody shares a screen,
 * equal tiles fill the measured space, in the size that `fitTiles` finds. Once somebody does, the
 * first screen takes the stage, and the other screens and all the faces share a strip beside it.
 */
import { useCallback, useState } from 'react';
import { VideoTile } from '#communications/meetings/media/video-tile.tsx';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import {
  communicationsPanelStore,
  type MeetingPeer,
} from '#world/state/communications-panel-store.ts';
import { fitTiles } from './tile-layout.ts';

const GAP_PX = 8;

/** Everybody alike, until somebody presents: then the screen takes the room. */
export function MeetingStage() {
  const text = useMeetingText();
  const peers = communicationsPanelStore((state) => state.peers);
  // Oneself last: among the faces, and among the screens, the others' are the ones to watch.
  const inOrder = peers.toSorted((one, other) => Number(one.local) - Number(other.local));
  // The sort is stable, so others keep the store's order, and one's own screen presents only when
  // nobody else shares.
  const [presenter, ...alsoSharing] = inOrder.filter(({ screen }) => screen);
  if (!presenter) return <Gallery peers={inOrder} />;
  return (
    <div className="meeting-stage">
      <div className="meeting-presenting">
        <VideoTile key={presenter.identity} peer={presenter} screen />
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls */}
        <section className="meeting-strip" aria-label={text('cmGroupHere')} tabIndex={0}>
          {alsoSharing.map((peer) => (
            <VideoTile key={`screen ${peer.identity}`} peer={peer} screen />
          ))}
          {[presenter, ...inOrder.filter((peer) => peer !== presenter)].map((peer) => (
            <VideoTile key={peer.identity} peer={peer} />
          ))}
        </section>
        <NamedReaction peers={peers} />
      </div>
    </div>
  );
}

function Gallery({ peers }: { peers: MeetingPeer[] }) {
  const [room, setRoom] = useState({ width: 0, height: 0 });
  // The stable callback keeps one observer across renders; a new function each time would detach
  // and observe again. It measures the outer element, not the gallery whose size follows from the
  // result.
  const measure = useCallback((stage: HTMLDivElement) => {
    const observer = new ResizeObserver(([entry]) => entry && setRoom(entry.contentRect));
    observer.observe(stage);
    return () => observer.disconnect();
  }, []);
  const { columns, width, height } = fitTiles(peers.length, room.width, room.height, GAP_PX);
  // Room for the columns and the gaps between them: 3 tiles of 200px need 3 * 208 - 8 = 616px.
  const style = {
    '--tile-width': `${width}px`,
    '--tile-height': `${height}px`,
    inlineSize: columns * (width + GAP_PX) - GAP_PX,
    gap: GAP_PX,
  };
  return (
    <div ref={measure} className="meeting-stage">
      <div className="meeting-gallery" style={style}>
        {peers.map((peer) => (
          <VideoTile key={peer.identity} peer={peer} />
        ))}
      </div>
    </div>
  );
}

/** The sender's own tile may be scrolled out of the strip. */
function NamedReaction({ peers }: { peers: readonly MeetingPeer[] }) {
  // Nothing is drawn once the sender has gone from the peers. The key on `at` mounts a new element
  // for each later reaction.
  const reaction = communicationsPanelStore((state) => state.reaction);
  const sender = peers.find(({ identity }) => identity === reaction?.identity);
  return (
    sender && (
      <p key={reaction?.at} className="meeting-cheer" aria-hidden="true">
        <span>{reaction?.emoji}</span> <bdi>{sender.name}</bdi>
      </p>
    )
  );
}
