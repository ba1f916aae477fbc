import type { MediaGrant, MediaPermissions, TrackSource } from '#contracts/communications/media.ts';
import { SIGNALLING_PATH } from '#contracts/communications/media-signalling.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineTokens } from '#service/frame/tokens.ts';

/** Names one media room. */
export interface RoomAddress {
  organizationId: string;
  /** The name of a `RoomKind`. */
  kind: string;
  /** The office, meeting or event that the room is for. */
  subjectId: string;
}

/** Who a grant lets into which room. What they may do there is asked anew each time. */
export interface Pass extends RoomAddress {
  identity: string;
  name: string;
  /** The sign-in or the visit behind it: when that ends, so does the pass. */
  credentialId: string;
}

/** The rules of one area's rooms. After a change of their answers, the area calls `review`. */
export interface RoomKind {
  name: string;
  /** Nothing for somebody who may not be in the room, or no longer. */
  rightsOf(company: CompanyContext, pass: Pass): MediaPermissions | undefined;
  /**
   * The identities of the few whom somebody is connected with, mutually. Such a room admits any
   * number of people; without it everybody is connected with everybody.
   */
  neighboursOf?(company: CompanyContext, pass: Pass): readonly string[];
  /** Without it, the two people's own wishes decide. */
  carries?(company: CompanyContext, from: Pass, to: Pass, source: TrackSource): boolean;
  /** The name that the viewer is told in place of the other's own. */
  aliasFor?(company: CompanyContext, viewer: Pass, seen: Pass): string | undefined;
  /** Their page was closed while they were in the room. Runs in a transaction of its own. */
  pageClosed?(company: CompanyContext, pass: Pass): void;
}

// Pages use a voice grant again for up to four minutes.
export const GRANT_LIFETIME_MS = 5 * MINUTE_MS;

export const grantTokens = defineTokens<Pass>('media-grant', { lifetimeMs: GRANT_LIFETIME_MS });

/** The address is whole, because the desktop application's page has an origin of its own. */
export function issueGrant(
  company: CompanyContext,
  pass: Omit<Pass, 'organizationId'>,
): MediaGrant {
  const token = grantTokens.issue(company, { ...pass, organizationId: company.organizationId });
  return { url: company.origin.replace(/^http/, 'ws') + SIGNALLING_PATH, token };
}
