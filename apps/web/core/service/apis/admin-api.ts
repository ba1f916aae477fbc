/*
 * Binds the administration calls of one company to methods, so that callers name an operation and
 * not a path. The three contracts are joined into one type, against which `callsIn` checks each
 * method and path.
 */
import { callsIn } from '#contracts/calling/caller.ts';
import type { AdminCalls } from '#contracts/company/admin-calls.ts';
import type { DestinationCalls } from '#contracts/integrations/destination-calls.ts';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

export function adminApi(company: ApiScope) {
  const call = callsIn<AdminCalls & HrCalls & DestinationCalls>(company);
  // Made ahead of the object because the `audit` method below both calls it and takes its
  // parameter type from it.
  const audit = call('GET admin/audit');
  return {
    overview: call('GET admin/overview'),
    workingHours: call('GET admin/working-hours'),
    setWorkingHours: call('PUT admin/working-hours'),
    roles: call('GET admin/roles'),
    permissions: call('GET admin/permissions'),
    createRole: call('POST admin/roles'),
    updateRole: call('PUT admin/roles/:id'),
    deleteRole: call('DELETE admin/roles/:id'),
    security: call('GET admin/security'),
    worldStructure: call('GET admin/worlds/:id/structure'),
    branding: call('GET admin/branding'),
    setBranding: call('PUT admin/branding'),
    // Takes the bare text and wraps it as the body's `base64` field.
    uploadLogo: (base64: string) => call('POST admin/branding/logo')({ base64 }),
    removeLogo: call('DELETE admin/branding/logo'),
    integrations: call('GET admin/integrations'),
    profile: call('GET admin/profile'),
    setProfile: call('PUT admin/profile'),
    // May be called with nothing. A `limit` of 0 is passed on as undefined, so it never asks for
    // zero entries.
    audit: ({ cursor, limit, action }: Parameters<typeof audit>[0] = {}) =>
      audit({ cursor, limit: limit || undefined, action }),
  };
}
