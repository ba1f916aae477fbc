import type { AdminCalls } from '#contracts/company/admin-calls.ts';
import type { HrCalls } from '#contracts/people/hr-calls.ts';
import { encoded, fixedQuery } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';
import { callsIn } from '#core/service/typed-calls.ts';

interface AuditFilter {
  cursor?: string | null;
  limit?: number;
  action?: string;
}

export function adminApi(company: ApiScope) {
  const api = company.under('admin/');
  const call = callsIn<AdminCalls & HrCalls>(company);
  return {
    overview: () => api.get('overview'),
    workingHours: call('GET admin/working-hours'),
    setWorkingHours: call('PUT admin/working-hours'),
    roles: call('GET admin/roles'),
    permissions: () => api.get('permissions'),
    createRole: (body: object) => api.post('roles', body),
    updateRole: (roleId: string, body: object) => api.put(encoded`roles/${roleId}`, body),
    deleteRole: (roleId: string) => api.delete(encoded`roles/${roleId}`),
    security: call('GET admin/security'),
    worldStructure: (worldId: string) => api.get(encoded`worlds/${worldId}/structure`),
    branding: () => api.get('branding'),
    setBranding: (body: object) => api.put('branding', body),
    uploadLogo: (base64: string) => api.post('branding/logo', { base64 }),
    removeLogo: () => api.delete('branding/logo'),
    integrations: () => api.get('integrations'),
    profile: () => api.get('profile'),
    setProfile: (body: object) => api.put('profile', body),
    audit: ({ cursor, limit, action }: AuditFilter = {}) =>
      api.get(`audit${fixedQuery({ cursor, limit, action })}`),
  };
}
