import { companyHomePath } from '#core/session/paths.ts';

export function mailPath(organizationId: string, sub = ''): string {
  return `${companyHomePath(organizationId)}/email${sub && `/${sub}`}`;
}
