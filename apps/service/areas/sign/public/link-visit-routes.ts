/*
 * Takes a visitor from a public link to a signing session. The start call mails a code and stores
 * a Start, whose id goes back as requestId; the verify call finds it by that id, checks the code,
 * sends the agreement and answers with a session token. Each call first runs openLink, which finds
 * the link by its slug and builds the company context for the later work.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import type { Language } from '#contracts/language.ts';
import { PUBLIC_SIGN_CALLS } from '#contracts/sign/public-calls.ts';
import { SIGN_ENTERPRISE_LIMITS as LIMITS } from '#contracts/sign/sign-limits.ts';
import { signBrandOf } from '#service/areas/sign/brand.ts';
import { keepsWrongTries } from '#service/areas/sign/ceremony/counted-refusal.ts';
import {
  codeExpired,
  demandCode,
  type IssuedCode,
  sendCode,
} from '#service/areas/sign/ceremony/one-time-codes.ts';
import { publicLinkState, publicLinksIn } from '#service/areas/sign/public-links.ts';
import { takeStep } from '#service/areas/sign/sending/envelope-steps.ts';
import { openSigningSession, type Seat } from '#service/areas/sign/sending/signing-links.ts';
import { draftFromTemplate, templatesOf } from '#service/areas/sign/templates.ts';
import { HOUR_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { forAnybody, type PublicEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { sharedCollection } from '#service/store/collection.ts';

interface Start {
  id: string;
  linkId: string;
  name: string;
  email: string;
  locale: Language;
  code: IssuedCode;
  /** Once confirmed: confirming again opens the same agreement. */
  seat: Seat | null;
}

type OpenedLink = ReturnType<typeof openLink>;

const CODE_LIMITS = {
  ttlSeconds: LIMITS.publicCodeTtlSeconds,
  maxAttempts: LIMITS.publicCodeMaxAttempts,
};

/** Those of the last hour. */
const startsIn = sharedCollection<Start>('sign-public-starts');

export function servePublicLinkVisits(api: Hono<PublicEnv>): void {
  const serve = serving(api, PUBLIC_SIGN_CALLS);

  serve('GET product/sign/p/:slug', forAnybody, (c, { slug }) => {
    // Paused, expired and full links are still shown along with their state; openLink refuses only
    // unknown and archived ones.
    const { company, link, state } = openLink(c.var, slug);
    const { intro, locale } = link;
    return { company: signBrandOf(company).name, title: link.name, intro, locale, state };
  });

  serve('POST product/sign/p/:slug/start', forAnybody, (c, { slug, input }) => {
    const { company, link, state } = openLink(c.var, slug);
    if (state !== 'active') throw unavailable();
    const { name, email, locale = link.locale } = input;
    demandFewStarts(company, email);
    const addressee = { channel: 'mail', to: email, locale, title: link.name } as const;
    const code = sendCode(company, addressee, CODE_LIMITS);
    const start = { id: randomUUID(), linkId: link.id, name, email, locale, code, seat: null };
    return { requestId: startsIn(company).save(start).id, email };
  });

  serve('POST product/sign/p/:slug/verify', [forAnybody, keepsWrongTries], (c, { slug, input }) => {
    const opened = openLink(c.var, slug);
    const starts = startsIn(c.var);
    const start = starts.find(input.requestId);
    // An unknown requestId gives undefined and fails here too, so it gets the same answer as a
    // start that belongs to another link.
    if (start?.linkId !== opened.link.id) throw codeExpired();
    demandCode(opened.company, start.code, input.code, (code) => starts.save({ ...start, code }));
    // Confirming again finds the seat and skips sendAgreement together with its state check. So a
    // visitor whose own agreement filled the link can still return to it.
    const seat = start.seat ?? sendAgreement(opened, start);
    starts.save({ ...start, seat });
    return { sessionToken: openSigningSession(opened.company, seat, 'public_link') };
  });
}

/**
 * Returns a link in any state but 'archived', so callers that begin something must ask for
 * 'active' themselves. An unknown slug and an archived link meet the same refusal.
 */
function openLink(context: ServiceContext, slug: string) {
  const [link] = publicLinksIn(context).where({ slug });
  if (!link) throw unavailable();
  const company = { ...context, organizationId: link.organizationId };
  const state = publicLinkState(company, link);
  if (state === 'archived') throw unavailable();
  // Fetched after the archived check, which has already turned away links whose template cannot be
  // found.
  return { company, link, state, template: templatesOf(company).get(link.templateId) };
}

/** The service listens on the loopback only, so all starts come from one network address. */
function demandFewStarts(context: ServiceContext, email: string): void {
  const starts = startsIn(context);
  // Starts an hour old or more are removed before counting, so both counts cover the last hour. A
  // removed start can no longer be verified.
  for (const { id, code } of starts.all())
    if (context.clock.now() - code.issuedAt >= HOUR_MS) starts.remove(id);
  // The new start is not stored yet: with a limit of 5, the fifth passes and the sixth is refused.
  // The first count spans the links of all companies, as the collection is shared.
  const isTooOften =
    starts.count() >= LIMITS.publicStartsPerIpHour ||
    starts.count({ email }) >= LIMITS.publicStartsPerEmailHour;
  if (isTooOften) throw new Refusal(429, 'SIGN_PUBLIC_RATE_LIMITED', 'Too many requests.');
}

function sendAgreement(opened: OpenedLink, { name, email, locale }: Start): Seat {
  const { company, link, template, state } = opened;
  // The link may have been paused, run out or filled up between start and verify.
  if (state !== 'active') throw unavailable();
  const people = [...link.fixedRecipients, { roleId: link.publicRoleId, name, email, locale }];
  // The originId is what submissionsOf counts towards the link's limit.
  const origin = { senderId: link.createdBy, originId: link.id };
  const draft = draftFromTemplate(company, template, { ...origin, title: link.name, people });
  // Finds the visitor by position, which needs the draft's recipients to stand in the order of the
  // template's roles. A role that is not found gives -1, hence no visitor, and nothing is sent.
  const visitor = draft.recipients[template.roles.findIndex(({ id }) => id === link.publicRoleId)];
  if (!visitor) throw unavailable();
  takeStep(company, draft, { kind: 'send' });
  return { envelopeId: draft.id, recipientId: visitor.id };
}

function unavailable(): Refusal {
  return new Refusal(404, 'SIGN_PUBLIC_LINK_UNAVAILABLE', 'This signing link is not available.');
}
