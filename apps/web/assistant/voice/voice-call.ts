/*
 * Runs one voice call from microphone to hang-up. Connecting opens the microphone, offers a media
 * path, starts a session through the transport, applies its answer and then starts the watching
 * timers. Provider messages arrive on the data channel and change the shared voice store, which
 * the view of the call can follow. One abort signal ties everything together: releasing the call
 * aborts it, and each resource registers its own clean-up there. Ending is reported through the
 * callback given to the constructor.
 */
import type { VoiceTransport } from '#assistant/voice-session.ts';
import { type EndedBy, voiceSessionStore } from '#assistant/voice-store.ts';
import { followMeetings } from '#communications/media/meeting/meetings-in-tabs.ts';
import type { VoiceRequest, VoiceStats } from '#contracts/assistant/voice.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';
import { logger } from '#core/kit/logger.ts';
import { MediaPath } from './media-path.ts';
import { MicMeter } from './mic-meter.ts';
import { type CallMicrophone, microphoneState, openCallMicrophone } from './microphone.ts';
import { handleProviderEvent, loggedStepOf, readProviderEvent } from './provider-events.ts';

const HEARTBEAT_MS = 15_000;

/** One call. All that it opens is tied to its lifetime, also what arrives after its end. */
export class VoiceCall {
  readonly #transport: VoiceTransport;
  readonly #end: (by: EndedBy) => void;
  /**
   * A controller aborts once and for good, so a released call cannot be connected again; a new
   * call needs a new instance.
   */
  readonly #lifetime = new AbortController();
  readonly #signal = this.#lifetime.signal;
  readonly #meter = new MicMeter();
  /**
   * Running totals since the call began; each heartbeat sends them along.
   */
  readonly #counts = { turns: 0, replies: 0 };
  #sessionId = '-';

  /** `end` is called only while this is the running call. */
  constructor(transport: VoiceTransport, end: (by: EndedBy) => void) {
    this.#transport = transport;
    this.#end = end;
  }

