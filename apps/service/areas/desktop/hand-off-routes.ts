/*
 * Carries a desktop session over to a browser by means of a short-lived code. The desktop
 * application asks for a link, the browser can preview whose account it opens, and redeeming the
 * code signs that browser in and returns the path to show. Preview and redeem both pass through
 * stillValid, which looks the session up again each time.
 */
import { DESKTOP_CALLS } from '#contracts/desktop/desktop-calls.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { signInAs } from '#service/frame/credentials.ts';
import { forbidden, Refusal } from '#service/frame/refusals.ts';
import { forAnybody, signedIn } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { sessionsIn } from '#service/frame/sessions.ts';
import { defineTokens } from '#service/frame/tokens.ts';
import { LocalPath } from '#service/web/local-path.ts';

interface HandOff {
  sessionId: string;
  path: string;
}

/**
 * Holds the session's id and not the account's, so that ending the session within the two minutes
 * also ends the code.
 */
const codes = defineTokens<HandOff>('hand-off', { lifetimeMs: 2 * MINUTE_MS });

/** Opens a route of the desktop application in the ordinary browser, already signed in. */
export function serveHandOff(api: AreaHost['api']): void {
  const serve = serving(api, DESKTOP_CALLS);

  serve('POST product/desktop/web-handoff', signedIn, (c, { input }) => {
    if (c.var.session.client !== 'desktop') throw forbidden();
    // Parsed before a code is issued, so a path that is refused leaves no code behind.
    const path = LocalPath.parse(input.path);
    const code = codes.issue(c.var, { sessionId: c.var.session.id, path });
    // Browsers keep what follows the # out of the page request, so the code has to come back in
    // the body of the later calls.
    return { url: `${c.var.origin}/desktop/continue#code=${code}` };
  });

  serve('POST product/desktop/web-handoff/preview', forAnybody, (c, { input: { code } }) => {
    // Peeking leaves the code usable for the redeem that follows.
    const { name, email } = stillValid(c.var, codes.peek(c.var, code)).account;
    return { name, email };
  });

  serve('POST product/desktop/web-handoff/redeem', forAnybody, (c, { input: { code } }) => {
    // Taking uses the code up, so a second redeem ends in HANDOFF_EXPIRED.
    const { account, path } = stillValid(c.var, codes.take(c.var, code));
    signInAs(c, account.id);
    return { path };
  });
}

/** A code does not outlive the session that asked for it. */
function stillValid(context: ServiceContext, handOff: HandOff | undefined) {
  const session = handOff && sessionsIn(context).find(handOff.sessionId);
  if (!session) throw new Refusal(400, 'HANDOFF_EXPIRED', 'This link is used or too old.');
  return { account: accountsIn(context).get(session.accountId), path: handOff.path };
}
