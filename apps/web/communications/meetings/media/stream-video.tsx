/*
 * Plays the first video track of a stream, muted and mirrored, and attaches again when the stream
 * changes.
 */
import { useEffect, useRef } from 'react';
import { showVideo } from '#communications/media/room/show-video.ts';

/** One's own camera, as in a mirror. */
export function StreamVideo({ stream }: { stream: MediaStream }) {
  const video = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    if (video.current) return showVideo(stream.getVideoTracks()[0], video.current);
  }, [stream]);
  return <video ref={video} className="mirrored" autoPlay muted playsInline />;
}
