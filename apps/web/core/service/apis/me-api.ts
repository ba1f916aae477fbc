import type { SessionCalls } from '#contracts/accounts/session-calls.ts';
import { encoded } from '#contracts/calling/api-paths.ts';
import { callsIn } from '#contracts/calling/caller.ts';
import type { DesktopDevice } from '#contracts/desktop/desktop-session.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function meApi(root: ApiScope) {
  const call = callsIn<SessionCalls>(root);
  return {
    get: call('GET product/me'),
    remember: (organizationId: string, worldId: string | null = null) =>
      call('PUT product/me/context')({ organizationId, worldId }),
    profile: call('PUT product/me/profile'),
    appearance: call('PUT product/me/appearance'),
    onboarded: (organizationId: string) => call('PUT product/me/onboarding')({ organizationId }),
    desktopDevices: () => root.get<{ items: DesktopDevice[] }>('product/desktop/devices'),
    signOutDesktopDevice: (id: string) =>
      root.delete<{ ok: true }>(encoded`product/desktop/devices/${id}`),
  };
}
