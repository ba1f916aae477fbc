import { encoded } from '#contracts/calling/api-paths.ts';
import type { LiveTicket } from '#contracts/office/live.ts';
import { askEarly, takeEarly } from '#core/service/early-answers.ts';
import { productApi } from '#core/service/product-api.ts';

/** Sent for at the click, so that the way into an office never waits for its realtime channel. */
export function askForTicketEarly(org: string, world: string): void {
  askEarly(ticketPath(org, world), (path) =>
    productApi.http.response(path, {
      method: 'POST',
      headers: { 'Idempotency-Key': crypto.randomUUID() },
      body: '{}',
    }),
  );
}

/** Undefined when there is none, or none that fits: an ordinary one is then asked for. */
export async function takeEarlyTicket(
  org: string,
  world: string,
  version: number,
): Promise<LiveTicket | undefined> {
  try {
    const answer = await takeEarly(ticketPath(org, world));
    const ticket: LiveTicket | undefined = await answer?.json();
    return ticket?.worldVersion === version ? ticket : undefined;
  } catch {
    return undefined;
  }
}

function ticketPath(org: string, world: string): string {
  return encoded`live/organizations/${org}/worlds/${world}/ticket`;
}
