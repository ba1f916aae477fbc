/*
 * Issues a guest link as the owner and returns it together with the `guests` calls, so a test can
 * go on to work with the link.
 */
import type { GuestLinkRequest } from '#contracts/visitors/guest-calls.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { clientOf, pageApiIn } from '#tests/support/sign-in.ts';

/** The owner's link into the small office. */
export async function inviteGuest(origin: string, request: Partial<GuestLinkRequest> = {}) {
  const guests = pageApiIn(await clientOf(origin, 'owner')).guests(SAMPLE_COMPANY_ID);
  const usual = { preset: 'workspace_visitor', expiresInHours: 24 } as const;
  // The request is spread last: `{ expiresInHours: 1 }` changes the duration and keeps the usual
  // preset.
  return { guests, ...(await guests.issue(SAMPLE_STUDIO_ID, { ...usual, ...request })) };
}
