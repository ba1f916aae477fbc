/*
 * Answers calls about a single envelope, lets a member sign from their own account, and lists the
 * templates. The envelope routes all go through openEnvelope first, then shape the result for this
 * caller. Handlers return plain values.
 */
import type { Hono } from 'hono';
import { ENVELOPE_CALLS } from '#contracts/sign/envelope-calls.ts';
import { openEnvelope } from '#service/areas/sign/envelope/access.ts';
import { demandTurn } from '#service/areas/sign/envelope/status-and-turns.ts';
import { activityFor, envelopeFor } from '#service/areas/sign/envelope/views.ts';
import { recipientIn } from '#service/areas/sign/envelopes.ts';
import { openSigningSession } from '#service/areas/sign/sending/signing-links.ts';
import { templatesOf, templateView } from '#service/areas/sign/templates.ts';
import { forbidden } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { newestFirst } from '#service/records/listing.ts';

export function serveEnvelopes(company: Hono<ServiceEnv>): void {
  const serve = serving(company, ENVELOPE_CALLS);
  const reads = requires('sign.read');

  serve('GET sign/envelopes/:id', reads, (c, { id }) =>
    envelopeFor(c.var, openEnvelope(c.var, id)),
  );

  serve('GET sign/envelopes/:id/activity', reads, (c, { id }) =>
    activityFor(c.var, openEnvelope(c.var, id)),
  );

  serve(
    'POST sign/envelopes/:id/recipients/:recipientId/session',
    reads,
    (c, { id, recipientId }) => {
      const envelope = openEnvelope(c.var, id);
      // The recipient must belong to the caller's own account, so one without an account is
      // refused. Seeing the envelope is not enough to sign for somebody else.
      if (recipientIn(envelope, recipientId).userId !== c.var.account.id) throw forbidden();
      // Comes before the session is opened, so no token is made out of turn.
      demandTurn(envelope, recipientId);
      const seat = { envelopeId: id, recipientId };
      // The token is asked for one seat, this recipient in this envelope, and the caller's session
      // id goes with it.
      return { sessionToken: openSigningSession(c.var, seat, 'account', c.var.session.id) };
    },
  );

  serve('GET sign/templates', reads, (c) => ({
    items: newestFirst(templatesOf(c.var).all(), ({ updatedAt }) => updatedAt).map(templateView),
  }));
}
