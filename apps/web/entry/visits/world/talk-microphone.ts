import { spatialVoice, voiceStore } from '#communications/media/spatial-voice.ts';

let wasMuted = false;

/** Who takes a visitor is heard, as with any call. */
export function openForTalk(): void {
  const { enabled, muted, context } = voiceStore.getState();
  if (context === 'private' || (enabled && !muted)) return;
  wasMuted = true;
  void (enabled ? spatialVoice.setMuted(false) : spatialVoice.enable({ publish: true }));
}

/** The office does not go on listening. */
export function muteAfterTalks(): void {
  if (wasMuted) void spatialVoice.setMuted(true);
  wasMuted = false;
}
