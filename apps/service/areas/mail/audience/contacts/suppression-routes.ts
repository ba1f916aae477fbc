/*
 * Lists a company's suppressions newest first, adds one and lifts one, each call behind a
 * marketing permission of its own.
 */
import type { Hono } from 'hono';
import { CONTACT_CALLS } from '#contracts/mail/audience/contact-calls.ts';
import {
  liftSuppression,
  suppress,
  suppressionsOf,
} from '#service/areas/mail/audience/consent/suppressions.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';

export function serveSuppressions(company: Hono<ServiceEnv>): void {
  const serve = serving(company, CONTACT_CALLS);

  serve('GET mail/suppressions', requires('marketing.read'), (c, { input }) => {
    const wanted = input.q.toLowerCase();
    const newest = { orderBy: 'createdAt', descending: true } as const;
    const found = suppressionsOf(c.var).where({}, newest);
    return pageOf(
      found.filter(({ email }) => email.includes(wanted)),
      c.req.query(),
    );
  });

  serve('POST mail/suppressions', requires('marketing.update'), (c, { input }) =>
    suppress(c.var, input),
  );

  serve('DELETE mail/suppressions/:id', requires('marketing.admin'), (c, { id }) => {
    liftSuppression(c.var, id);
    return { id };
  });
}
