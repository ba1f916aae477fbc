/*
 * Measures how late movements reach the others when 200 people share one office, once without
 * voice and once with it. Each run starts a server of its own on an empty data directory, clears
 * the sample office into a bare hall, and sends one order per person to a forked crowd. The crowd
 * connects with the tickets in those orders and sends back a single number, the delay.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { issueVoiceGrant } from '#service/areas/voice/voice-rooms.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { issueTicket, type Participant } from '#service/live/connection-tickets.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { startServer } from '#service/server.ts';
import { HALL, type WalkerOrder } from '#tests/support/figures/crowd/walker.ts';
import type { Figure } from '#tests/support/figures/figure.ts';

const PEOPLE = 200;
const CROWD_PROGRAM = new URL('../support/figures/crowd/walk.ts', import.meta.url);

/** How late others see a step (95th percentile) when half a crowd talks, and when none has voice. */
export async function measure(): Promise<Figure[]> {
  const baseline = await movementDelayMs({ withVoice: false });
  const value = await movementDelayMs({ withVoice: true });
  return [{ name: 'live.crowd', value, unit: 'ms', baseline }];
}

async function movementDelayMs({ withVoice }: { withVoice: boolean }): Promise<number> {
  const dataDirectory = mkdtempSync(join(tmpdir(), 'velkari-crowd-'));
  // Port 0 lets the system choose a free one. The walkers learn the address from `origin` in their
  // orders.
  const { service, close } = await startServer({
    port: 0,
    dataDirectory,
    samplePassword: 'a password for measuring',
    serveWeb: (_request, response) => response.writeHead(404).end(),
  });
  // In a process of its own, so that its work is not counted as the service's.
  const crowd = fork(CROWD_PROGRAM);
  try {
    const company = { ...service, organizationId: SAMPLE_COMPANY_ID };
    // The hall has to be ready before the orders go out, since the crowd may start to join as soon
    // as it has them.
    clearHall(company);
    crowd.send(Array.from({ length: PEOPLE }, (_, index) => orderFor(company, index, withVoice)));
    // A message arrives as an array holding the delay. A crowd that dies first only disconnects,
    // which gives an empty array and so the error below, where waiting for the message alone would
    // never end.
    const [delayMs] = await Promise.race([once(crowd, 'message'), once(crowd, 'disconnect')]);
    if (typeof delayMs !== 'number') throw new Error('The crowd ended without a result.');
    return delayMs;
  } finally {
    // The order matters: the crowd goes first, then the service, and the directory is removed only
    // when the service no longer uses it.
    crowd.kill();
    await close();
    rmSync(dataDirectory, { recursive: true });
  }
}

function clearHall(company: CompanyContext): void {
  const room = liveChannelOf(company).room(SAMPLE_COMPANY_ID, SAMPLE_STUDIO_ID);
  const { document } = room.layout;
  // Rooms and furniture are taken out and every floor gets the size of the hall. The player limit
  // is raised to the size of the crowd, so that it turns nobody away.
  room.publish({
    ...document,
    floors: document.floors.map((floor) => ({ ...floor, bounds: { x: 0, z: 0, ...HALL } })),
    rooms: [],
    entities: [],
    settings: { ...document.settings, maxPlayers: PEOPLE },
  });
}

function orderFor(company: CompanyContext, index: number, withVoice: boolean): WalkerOrder {
  // A fresh id for each person, used for the credential as well, keeps the 200 apart.
  const actorId = crypto.randomUUID();
  const person: Participant = {
    actorId,
    actorType: 'human',
    name: `Person ${index}`,
    credentialId: actorId,
    roles: [],
    permissions: ['world.join'],
  };
  // With voice, all 200 get a grant but only even indexes talk, which makes 100 speakers. The
  // ticket and the grant are issued for the same person and office.
  return {
    origin: company.origin,
    office: { organizationId: SAMPLE_COMPANY_ID, worldId: SAMPLE_STUDIO_ID },
    ticket: issueTicket(company, SAMPLE_STUDIO_ID, person),
    voice: withVoice
      ? { grant: issueVoiceGrant(company, SAMPLE_STUDIO_ID, person), talks: index % 2 === 0 }
      : undefined,
  };
}
