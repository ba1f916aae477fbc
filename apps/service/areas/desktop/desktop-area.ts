import { z } from 'zod';
import type { Area } from '#service/frame/area.ts';
import { openDesktopSession, refreshDesktopSession } from '#service/frame/credentials.ts';
import { forAnybody } from '#service/frame/route.ts';
import { Compatibility, compatibilitySwitchIn, refuseOutdatedDesktop } from './compatibility.ts';
import { deviceRoutes } from './device-routes.ts';
import { handOffRoutes } from './hand-off-routes.ts';
import { redeemSignInCode } from './sign-in-codes.ts';
import { updateFeedRoutes } from './update-feed.ts';

const TokenBody = z.discriminatedUnion('grant_type', [
  z.object({ grant_type: z.literal('refresh_token'), refresh_token: z.string() }),
  z.object({
    grant_type: z.literal('authorization_code'),
    code: z.string(),
    code_verifier: z.string(),
  }),
]);

export const desktopArea: Area = {
  name: 'desktop',
  mount({ api, local }) {
    api.use(refuseOutdatedDesktop);
    api.route('/product/desktop/web-handoff', handOffRoutes());
    api.route('/product/desktop/devices', deviceRoutes());

    api.post('/product/desktop/token', forAnybody, async (c) => {
      const body = TokenBody.parse(await c.req.json());
      if (body.grant_type === 'refresh_token') {
        return c.json(refreshDesktopSession(c.var, body.refresh_token, c.req.raw));
      }
      const { accountId, next, proof } = redeemSignInCode(c.var, body.code, body.code_verifier);
      return c.json({ ...openDesktopSession(c.var, accountId, c.req.raw, proof), next });
    });

    api.get('/product/desktop/compatibility', forAnybody, (c) =>
      c.json(compatibilitySwitchIn(c.var).current),
    );

    local.route('/desktop/updates', updateFeedRoutes());
    local.put('/desktop/compatibility', async (c) => {
      const compatibility = Compatibility.parse(await c.req.json());
      compatibilitySwitchIn(c.var).current = compatibility;
      return c.json(compatibility);
    });
  },
};
