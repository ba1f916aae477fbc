import type {
  CheckinLine,
  CheckinProposal,
  CheckinStatus,
  CheckinToday,
} from '#contracts/assistant/checkins.ts';
import { type Employee, staffOf } from '#service/areas/hr/staff.ts';
import { permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { checkinRulesOf, isAssistantOn } from './assistant-settings.ts';

export type StoredLine = CheckinLine & { taskId?: string; projectId?: string | null };

export interface Checkin extends Pick<CheckinToday, 'day' | 'note' | 'summary' | 'version'> {
  id: string;
  userId: string;
  /** Never "missed": that is what an open one is called once its day has passed. */
  status: CheckinStatus | null;
  snoozes: number;
  snoozedUntilMs?: number;
  /** Ailune has walked over since she last asked. */
  isVisited?: boolean;
  proposal: (CheckinProposal & { lines: StoredLine[] }) | null;
  actions: (StoredLine & { ok: boolean; code?: string })[];
}

/** What it says is read from the tasks whenever it is shown. */
interface StoredDraft {
  id: string;
  projectId: string;
  ownerId: string;
  weekEnd: string;
  isSettled: boolean;
}

export const checkinsOf = companyCollection<Checkin>('checkins', {
  indexes: [['userId', 'day'], ['day']],
});
export const draftsOf = companyCollection<StoredDraft>('checkin-drafts', {
  indexes: [['ownerId']],
});

/** A blank one when there is none yet. */
export function checkinOn(company: CompanyContext, userId: string, day: string): Checkin {
  const id = `${userId} ${day}`;
  const blank = {
    status: null,
    snoozes: 0,
    note: null,
    proposal: null,
    summary: null,
    actions: [],
  };
  return checkinsOf(company).find(id) ?? { id, userId, day, version: 0, ...blank };
}

export function isOpen({ status }: Checkin): boolean {
  return status === null || status === 'asked' || status === 'snoozed';
}

export function isFollowed(
  company: CompanyContext,
  { userId, member, profile }: Employee,
): boolean {
  const { enabled, scope, people, departments } = checkinRulesOf(company);
  const isChosen =
    scope === 'everyone' ||
    people.includes(userId) ||
    departments.includes(profile.departmentId ?? '');
  return (
    enabled &&
    isChosen &&
    isAssistantOn(company) &&
    permissionsOf(company, member).includes('ai.read')
  );
}

/** The followed people who report to the caller. */
export function teamOf(manager: MemberContext): Employee[] {
  return staffOf(manager).filter(
    (person) => person.profile.managerUserId === manager.account.id && isFollowed(manager, person),
  );
}
