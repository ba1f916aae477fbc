/*
 * Holds the labels and tones for membership statuses and roles, the wording of a role, and the
 * text match for searching people. The two status tables must cover all of MemberStatus to
 * compile, while the role tones are partial, so a lookup there can give undefined.
 */
import type { MemberList, MemberStatus } from '#contracts/people/members.ts';
import type { Tone } from '#core/kit/styles/tone.ts';
import { isBuiltInRole, ROLE_LABELS } from '#core/session/role-labels.ts';
import type { DictionaryKey } from '#core/texts/dictionary.ts';
import { containsFolded } from '#rules/texts/search-matching.ts';

export const MEMBER_STATUS_LABELS: Record<MemberStatus, DictionaryKey> = {
  pending: 'statusPending',
  accepted: 'statusAccepted',
  revoked: 'statusRevoked',
  expired: 'statusExpired',
  active: 'statusActive',
  invited: 'statusInvited',
};

export const MEMBER_STATUS_TONES: Record<MemberStatus, Tone> = {
  active: 'success',
  accepted: 'success',
  pending: 'info',
  invited: 'info',
  revoked: 'muted',
  expired: 'muted',
};

export const ROLE_TONES: Partial<Record<string, Tone>> = {
  owner: 'purple',
  admin: 'info',
  manager: 'success',
  employee: 'muted',
  restricted: 'warning',
};

export function memberRoleLabel(
  t: (key: DictionaryKey) => string,
  role: string,
  customNames?: MemberList['roleNames'],
): string {
  if (isBuiltInRole(role)) return t(ROLE_LABELS[role]);
  // A role that is neither built in nor named in customNames reads as the employee label.
  return customNames?.[role] ?? t('roleEmployee');
}

export function matchesSearch(query: string, ...fields: (string | null | undefined)[]): boolean {
  // A missing field counts as empty text; without fields the result is false.
  return fields.some((field) => containsFolded(field ?? '', query.trim()));
}
