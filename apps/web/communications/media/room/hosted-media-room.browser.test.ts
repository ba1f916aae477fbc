/*
 * Tests how a hosted room mutes, replaces and withdraws a microphone, with publishing replaced by
 * a stub. Each test gets the library's track from the stub's first call and then acts on it
 * directly, which stands for what the service or the library would do.
 */
import { LocalParticipant, LocalTrack } from 'livekit-client';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { idleTrack, nextTask } from '#communications/media/testing/scripted-room.ts';
import { HostedMediaRoom } from './hosted-media-room.ts';

/** With the library's own track, which it does not list: so it is while it reconnects. */
async function publishMicrophone() {
  const publish = vi.spyOn(LocalParticipant.prototype, 'publishTrack').mockResolvedValue(Object());
  const onEvent = vi.fn();
  const room = new HostedMediaRoom({ audience: 'open', onEvent });
  onTestFinished(() => room.disconnect());
  const media = idleTrack('audio');
  await room.publish('microphone', media);
  const track = publish.mock.calls[0]?.[0];
  if (!(track instanceof LocalTrack)) throw new Error('No track was published.');
  // The stub makes no connection, so the track is given a sender by hand; it needs one to replace
  // its media.
  track.sender = new RTCPeerConnection().addTransceiver('audio').sender;
  const wasWithdrawn = () => onEvent.mock.calls.some(([{ type }]) => type === 'withdrawn');
  return { room, media, track, wasWithdrawn };
}

afterEach(() => void vi.restoreAllMocks());

test('muting holds while the library reconnects, against the service, and for the next device', async () => {
  const { room, media, track } = await publishMicrophone();
  await room.setMuted('microphone', true);
  expect([media.enabled, track.isMuted]).toEqual([false, true]);
  // This goes past `room.setMuted`, as the service would. The track notices that the person still
  // wants silence and mutes again, for which the next task leaves time.
  await track.unmute();
  await nextTask();
  expect(media.enabled).toBe(false);

  const next = idleTrack('audio');
  const replaced = room.publish('microphone', next);
  // Checked before awaiting: the new device must be silent before the library can begin to send
  // it.
  expect(next.enabled).toBe(false);
  await replaced;
  expect(track.mediaStreamTrack).toBe(next);
  expect(next.enabled).toBe(false);
});

test('a track is withdrawn when the service mutes it, not when one does so oneself', async () => {
  const { room, track, wasWithdrawn } = await publishMicrophone();
  // The two changes overlap, so both must count as one's own until each has finished.
  await Promise.all([room.setMuted('microphone', true), room.setMuted('microphone', false)]);
  expect(wasWithdrawn()).toBe(false);
  await track.mute();
  expect(wasWithdrawn()).toBe(true);
});

test('the library mutes an unplugged device: nothing is withdrawn, and the next is heard', async () => {
  const { room, media, track, wasWithdrawn } = await publishMicrophone();
  // Stopping sets `readyState` to 'ended', by which an unplugged device is told from muting by the
  // service.
  media.stop();
  await track.mute();
  await room.publish('microphone', idleTrack('audio'));
  expect(wasWithdrawn()).toBe(false);
  expect([track.isMuted, track.mediaStreamTrack.enabled]).toEqual([false, true]);
});
