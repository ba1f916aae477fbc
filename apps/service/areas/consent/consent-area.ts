/*
 * Serves the local consent page for the attempt named in the query, and answers 410 when that
 * attempt is unknown, used or out of time.
 */
import type { Area } from '#service/frame/area.ts';
import { findAttempt } from './consent.ts';
import { consentPage, expiredPage } from './consent-page.ts';

export const consentArea: Area = {
  name: 'consent',
  mount({ local }) {
    local.get('/consent', (c) => {
      const token = c.req.query('attempt') ?? '';
      const attempt = findAttempt(c.var, token);
      return attempt ? c.html(consentPage(attempt.question, token)) : c.html(expiredPage(), 410);
    });
  },
};
