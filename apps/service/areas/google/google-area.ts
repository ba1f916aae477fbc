/*
 * Registers the routes that carry somebody to the consent page and back. A start route checks the
 * query and hands its purpose to `consent.begin`; the callback gets that purpose back from
 * `consent.finish` and lets `outcomeOf` turn the chosen account into an account id or an error. A
 * browser is then signed in and redirected, while a desktop caller receives a code on its loopback
 * port. Linking branches off at the start and has its own answer route.
 */
import type { z } from 'zod';
import { type ConsentQuestion, defineConsent } from '#service/areas/consent/consent.ts';
import { issueSignInCode } from '#service/areas/desktop/sign-in-codes.ts';
import type { Area } from '#service/frame/area.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { findSession, signInAs } from '#service/frame/credentials.ts';
import { API_ROOT } from '#service/frame/pipeline/router.ts';
import { forAnybody } from '#service/frame/route.ts';
import { SAMPLE_PEOPLE } from '#service/sample/people.ts';
import { pathWith } from '#service/web/local-path.ts';
import {
  DesktopCaller,
  type GoogleAttempt,
  type GoogleOutcome,
  outcomeOf,
  Purpose,
} from './google-attempt.ts';
import { beginLink, finishLink, LINK_ANSWER_PATH } from './google-link.ts';

const ANSWER_PATH = '/product/auth/google/callback';

const PROOF = { viaGoogle: true };

/**
 * An account's id is its email address here, and the callback relies on that when it passes
 * `account.id` on as the email.
 */
const QUESTION: ConsentQuestion = {
  provider: 'Google',
  asks: ['Continue to Velkari as', 'المتابعة إلى فيلكاري باسم'],
  accounts: SAMPLE_PEOPLE.map(({ email, name }) => ({ id: email, name })),
  takesOthers: true,
  answerPath: API_ROOT + ANSWER_PATH,
};

const consent = defineConsent<GoogleAttempt>('google');

export const googleArea: Area = {
  name: 'google',
  mount({ api }) {
    api.get('/product/auth/google/start', forAnybody, (c) => {
      const query = c.req.query();
      // Must come before the parse: `Purpose` has no `link` intent and would throw.
      if (query.intent === 'link') return c.redirect(beginLink(c, QUESTION));
      return c.redirect(consent.begin(c.var, { purpose: Purpose.parse(query) }, QUESTION));
    });

    api.get(LINK_ANSWER_PATH, forAnybody, (c) => c.redirect(finishLink(c)));

    api.get('/product/desktop/auth/google/start', forAnybody, (c) => {
      const query = c.req.query();
      const attempt = { purpose: Purpose.parse(query), desktop: DesktopCaller.parse(query) };
      return c.redirect(consent.begin(c.var, attempt, QUESTION));
    });

    api.get(ANSWER_PATH, forAnybody, (c) => {
      const answer = consent.finish(c.var, c.req.query());
      if (!answer) return c.redirect('/sign-in?error=GOOGLE_FAILED');
      const { purpose: attempt, account } = answer;
      const outcome = account
        ? outcomeOf(c.var, attempt.purpose, { email: account.id, name: account.name })
        : { error: 'GOOGLE_CANCELLED' };
      // Leaves before `signInAs`, so the browser that merely passes the answer on gets no session
      // of its own.
      if (attempt.desktop) return c.redirect(desktopReturn(c.var, attempt.desktop, outcome));
      if ('accountId' in outcome) signInAs(c, outcome.accountId, PROOF);
      return c.redirect(browserReturn(attempt, outcome, !!findSession(c.var, c.req.raw)));
    });
  },
};

function browserReturn(
  { purpose }: GoogleAttempt,
  outcome: GoogleOutcome,
  wasSignedIn: boolean,
): string {
  const { intent } = purpose;
  if ('error' in outcome) {
    // Whoever only went to prove again who they are is still signed in, and goes back.
    if (wasSignedIn && purpose.intent === 'signin' && purpose.next) {
      // A cancelled attempt with `next=/back` ends on `/back?error=GOOGLE_CANCELLED`.
      return pathWith(purpose.next, 'error', outcome.error);
    }
    return `${intent === 'invitation' ? '/join' : '/sign-in'}?error=${outcome.error}`;
  }
  return outcome.next ?? (intent === 'signup' ? '/sign-up?provider=google' : '/');
}

function desktopReturn(
  context: ServiceContext,
  { port, state, code_challenge: challenge }: z.infer<typeof DesktopCaller>,
  outcome: GoogleOutcome,
): string {
  // The account and `next` stay behind the code, bound to the challenge; the address shows no more
  // than `state` and the code or error.
  const result =
    'error' in outcome
      ? outcome
      : { code: issueSignInCode(context, { ...outcome, challenge, proof: PROOF }) };
  return `http://127.0.0.1:${port}/oauth/callback?${new URLSearchParams({ state, ...result })}`;
}
