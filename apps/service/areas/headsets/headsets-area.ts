/*
 * Serves the calls by which a headset without a login gets a session, and by which members list
 * and end such sessions. The headset starts a pairing and polls with its device code; a signed-in
 * member looks up the user code and approves or denies it. The approval only marks the pairing:
 * the session is opened by the headset's next poll, in signHeadsetIn, because the cookie must go
 * into an answer to the headset itself. Each such session carries its pairing's id, which ties the
 * two together afterwards.
 */
import type { Context } from 'hono';
import { HEADSET_CALLS } from '#contracts/accounts/headset-calls.ts';
import type { PairingStatus } from '#contracts/accounts/headsets.ts';
import type { Area } from '#service/frame/area.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { findSession, signInAs } from '#service/frame/credentials.ts';
import { forbidden } from '#service/frame/refusals.ts';
import { forAnybody, type PublicEnv, signedIn } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { endSession, findOpenSession, sessionsIn } from '#service/frame/sessions.ts';
import {
  findPairing,
  PAIRING_LIFETIME_MS,
  type Pairing,
  pairingsIn,
  pendingPairing,
  startPairing,
} from './pairings.ts';

const POLL_EVERY_S = 3;

/** Signing a headset in by a code that a member approves on another device. */
export const headsetsArea: Area = {
  name: 'headsets',
  mount({ api }) {
    const serve = serving(api.basePath('/product'), HEADSET_CALLS);

    serve('POST xr/pairing', forAnybody, (c) => ({
      ...startPairing(c.var, headsetLabel(c.req.header('User-Agent'))),
      verifyUrl: `${c.var.origin}/xr/pair`,
      expiresIn: PAIRING_LIFETIME_MS / SECOND_MS,
      interval: POLL_EVERY_S,
    }));

    serve('POST xr/pairing/poll', forAnybody, (c, { input }) => {
      const pairing = findPairing(c.var, input.deviceCode);
      const isApproved = pairing?.status === 'approved';
      // Polling is what signs in, so an approved pairing goes through signHeadsetIn each time; an
      // unknown device code reads as expired.
      return { status: isApproved ? signHeadsetIn(c, pairing) : (pairing?.status ?? 'expired') };
    });

    serve('POST xr/pairing/cancel', forAnybody, (c, { input }) => {
      const pairing = findPairing(c.var, input.deviceCode);
      // After a decision the status is reported unchanged, so a late cancel can't undo an
      // approval.
      if (pairing?.status !== 'pending') return { status: pairing?.status ?? 'expired' };
      pairingsIn(c.var).save({ ...pairing, status: 'cancelled' });
      return { status: 'cancelled' };
    });

    serve('POST xr/pairing/lookup', signedIn, (c, { input }) => {
      const { deviceLabel } = pendingPairing(c.var, input.userCode);
      return { deviceLabel };
    });

    serve('POST xr/pairing/decide', signedIn, (c, { input }) => {
      // Throws unless the pairing is still pending, which makes the first decision final.
      const pairing = pendingPairing(c.var, input.userCode);
      const status = input.approve ? 'approved' : 'denied';
      pairingsIn(c.var).save({ ...pairing, status, accountId: c.var.account.id });
      return { status };
    });

    serve('GET xr/devices', signedIn, (c) =>
      sessionsIn(c.var)
        .where({ accountId: c.var.account.id })
        .filter(({ id }) => findOpenSession(c.var, id))
        .flatMap(({ id, headset }) =>
          headset
            ? [{ sessionId: id, deviceLabel: headset.label, current: id === c.var.session.id }]
            : [],
        ),
    );

    // One that is gone already counts as signed out: the first answer may have been lost.
    serve('DELETE xr/devices/:id', signedIn, (c, { id }) => {
      const session = sessionsIn(c.var).find(id);
      // Somebody else's session is refused, and so is the member's own when it does not belong to
      // a headset.
      if (session && (session.accountId !== c.var.account.id || !session.headset)) {
        throw forbidden();
      }
      if (session) endSession(c.var, session);
      return { ok: true };
    });
  },
};

/** Headset browsers name the device last in their first brackets: "(Linux; Android 12; Quest 3)". */
function headsetLabel(userAgent = ''): string {
  // "(X11; Linux x86_64; Quest 3)" gives "Quest 3": the name must follow "; " and run up to the
  // closing bracket.
  return userAgent.match(/; ((?:Quest|Pico)[^;)]*)\)/)?.[1] ?? 'VR headset';
}

/** Again when the answer with the cookie was lost, but never after the headset was signed out. */
function signHeadsetIn(c: Context<PublicEnv>, pairing: Pairing): PairingStatus {
  const { id: pairingId, accountId = '', deviceLabel: label, isUsed } = pairing;
  const opened = openedBy(c.var, pairing);
  // Used with no session left means the headset was signed out, so the old approval opens nothing.
  if (isUsed && !opened) return 'cancelled';
  if (opened && findSession(c.var, c.req.raw)?.id === opened.id) return 'approved';
  // The request came without this session's cookie, so the session is ended before another opens,
  // and one pairing keeps one session.
  if (opened) endSession(c.var, opened);
  signInAs(c, accountId, { headset: { pairingId, label } });
  pairingsIn(c.var).save({ ...pairing, isUsed: true });
  return 'approved';
}

function openedBy(context: ServiceContext, { id, accountId }: Pairing) {
  const sessions = sessionsIn(context).where({ accountId });
  return sessions.find(({ headset }) => headset?.pairingId === id);
}
