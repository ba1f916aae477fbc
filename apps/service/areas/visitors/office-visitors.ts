import type { OfficeConversation } from '#contracts/visitors/office-admin.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { officeSettingsOf } from './office-settings.ts';

/** Visits that began at the public door, by the visit's id. */
export const walkInsOf = companyCollection<{
  id: string;
  /** How the door knows this person again, as a digest. A ban holds against it. */
  visitorKey: string;
  arrivedAt: string;
}>('office-walk-ins', { indexes: [['arrivedAt'], ['visitorKey']] });

export function isWalkIn(company: CompanyContext, visitId: string): boolean {
  return walkInsOf(company).find(visitId) !== undefined;
}

/** By the visit's id. */
export const mutedVisitsOf = companyCollection<{ id: string }>('office-muted-visits');

export function isMuted(company: CompanyContext, visitId: string): boolean {
  return mutedVisitsOf(company).find(visitId) !== undefined;
}

export function mayVisitorSpeak(company: CompanyContext, visitId: string): boolean {
  return !isMuted(company, visitId) && officeSettingsOf(company).visitorVoicePausedAt === null;
}

/** A visitor at a desk, or in an event. */
export interface StoredConversation extends OfficeConversation {
  visitId: string;
  with: 'member' | 'ai' | 'event';
  /** The user, AI Employee or event. */
  targetId: string;
  startedAt: string;
  endedAt?: string;
}

export const officeConversationsOf = companyCollection<StoredConversation>('office-conversations', {
  indexes: [['startedAt'], ['visitId', 'startedAt']],
});
