/*
 * Carries a member through connecting Meta accounts. Starting gives the address of a consent page,
 * whose answer returns to the callback; there it is checked against the member, a short-lived
 * grant is kept in memory, and the browser is sent on with the grant's id or the reason for
 * failure. With that id the member can read the accounts and then choose some to connect. The
 * grant records only who holds it and until when; the accounts are worked out afresh on each
 * request.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { type MetaAssetChoice, SUPPORT_CHANNEL_CALLS } from '#contracts/support/channel-calls.ts';
import { defineConsent } from '#service/areas/consent/consent.ts';
import { channelsOf } from '#service/areas/support/setup-records.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { API_ROOT } from '#service/frame/pipeline/router.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { connectChannel } from './connecting.ts';
import { accountOf, grantFor, META_BUSINESS_ID, metaAssetsOf } from './meta-assets.ts';

const GRANT_LIFETIME_MS = 30 * MINUTE_MS;
/**
 * Used both to register the callback and to build the address the consent returns to, so the two
 * cannot drift apart.
 */
const ANSWER_PATH = '/support/channels/meta/callback';

const consent = defineConsent<{ memberId: string }>('support-meta');
const grantsIn = keptInMemory(() => new Map<string, { memberId: string; untilMs: number }>());

/** Only the member who set out may bring the answer back, read the grant and use it. */
export function serveMeta(company: Hono<ServiceEnv>): void {
  const serve = serving(company, SUPPORT_CHANNEL_CALLS);
  const admin = requires('support.admin');

  serve('POST support/channels/meta/start', admin, (c) => ({
    url: c.var.origin + beginConsent(c.var),
  }));

  // Answers a browser and not a client call, so failure and cancelling also end in a redirect,
  // with the outcome in the query.
  company.get(ANSWER_PATH, admin, (c) => {
    const query = new URLSearchParams(finishConsent(c.var, c.req.query()));
    return c.redirect(`/app/${c.var.company.slug}/support/settings/channels?${query}`);
  });

  serve('GET support/channels/meta/grants/:id', admin, (c, { id }) => {
    // Called for its refusal alone. What follows reads the present channels, so an account
    // connected a moment ago already shows as such.
    demandGrant(c.var, id);
    return grantFor(c.var);
  });

  serve('POST support/channels/meta/select', admin, (c, { input }) => {
    demandGrant(c.var, input.grantId);
    // Accounts are connected in the order sent, and the first refusal ends the loop. Naming the
    // same account twice is refused the second time, as it is connected by then.
    return input.assets.map((choice) => connectAsset(c.var, choice));
  });
}

function beginConsent(caller: MemberContext): string {
  // The member's id travels as the purpose of the attempt and is compared again when the answer
  // comes back.
  return consent.begin(
    caller,
    { memberId: caller.member.id },
    {
      provider: 'Meta',
      asks: [
        'Let Velkari read and answer the messages of this business?',
        'هل تسمح لفيلكاري بقراءة رسائل هذا النشاط التجاري والرد عليها؟',
      ],
      accounts: [{ id: META_BUSINESS_ID, name: caller.company.name }],
      answerPath: `${API_ROOT}/organizations/${caller.organizationId}${ANSWER_PATH}`,
    },
  );
}

/** Gives the query with which the browser returns to the channels page. */
function finishConsent(
  caller: MemberContext,
  query: Record<string, string>,
): Record<string, string> {
  const answer = consent.finish(caller, query);
  const memberId = caller.member.id;
  // Covers both an attempt that gave no answer and one begun by another member.
  if (answer?.purpose.memberId !== memberId) return { meta: 'failed', code: 'OAUTH_STATE_INVALID' };
  // Checked before anything is changed, so cancelling heals no channel and leaves no grant.
  if (!answer.account) return { meta: 'cancelled' };

  renewAccess(caller);
  const grantId = randomUUID();
  grantsIn(caller).set(grantId, { memberId, untilMs: caller.clock.now() + GRANT_LIFETIME_MS });
  return { meta: grantId };
}

/** An ailing channel counts as connected and cannot be chosen: the new grant itself heals it. */
function renewAccess(caller: MemberContext): void {
  for (const { id, status } of channelsOf(caller).where({ provider: 'meta' })) {
    // Disconnected channels stay as they are; they return only when their account is chosen again.
    if (status !== 'disconnected') {
      channelsOf(caller).update(id, { status: 'connected', lastError: null });
    }
  }
}

function demandGrant(caller: MemberContext, grantId: string): void {
  const grant = grantsIn(caller).get(grantId);
  // A missing grant fails the first comparison, so unknown, foreign and expired ids all end alike.
  // The end is exclusive: a grant made at 0 is refused from 1,800,000 ms on.
  if (grant?.memberId !== caller.member.id || grant.untilMs <= caller.clock.now()) {
    throw conflict('META_GRANT_EXPIRED', 'This grant is no longer available.');
  }
}

function connectAsset(caller: MemberContext, { channelType, assetId, inboxId }: MetaAssetChoice) {
  // Type and id must both match. The name and identifier are then taken from the asset found, so
  // the request settles only which account it is and its inbox.
  const asset = metaAssetsOf(caller.company.name).find(
    (one) => one.channelType === channelType && one.assetId === assetId,
  );
  if (!asset) throw new Refusal(400, 'META_ASSET_UNKNOWN', 'This account is not in the grant.');
  if (!asset.canMessage)
    throw conflict('META_ASSET_INELIGIBLE', 'You may not message as this page.');
  return connectChannel(caller, {
    ...accountOf(asset),
    provider: 'meta',
    name: asset.name,
    displayIdentifier: asset.displayIdentifier,
    externalAccountId: META_BUSINESS_ID,
    inboxId,
  });
}
