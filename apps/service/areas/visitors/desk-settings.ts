/*
 * Keeps the visitor settings of members' and AI agents' desks, each under the id of its member or
 * agent. Reading one desk falls back to a hidden default, while desksOf lists stored desks alone.
 * Both saves announce an office change.
 */
import { AiDeskSettings, StaffDeskSettings } from '#contracts/visitors/public-office.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { announceOfficeChange } from './office-settings.ts';

export type StaffDesk = StaffDeskSettings & { version: number };
export type AiDesk = AiDeskSettings & { version: number };

const staffOf = companyCollection<{ id: string; desk: StaffDesk }>('office-staff-desks');
const aiOf = companyCollection<{ id: string; desk: AiDesk }>('office-ai-desks');

export const desksOf = (company: CompanyContext) => ({
  staff: staffOf(company)
    .all()
    .map(({ desk }) => desk),
  ai: aiOf(company)
    .all()
    .map(({ desk }) => desk),
});

/** A member who was never set up has nothing to do with visitors. */
export function staffDeskOf(company: CompanyContext, userId: string): StaffDesk {
  // Being hidden needs each of these switched off; voice stays on, ready for when the desk is
  // shown.
  const apart = { visibleToVisitors: false, seesVisitors: false, takesSupport: false, voice: true };
  // Version 0 marks a desk that is not stored yet. The default is built anew on each read and not
  // saved.
  return (
    staffOf(company).find(userId)?.desk ?? {
      ...StaffDeskSettings.parse({ ...apart, userId }),
      version: 0,
    }
  );
}

/**
 * The version is stored as it comes, so whoever calls this has to raise it.
 */
export function saveStaffDesk(company: CompanyContext, desk: StaffDesk): StaffDesk {
  announceOfficeChange(company);
  return staffOf(company).save({ id: desk.userId, desk }).desk;
}

export function aiDeskOf(company: CompanyContext, agentId: string): AiDesk {
  return (
    aiOf(company).find(agentId)?.desk ?? {
      ...AiDeskSettings.parse({ agentId, visible: false }),
      version: 0,
    }
  );
}

export function saveAiDesk(company: CompanyContext, desk: AiDesk): AiDesk {
  announceOfficeChange(company);
  return aiOf(company).save({ id: desk.agentId, desk }).desk;
}
