// Watches what the page opens, so that tests can measure sound and count what was left behind.
import { SIGNALLING_PATH } from '#contracts/communications/media-signalling.ts';

/**
 * The constructors are wrapped when this module loads, so it has to load before the code it
 * watches; an instance made earlier is not in these lists.
 */
const connections = instancesOf('RTCPeerConnection');
const sockets = instancesOf('WebSocket');
const contexts = instancesOf('AudioContext');
const captured: MediaStreamTrack[] = [];
const timers = new Set<unknown>();

for (const method of ['getUserMedia', 'getDisplayMedia'] as const) {
  const capture = navigator.mediaDevices[method].bind(navigator.mediaDevices);
  navigator.mediaDevices[method] = async (constraints?: MediaStreamConstraints) => {
    const stream = await capture(constraints);
    // Recorded after the request has succeeded, so a refused one adds nothing. Stopped tracks stay
    // in the list and are sorted out by `liveCaptures`.
    captured.push(...stream.getTracks());
    return stream;
  };
}

for (const kind of ['Timeout', 'Interval'] as const) {
  // The originals are taken before they are replaced below; looked up later, the wrappers would
  // call themselves.
  const [start, clear] = [window[`set${kind}`].bind(window), window[`clear${kind}`].bind(window)];
  Reflect.set(
    window,
    `set${kind}`,
    (run: (...values: unknown[]) => void, ms = 0, ...values: unknown[]) => {
      const id = start(() => {
        // A timeout is done once it fires, while an interval counts until it is cleared. The
        // callback can use `id` because the browser never runs it before `start` has returned.
        if (kind === 'Timeout') timers.delete(id);
        run(...values);
      }, ms);
      timers.add(id);
      return id;
    },
  );
  // Browsers draw the ids of timeouts and intervals from one pool, so a single set serves both,
  // whichever of the two functions clears them.
  Reflect.set(window, `clear${kind}`, (id: number) => {
    timers.delete(id);
    clear(id);
  });
}

export const liveCaptures = () => captured.filter(({ readyState }) => readyState === 'live');

/** Only what there is: a page that has left everything gives an empty record. */
export function leftovers(): Record<string, number> {
  // Sockets count while connecting or open, and just those to the signalling path. Two live tracks
  // and one pending timer give { tracks: 2, timers: 1 }.
  const counts = {
    tracks: liveCaptures().length,
    elements: document.querySelectorAll('audio').length,
    timers: timers.size,
    connections: openConnections().length,
    sockets: sockets.filter(
      (each) => each.url.endsWith(SIGNALLING_PATH) && each.readyState < each.CLOSING,
    ).length,
    audioContexts: contexts.filter(({ state }) => state !== 'closed').length,
  };
  return Object.fromEntries(Object.entries(counts).filter(([, count]) => count > 0));
}

export const connectionsMade = () => connections.length;

/** One that is still open stays, to be found as a leftover. */
export function forgetClosedConnections(): void {
  // Changed in place, because the proxy keeps adding to this very array. The open ones are picked
  // out before the splice empties it.
  connections.splice(0, connections.length, ...openConnections());
}

/** The kinds of the tracks that arrive, whether or not anything plays them. */
export function arrivingKinds(): string[] {
  const transceivers = openConnections().flatMap((connection) => connection.getTransceivers());
  // A transceiver that also sends is left out. Duplicates stay: two voices and a picture give
  // audio, audio, video.
  const receiving = transceivers.filter(({ currentDirection }) => currentDirection === 'recvonly');
  return receiving.map(({ receiver }) => receiver.track.kind).sort();
}

export const soundEnergyHeard = () => audioStatistic('inbound-rtp', 'totalAudioEnergy');
export const soundPacketsSent = () => audioStatistic('outbound-rtp', 'packetsSent');

/**
 * The statistics add up over the life of a connection, so a test compares two readings. A closed
 * connection drops out of the sum, which can then fall.
 */
async function audioStatistic(type: string, field: string): Promise<number> {
  const reports = await Promise.all(openConnections().map((connection) => connection.getStats()));
  let sum = 0;
  for (const report of reports) {
    report.forEach((entry) => {
      if (entry.type === type && entry.kind === 'audio') sum += entry[field] ?? 0;
    });
  }
  return sum;
}

function openConnections(): RTCPeerConnection[] {
  return connections.filter(({ signalingState }) => signalingState !== 'closed');
}

function instancesOf<Name extends 'RTCPeerConnection' | 'WebSocket' | 'AudioContext'>(name: Name) {
  const instances: InstanceType<(typeof window)[Name]>[] = [];
  // A proxy catches `new` alone, so constants such as WebSocket.OPEN and `instanceof` work as
  // before.
  window[name] = new Proxy(window[name], {
    construct(target, parameters) {
      const instance = Reflect.construct(target, parameters);
      instances.push(instance);
      return instance;
    },
  });
  return instances;
}
