import { gives } from '#contracts/calls.ts';
import type { CompanyRole, SecurityPolicy } from './admin.ts';

export const ADMIN_CALLS = {
  'GET admin/roles': gives<{ roles: CompanyRole[]; canManage: boolean }>(),
  'GET admin/security': gives<SecurityPolicy>(),
};

export type AdminCalls = typeof ADMIN_CALLS;
