import { serviceSettingsPath } from '#core/administration/admin-paths.ts';
import { companyHomePath } from '#core/session/paths.ts';

/** `below` is such as "inbox/" and a conversation's id, or "settings/widgets". */
export function supportAreaPath(organizationId: string, below?: string): string {
  return `${companyHomePath(organizationId)}/support${below ? `/${below}` : ''}`;
}

/** The administration of all AI Employees, or of one. */
export function aiEmployeesPath(organizationId: string, id?: string): string {
  const one = id ? `/${encodeURIComponent(id)}` : '';
  return `${serviceSettingsPath(organizationId, 'ailune')}/employees${one}`;
}
