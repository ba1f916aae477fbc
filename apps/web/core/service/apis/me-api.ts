/*
 * Binds the routes about the signed-in person and their desktop devices to the root scope, since
 * none of them lies under a company. One caller covers both contracts, and the small wrappers turn
 * plain arguments into request bodies.
 */
import type { SessionCalls } from '#contracts/accounts/session-calls.ts';
import { callsIn } from '#contracts/calling/caller.ts';
import type { DesktopCalls } from '#contracts/desktop/desktop-calls.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function meApi(root: ApiScope) {
  const call = callsIn<SessionCalls & DesktopCalls>(root);
  return {
    get: call('GET product/me'),
    // A world left out is sent as an explicit null instead of being dropped from the body.
    remember: (organizationId: string, worldId: string | null = null) =>
      call('PUT product/me/context')({ organizationId, worldId }),
    profile: call('PUT product/me/profile'),
    appearance: call('PUT product/me/appearance'),
    onboarded: (organizationId: string) => call('PUT product/me/onboarding')({ organizationId }),
    desktopDevices: call('GET product/desktop/devices'),
    signOutDesktopDevice: (id: string) => call('DELETE product/desktop/devices/:id')(id),
    /** Whom the code of the desktop application signs in here. */
    previewHandOff: (code: string) =>
      call('POST product/desktop/web-handoff/preview', { repeatable: true })({ code }),
    // Not marked repeatable, unlike the preview of the same code.
    redeemHandOff: (code: string) => call('POST product/desktop/web-handoff/redeem')({ code }),
  };
}
