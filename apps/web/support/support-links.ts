import { companyHomePath } from '#core/session/paths.ts';

/** `below` is such as "inbox/" and a conversation's id, or "settings/widgets". */
export function supportAreaPath(organizationId: string, below?: string): string {
  return `${companyHomePath(organizationId)}/support${below ? `/${below}` : ''}`;
}
