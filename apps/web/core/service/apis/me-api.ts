import type { SignedInUser } from '#contracts/accounts/session.ts';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { DesktopDevice } from '#contracts/desktop/desktop-session.ts';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

type Remembered = Pick<SignedInUser, 'lastOrganizationId' | 'lastWorldId'>;
type Named = Pick<SignedInUser['user'], 'name'>;

export function meApi(root: ApiScope) {
  const me = root.under('product/me');
  return {
    get: () => me.get<SignedInUser>(''),
    remember: (organizationId: string, worldId: string | null = null) =>
      me.put<Remembered>('/context', { organizationId, worldId }),
    profile: (body: Named) => me.put<Named>('/profile', body),
    appearance: (appearance: AvatarAppearance) =>
      me.put<{ appearance: AvatarAppearance }>('/appearance', appearance),
    onboarded: (organizationId: string) =>
      me.put<{ onboarded: true }>('/onboarding', { organizationId }),
    desktopDevices: () => root.get<{ items: DesktopDevice[] }>('product/desktop/devices'),
    signOutDesktopDevice: (id: string) =>
      root.delete<{ ok: true }>(encoded`product/desktop/devices/${id}`),
  };
}
