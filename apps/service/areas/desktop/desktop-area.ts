/*
 * Sets up what the desktop application needs from the service: signing in, its devices, the
 * hand-off to a browser, and updates. The api routes stand behind the version check, while the
 * local ones serve the update feed and set the versions that the check reads.
 */
import { DESKTOP_CALLS } from '#contracts/desktop/desktop-calls.ts';
import type { Area } from '#service/frame/area.ts';
import { openDesktopSession, refreshDesktopSession } from '#service/frame/credentials.ts';
import { forAnybody } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { Compatibility, compatibilitySwitchIn, refuseOutdatedDesktop } from './compatibility.ts';
import { serveDevices } from './device-routes.ts';
import { serveHandOff } from './hand-off-routes.ts';
import { redeemSignInCode } from './sign-in-codes.ts';
import { updateFeedRoutes } from './update-feed.ts';

export const desktopArea: Area = {
  name: 'desktop',
  mount({ api, local }) {
    // Has to come before the routes, since Hono runs handlers in the order they were added and an
    // earlier route would answer without the check.
    api.use(refuseOutdatedDesktop);
    serveHandOff(api);
    serveDevices(api);
    const serve = serving(api, DESKTOP_CALLS);

    serve('POST product/desktop/token', forAnybody, (c, { input }) => {
      if (input.grant_type === 'refresh_token') {
        return refreshDesktopSession(c.var, input.refresh_token, c.req.raw);
      }
      // The code is redeemed first, as it tells whose session to open and where to go next.
      const { accountId, next, proof } = redeemSignInCode(c.var, input.code, input.code_verifier);
      return { ...openDesktopSession(c.var, accountId, c.req.raw, proof), next };
    });

    serve(
      'GET product/desktop/compatibility',
      forAnybody,
      (c) => compatibilitySwitchIn(c.var).current,
    );

    local.route('/desktop/updates', updateFeedRoutes());
    local.put('/desktop/compatibility', async (c) => {
      // Parsing fills in defaults, so each PUT replaces the whole setting: a body with just
      // minimumVersion puts apiCompatibility back to 1.
      const compatibility = Compatibility.parse(await c.req.json());
      compatibilitySwitchIn(c.var).current = compatibility;
      return c.json(compatibility);
    });
  },
};
