/*
 * Decides which tabs of the people page are offered and which one opens. A name from the address
 * goes through parsePeopleTab; isTabListed then judges the menu by rights and loaded data, and
 * shownTab judges the open tab by fewer facts. The two can differ: a tab may be open without being
 * listed.
 */
import type { Permission } from '#contracts/accounts/session.ts';

export const PEOPLE_TABS = [
  'members',
  'attendance',
  'leave',
  'approvals',
  'invitations',
  'departments',
  'schedules',
  'guests',
] as const;

export type PeopleTab = (typeof PEOPLE_TABS)[number];

export function parsePeopleTab(name: string | null): PeopleTab | undefined {
  // The name "hours" also leads to the schedules; an unknown name gives undefined.
  return name === 'hours' ? 'schedules' : PEOPLE_TABS.find((tab) => tab === name);
}

export interface TabFacts {
  permissions: readonly Permission[];
  /** Undefined until the list of members has said so. */
  canManage: boolean | undefined;
  hasHrDirectory: boolean;
  inbox: { waiting: number; canDecideAi: boolean } | null;
}

export function isTabListed(tab: PeopleTab, facts: TabFacts): boolean {
  const { permissions, inbox } = facts;
  switch (tab) {
    case 'members':
      return true;
    case 'leave':
      return facts.hasHrDirectory;
    case 'approvals': {
      const decides =
        permissions.includes('people.approve') || permissions.includes('automation.approve');
      return inbox !== null && (inbox.waiting > 0 || inbox.canDecideAi || decides);
    }
    case 'invitations':
      // Not yet known counts as no here, but as yes in shownTab.
      return facts.canManage === true;
    case 'guests':
      return permissions.includes('world.invite');
    default:
      return permissions.includes('people.read');
  }
}

/** By rights alone, so that a tab stays open while its data loads and after its last decision. */
export function shownTab(wanted: PeopleTab, facts: TabFacts): PeopleTab {
  // Opens even without the right that lists it.
  if (wanted === 'guests') return wanted;
  const mayOpen =
    wanted === 'invitations'
      ? facts.canManage !== false
      : facts.permissions.includes('people.read');
  return mayOpen ? wanted : 'members';
}
