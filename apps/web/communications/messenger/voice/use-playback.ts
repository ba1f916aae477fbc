/*
 * Wraps an audio element in state that a player can draw: whether it plays and how far it is. The
 * element's own events set that state, so it stays right however playback began or stopped. Clips
 * on the same page agree through a window event, by which a starting clip makes the others pause.
 */
import { useEffect, useId, useRef, useState } from 'react';
import { tolerate } from '#communications/media/tolerate.ts';

const PLAY_EVENT = 'velkari:voice-play';

/** Drives the `audio` element that `audioProps` is spread on. Only one clip plays at a time. */
export function usePlayback() {
  const id = useId();
  const audio = useRef<HTMLAudioElement>(null);
  const [isPlaying, setPlaying] = useState(false);
  const [positionMs, setPositionMs] = useState(0);

  useEffect(() => {
    const element = audio.current;
    if (!isPlaying || !element) return;
    // Reads the position on every frame for smooth movement, since the element's own time events
    // come only a few times a second.
    let frame = requestAnimationFrame(function follow() {
      setPositionMs(element.currentTime * 1000);
      frame = requestAnimationFrame(follow);
    });
    // A clip hears its own announcement too, hence the comparison of ids.
    const giveWay = (event: Event) => {
      if (event instanceof CustomEvent && event.detail?.id !== id) element.pause();
    };
    window.addEventListener(PLAY_EVENT, giveWay);
    return () => {
      cancelAnimationFrame(frame);
      window.removeEventListener(PLAY_EVENT, giveWay);
      // This cleanup also runs on an ordinary pause. An element that has left the page would go on
      // sounding, so it is stopped here.
      if (!element.isConnected) element.pause();
    };
  }, [isPlaying, id]);

  function toggle() {
    if (audio.current?.paused) void tolerate('Playing a voice note', audio.current.play());
    else audio.current?.pause();
  }

  function seek(milliseconds: number) {
    if (audio.current) audio.current.currentTime = milliseconds / 1000;
    // Set by hand because no frame loop follows the element while it is paused.
    setPositionMs(milliseconds);
  }

  const audioProps = {
    ref: audio,
    preload: 'metadata',
    onPlay() {
      window.dispatchEvent(new CustomEvent(PLAY_EVENT, { detail: { id } }));
      setPlaying(true);
    },
    onPause() {
      setPlaying(false);
      setPositionMs((audio.current?.currentTime ?? 0) * 1000);
    },
    onEnded: () => seek(0),
    onError: () => setPlaying(false),
  };
  return { audio, audioProps, isPlaying, positionMs, toggle, seek };
}
