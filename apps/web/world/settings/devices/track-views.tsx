/*
 * Shows a live media track, as a level bar for sound or as a picture for video. Both views take
 * null for "no track yet" and tie their resources to the track through an effect, so a new track
 * releases the old one's.
 */
import { useEffect, useRef, useState } from 'react';
import { SoundLevel } from '#communications/media/devices/sound-level.ts';
import { showVideo } from '#communications/media/room/show-video.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import './devices.css';

const WINDOW_SAMPLES = 512;
/** Ordinary speech then fills about half of the bar. */
const SPEECH_GAIN = 4;

export function LevelMeter({ track, label }: { track: MediaStreamTrack | null; label?: string }) {
  const { t } = useWorldText();
  const [percent, setPercent] = useState(0);

  useEffect(() => {
    if (!track) return;
    const level = new SoundLevel(track, WINDOW_SAMPLES);
    let frame = requestAnimationFrame(function measure() {
      // A reading of 0.1 gives 0.4 and so 40 percent; from 0.25 upwards the bar stays at 100.
      setPercent(Math.round(Math.min(1, level.read() * SPEECH_GAIN) * 100));
      frame = requestAnimationFrame(measure);
    });
    return () => {
      // The pending frame is cancelled first, so that no measurement reads a disposed level.
      cancelAnimationFrame(frame);
      level.dispose();
      setPercent(0);
    };
  }, [track]);

  return (
    // biome-ignore lint/a11y/useSemanticElements: the built-in meter cannot be styled alike in all browsers
    <div
      className="velkari-level"
      role="meter"
      aria-label={label ?? t('micLevel')}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent}
    >
      <i style={{ inlineSize: `${percent}%` }} />
    </div>
  );
}

export function CameraPreview({ track }: { track: MediaStreamTrack | null }) {
  const { t } = useWorldText();
  const video = useRef<HTMLVideoElement>(null);

  useEffect(() => {
    // What `showVideo` returns serves as the effect's cleanup.
    if (video.current) return showVideo(track, video.current);
  }, [track]);

  return (
    <video
      ref={video}
      className="velkari-camera-preview"
      aria-label={t('cameraPreviewLabel')}
      autoPlay
      muted
      playsInline
    />
  );
}
