import { z } from 'zod';
import { issueSignInCode } from '#service/areas/desktop/sign-in-codes.ts';
import { EmailAddress, PersonName } from '#service/directory/accounts.ts';
import type { Area } from '#service/frame/area.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { signInAs } from '#service/frame/credentials.ts';
import { API_ROOT, LOCAL_ROOT } from '#service/frame/router.ts';
import { randomSecret } from '#service/frame/secrets.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { consentPage } from './consent-page.ts';
import {
  DesktopCaller,
  type GoogleAttempt,
  type GoogleOutcome,
  outcomeOf,
  Purpose,
} from './google-attempt.ts';

const ATTEMPT_LIFETIME_MS = 10 * MINUTE_MS;
const ANSWER_PATH = '/product/auth/google/callback';

/** No address, or none that could be Google's, counts as having cancelled. */
const Answer = z.object({
  attempt: z.string().catch(''),
  email: EmailAddress.optional().catch(undefined),
  name: PersonName.optional().catch(undefined),
});

/** An attempt can carry an invitation's token, which must stay out of the data file. */
const attemptsIn = keptInMemory(() => new Map<string, GoogleAttempt>());

export const googleArea: Area = {
  name: 'google',
  mount({ api, local }) {
    api.get('/product/auth/google/start', (c) =>
      c.redirect(begin(c.var, { purpose: Purpose.parse(c.req.query()) })),
    );

    api.get('/product/desktop/auth/google/start', (c) => {
      const query = c.req.query();
      const attempt = { purpose: Purpose.parse(query), desktop: DesktopCaller.parse(query) };
      return c.redirect(begin(c.var, attempt));
    });

    local.get('/google', (c) =>
      c.html(consentPage(API_ROOT + ANSWER_PATH, c.req.query('attempt') ?? '')),
    );

    api.get(ANSWER_PATH, (c) => {
      const { attempt: token, email, name } = Answer.parse(c.req.query());
      const attempt = attemptsIn(c.var).get(token);
      attemptsIn(c.var).delete(token);
      if (!attempt) return c.redirect('/sign-in?error=GOOGLE_FAILED');
      const outcome = email
        ? outcomeOf(c.var, attempt.purpose, { email, name: name ?? email })
        : { error: 'GOOGLE_CANCELLED' };
      if (attempt.desktop) return c.redirect(desktopReturn(c.var, attempt.desktop, outcome));
      if ('accountId' in outcome) signInAs(c, outcome.accountId);
      return c.redirect(browserReturn(attempt, outcome));
    });
  },
};

/** Gives the address of the consent page. */
function begin(context: ServiceContext, attempt: GoogleAttempt): string {
  const token = randomSecret();
  attemptsIn(context).set(token, attempt);
  context.clock.after(ATTEMPT_LIFETIME_MS, () => attemptsIn(context).delete(token));
  return `${LOCAL_ROOT}/google?attempt=${token}`;
}

function browserReturn({ purpose: { intent } }: GoogleAttempt, outcome: GoogleOutcome): string {
  if ('error' in outcome) {
    return `${intent === 'invitation' ? '/join' : '/sign-in'}?error=${outcome.error}`;
  }
  return outcome.next ?? (intent === 'signup' ? '/sign-up?provider=google' : '/');
}

function desktopReturn(
  context: ServiceContext,
  { port, state, code_challenge: challenge }: z.infer<typeof DesktopCaller>,
  outcome: GoogleOutcome,
): string {
  const result =
    'error' in outcome ? outcome : { code: issueSignInCode(context, { ...outcome, challenge }) };
  return `http://127.0.0.1:${port}/oauth/callback?${new URLSearchParams({ state, ...result })}`;
}
