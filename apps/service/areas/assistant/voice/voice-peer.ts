import type { VoiceOffer } from '#contracts/assistant/voice.ts';
import { VoiceScript } from './voice-script.ts';

// Sound travels as µ-law at 8 kHz, which needs no encoder: one byte a sample, 0x7f and 0xff silent.
const FRAME_MS = 20;
const FRAME_BYTES = 160;
const TONE = Buffer.from(
  Array.from({ length: FRAME_BYTES }, (_, at) => (at % 20 < 10 ? 0xc0 : 0x40)),
);
const SILENCE = Buffer.alloc(FRAME_BYTES, 0xff);
const isLoudSample = (sample: number) => (sample & 0x7f) < 0x40;

/**
 * Stands in for the voice provider, on the loopback address. Gives the answer to the offer, closes
 * with `lifetime`, and aborts it when the page hangs up.
 */
export async function openVoicePeer(
  { sdp, locale }: VoiceOffer,
  lifetime: AbortController,
): Promise<string> {
  const { MediaStreamTrack, RTCPeerConnection, RtpHeader, RtpPacket, usePCMU } = await import(
    'werift'
  );
  const { signal } = lifetime;
  signal.throwIfAborted();
  const peer = new RTCPeerConnection({
    // Or it would ask a public server for its address.
    iceLite: true,
    iceServers: [],
    iceUseIpv4: false,
    iceUseIpv6: false,
    iceAdditionalHostAddresses: ['127.0.0.1'],
    iceInterfaceAddresses: { udp4: '127.0.0.1' },
    bundlePolicy: 'max-bundle',
    codecs: { audio: [usePCMU()] },
  });
  signal.addEventListener('abort', () => void peer.close());
  const voice = new MediaStreamTrack({ kind: 'audio' });

  let isLoud = false;
  peer.onTrack.subscribe((track) =>
    track.onReceiveRtp.subscribe(({ payload }) => {
      isLoud ||= payload.some(isLoudSample);
    }),
  );

  function talk(script: VoiceScript): void {
    script.greet();
    let frame = 0;
    const timer = setInterval(() => {
      const header = new RtpHeader({
        sequenceNumber: frame & 0xffff,
        timestamp: frame * FRAME_BYTES,
      });
      voice.writeRtp(new RtpPacket(header, script.step(isLoud) ? TONE : SILENCE));
      isLoud = false;
      frame++;
    }, FRAME_MS);
    signal.addEventListener('abort', () => clearInterval(timer));
  }

  peer.onDataChannel.subscribe((channel) =>
    channel.stateChanged.subscribe((state) => {
      if (state === 'closed') lifetime.abort();
      if (state !== 'open' || signal.aborted) return;
      talk(
        new VoiceScript(
          locale,
          (event) => channel.readyState === 'open' && channel.send(JSON.stringify(event)),
        ),
      );
    }),
  );

  // Without the offer's candidates: nothing is sent to an address found in a request.
  await peer.setRemoteDescription({
    type: 'offer',
    sdp: sdp.replace(/^a=candidate.*\r?\n?/gm, ''),
  });
  peer.addTrack(voice);
  await peer.setLocalDescription(await peer.createAnswer());
  return peer.localDescription?.sdp ?? '';
}
