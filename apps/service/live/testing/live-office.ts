/*
 * Runs a whole service for a live test, with a temporary data directory and a clock that the test
 * moves, and brings people into its office. They all get a `LiveClient` through `#join` and differ
 * in where their tickets come from. Movements go out through `report`, and `settle` moves the
 * clock so that the other clients hear of them. The clients are kept, to settle them together and
 * to let them leave at the end.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import type { LiveTicket } from '#contracts/office/live.ts';
import type { PublishAnswer } from '#contracts/office/worlds.ts';
import { createTestOffice, TEST_OFFICE } from '#rules/office/test-office.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { issueTicket, type Participant } from '#service/live/connection-tickets.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { RELAY_EVERY_MS } from '#service/live/live-room.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import type { SampleKey } from '#service/sample/people.ts';
import { startServer } from '#service/server.ts';
import type { Service } from '#service/service.ts';
import { copySampleTo } from '#service/testing/finished-sample.ts';
import { MovableClock } from '#service/testing/movable-clock.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { COMPANY, signInTo } from '#service/testing/test-service.ts';
import { LiveClient } from './live-client.ts';

export type Waypoint = readonly [x: number, z: number, floorId?: string];

/**
 * Everybody who approaches as 'guest' is this same actor; `admitGuests` gives each copy an
 * `actorId` of its own.
 */
export const GUEST: Participant = {
  actorId: 'guest-1',
  actorType: 'guest',
  name: 'Visitor',
  credentialId: 'visit-1',
  roles: [],
  permissions: ['world.join'],
};

/** The sample company's small office behind a real port, changed by `edit`. It ends with the test. */
export async function openLiveOffice(edit?: (office: WorldDocument) => void): Promise<LiveOffice> {
  const clock = new MovableClock();
  const dataDirectory = mkdtempSync(join(tmpdir(), 'velkari-live-'));
  await copySampleTo(dataDirectory);
  // Port 0 lets the system pick a free one, so tests can run side by side.
  const { service, close } = await startServer({
    port: 0,
    dataDirectory,
    samplePassword: SAMPLE_PASSWORD,
    clock,
    serveWeb: (_request, response) => response.writeHead(404).end(),
  });
  const office = new LiveOffice(service, clock);
  // Registered before the edit is published, so a failure there is cleaned up too. The directory
  // goes last, once the server that uses it has closed.
  onTestFinished(async () => {
    office.dispose();
    await close();
    rmSync(dataDirectory, { recursive: true });
  });
  if (edit) await office.publish(edit);
  return office;
}

export class LiveOffice {
  readonly service: Service & CompanyContext;
  readonly clock: MovableClock;
  readonly #clients: LiveClient[] = [];
  /**
   * Shared by all clients and never reset, so each one's numbers rise, with gaps: if A, B and A
   * report in turn, A sends 1 and 3, and B sends 2.
   */
  #sequence = 0;

  constructor(service: Service, clock: MovableClock) {
    // With the company's id the service also serves as the `CompanyContext` for `worldsOf` and
    // `liveChannelOf`.
    this.service = { ...service, organizationId: SAMPLE_COMPANY_ID };
    this.clock = clock;
  }

  get version(): number {
    return worldsOf(this.service).get(SAMPLE_STUDIO_ID).version;
  }

  get room() {
    return liveChannelOf(this.service).room(SAMPLE_COMPANY_ID, SAMPLE_STUDIO_ID);
  }

  /** Publishes the small office as `edit` leaves it. */
  async publish(edit: (office: WorldDocument) => void, version = this.version) {
    // Starts from a new test office each time, so the edits of earlier calls do not add up. The
    // version sent is the current one unless a test passes another.
    const snapshot = createTestOffice();
    edit(snapshot);
    const owner = await signInTo(this.service, 'owner');
    const path = `${COMPANY}/worlds/${SAMPLE_STUDIO_ID}/snapshot`;
    return owner.put<PublishAnswer>(path, { version, snapshot });
  }

  /** Somebody on their way in; guests get tickets for the small office, whatever they ask. */
  async approach(who: SampleKey | 'guest' | TestClient, worldId = SAMPLE_STUDIO_ID) {
    // The ticket ignores `worldId`, but the client still names that world in its `session.join`.
    if (who === 'guest') return this.#join(worldId, () => this.#ticketFor(GUEST));
    const browser = typeof who === 'string' ? await signInTo(this.service, who) : who;
    return this.#join(worldId, () => browser.post(`live/${COMPANY}/worlds/${worldId}/ticket`));
  }

  /** The holder of a visit's token, with the tickets that the service gives them. */
  async receive(visitor: TestClient): Promise<LiveClient> {
    const client = await this.#join(SAMPLE_STUDIO_ID, () => visitor.post('live/guest/ticket'));
    await client.until('connected');
    return client;
  }

  /** As many guests as asked for, all at the entrance. */
  async admitGuests(count: number): Promise<{ guest: Participant; client: LiveClient }[]> {
    const guests = [];
    for (let index = 0; index < count; index++) {
      const guest = { ...GUEST, actorId: `one-of-many-${index}` };
      const client = await this.#join(SAMPLE_STUDIO_ID, () => this.#ticketFor(guest));
      guests.push({ guest, client });
    }
    for (const { client } of guests) await client.until('connected');
    return guests;
  }

  async enter(who: SampleKey | 'guest' | TestClient, ...way: Waypoint[]): Promise<LiveClient> {
    const client = await this.approach(who);
    await client.until('connected');
    // Even with no waypoints this settles, which moves the clock by one relay interval.
    await this.walk(client, ...way);
    return client;
  }

  /** Reports each waypoint a second after the one before; afterwards everybody has heard of it. */
  async walk(client: LiveClient, ...way: Waypoint[]): Promise<void> {
    for (const waypoint of way) {
      // Time passes before the first waypoint too: three waypoints take three seconds, and
      // `settle` adds its interval.
      await this.clock.advance(SECOND_MS);
      await this.report(client, waypoint);
    }
    await this.settle();
  }

  /** One movement, with no time passing. */
  report(client: LiveClient, [x, z, floorId = TEST_OFFICE.floorId]: Waypoint): Promise<void> {
    const state = { position: { x, y: 0, z }, rotation: 0, floorId, animation: 'idle' } as const;
    client.send('player.movement', { ...state, sequence: ++this.#sequence });
    // The service has answered by now, but the others may hear of the movement only after
    // `settle`.
    return client.caughtUp();
  }

  /** Lets the service relay what it holds, and every connected page hear it. */
  async settle(): Promise<void> {
    // Someone offline would get no pong, and waiting for it would fail the test.
    const connected = this.#clients.filter(({ isConnected }) => isConnected);
    await Promise.all(connected.map((client) => client.caughtUp()));
    // The round before makes sure that the service has the movements when the clock moves; the
    // round after waits until what it then sent has arrived.
    await this.clock.advance(RELAY_EVERY_MS);
    await Promise.all(connected.map((client) => client.caughtUp()));
  }

  dispose(): void {
    for (const client of this.#clients) client.leave();
  }

  async #join(worldId: string, takeTicket: () => Promise<LiveTicket>): Promise<LiveClient> {
    const client = new LiveClient(this.service.origin, worldId, takeTicket);
    // Kept before joining, so that `dispose` also reaches a client whose join failed.
    this.#clients.push(client);
    await client.join();
    return client;
  }

  async #ticketFor(guest: Participant): Promise<LiveTicket> {
    return issueTicket(this.service, SAMPLE_STUDIO_ID, guest);
  }
}
