import { useEffect, useRef } from 'react';

/** One's own camera, as in a mirror. */
export function StreamVideo({ stream }: { stream: MediaStream }) {
  const video = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    const element = video.current;
    if (!element) return;
    element.srcObject = stream;
    return () => {
      element.srcObject = null;
    };
  }, [stream]);
  return <video ref={video} className="mirrored" autoPlay muted playsInline />;
}
