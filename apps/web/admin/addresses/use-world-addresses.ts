import { companyAddressApi } from '#core/session/company-address-api.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useAddressAction } from './use-address-change.ts';

/** Changes the offices' addresses, and which office the company's own address leads to. */
export function useWorldAddresses(onChanged: () => void) {
  const { organizationId, shared } = useWorkspace();
  const api = companyAddressApi(organizationId);
  const { run, ...state } = useAddressAction({
    reload() {
      onChanged();
      // The frame's ways into the offices are built from their addresses.
      shared?.reloadWorlds();
    },
  });

  // Every link to the office is built from the membership's default.
  async function setDefault(worldId: string) {
    await api.setDefaultWorld(worldId);
    await useSessionStore.getState().load();
  }

  return {
    ...state,
    setSlug: (worldId: string, slug: string | null, onDone: () => void) =>
      run(() => api.setWorldSlug(worldId, slug), { onDone }),
    setDefault: (worldId: string) => run(() => setDefault(worldId)),
  };
}