  /** Rejects when the call fails, and when it was released meanwhile. */
  async connect(request: VoiceRequest): Promise<void> {
    const signal = this.#signal;
    signal.throwIfAborted();
    // Whoever answers a colleague talks with them alone. Within a meeting, one may ask for her anew.
    void followMeetings(signal, (isInMeeting) => isInMeeting && this.#end('user'));
    const microphone = await openCallMicrophone();
    this.#holdMicrophone(microphone);
    const path = new MediaPath(microphone.stream, signal);
    // Listening starts before the offer is made, so no early message is missed, and the signal
    // removes the listener at release.
    path.channel.addEventListener('message', ({ data }) => this.#hear(data), { signal });

    const offer = await path.peer.createOffer();
    await path.peer.setLocalDescription(offer);
    // Checked after the local steps so that a call released by now does not start a session on the
    // server.
    signal.throwIfAborted();
    const answer = await this.#transport.start({ ...request, sdp: offer.sdp ?? '' });
    // This comes straight after the start, before anything else can fail: a session that arrives
    // after the release is ended at once and the connecting stops here.
    this.#holdSession(answer.sessionId);
    await path.peer.setRemoteDescription({ type: 'answer', sdp: answer.sdpAnswer });
    signal.throwIfAborted();
    voiceSessionStore.setState({ agentName: answer.agent.name });

    await path.whenOpen();
    signal.throwIfAborted();
    // Timers and meter start only once the channel is open, so the time limit does not count the
    // connecting.
    this.#watch(path, microphone, answer.maxSeconds);
    this.voiceLog('listening');
    voiceSessionStore.setState({ phase: 'listening' });
  }

  releaseCall(): void {
    this.#lifetime.abort();
  }

  voiceLog(step: string, data: unknown = ''): void {
    // Off unless the stored flag is '1'. It is read on every call, so it can be switched during a
    // call.
    if (deviceStorage.getItem('velkari:voice-debug') !== '1') return;
    console.info('[ailune-voice]', this.#sessionId, step, data);
  }

  /** For what has just arrived: after the call's end it is let go at once, and the start stops. */
  #untilReleased(letGo: () => void): void {
    if (this.#signal.aborted) letGo();
    this.#signal.throwIfAborted();
    // A listener added after the abort would never run, which is why the aborted case is handled
    // above.
    this.#signal.addEventListener('abort', letGo);
  }

  #holdMicrophone({ stream, device }: CallMicrophone): void {
    const tracks = stream.getAudioTracks();
    // Registered before anything else is done with the stream, so the device is let go even if a
    // later step throws.
    this.#untilReleased(() => {
      for (const track of stream.getTracks()) track.stop();
    });
    const followMute = ({ muted }: { muted: boolean }) => {
      for (const track of tracks) track.enabled = !muted;
    };
    // The subscription reports later changes only, so a mute chosen before the microphone opened
    // is applied here first.
    followMute(voiceSessionStore.getState());
    this.#untilReleased(voiceSessionStore.subscribe(followMute));
    // The call is ended first and the error set afterwards, so that the lost microphone is the
    // last phase written here.
    const onLost = () => {
      this.voiceLog('mic_ended');
      this.#end('remote');
      voiceSessionStore.setState({ phase: 'error', error: 'MIC_LOST' });
    };
    // Stopping a track from the page fires no 'ended' event, so a normal release is not taken for
    // a lost device.
    for (const track of tracks) track.addEventListener('ended', onLost, { signal: this.#signal });
    this.voiceLog('mic_open', { device, tracks: tracks.map(({ readyState }) => readyState) });
  }

  #holdSession(sessionId: string): void {
    this.#sessionId = sessionId;
    this.#untilReleased(() => {
      // The service ends a call without heartbeats by itself.
      this.#transport.end(sessionId).catch((failure) => logger.debug('Not hung up', failure));
    });
    this.voiceLog('session_created');
  }

  #hear(data: unknown): void {
    const event = readProviderEvent(data);
    if (!event) return;
    if (event.type === 'input_audio_buffer.speech_started') this.#counts.turns++;
    if (event.type === 'response.created') this.#counts.replies++;
    const step = loggedStepOf(event);
    if (step) this.voiceLog(step, event.transcript?.length);
    // The updater form hands over the state of this moment, so events that follow each other
    // closely build on one another's changes.
    voiceSessionStore.setState((state) => handleProviderEvent(state, event));
  }

  #watch(path: MediaPath, microphone: CallMicrophone, maxSeconds: number): void {
    const signal = this.#signal;
    this.#meter.startMicMeter(microphone.stream, signal, () => this.voiceLog('mic_silent'));
    const heartbeat = setInterval(() => void this.#beat(path, microphone), HEARTBEAT_MS);
    // The limit comes in seconds and the timer takes milliseconds: 600 becomes 600000.
    const timeLimit = setTimeout(() => this.#end('time_limit'), maxSeconds * 1000);
    this.#untilReleased(() => {
      clearInterval(heartbeat);
      clearTimeout(timeLimit);
    });
    const endIfBroken = () => path.isBroken && this.#end('remote');
    path.peer.addEventListener('connectionstatechange', endIfBroken, { signal });
  }

  async #beat(path: MediaPath, microphone: CallMicrophone): Promise<void> {
    const callStats: VoiceStats = {
      ...(await path.stats()),
      ...this.#counts,
      mic: microphoneState(microphone),
      level: this.#meter.takeLevel(),
      device: microphone.device,
    };
    // Collecting the statistics takes time, and the call may have been released meanwhile; no
    // heartbeat is sent after that.
    if (this.#signal.aborted) return;
    await this.#transport.heartbeat(this.#sessionId, callStats).catch((failure) => {
      // Only a 404, a session the server does not know, ends the call. Other failures are passed
      // over and the next beat tries again.
      if (failure?.status === 404 && !this.#signal.aborted) this.#end('remote');
    });
  }
}
