/*
 * Holds the rules for the tabs of the people page together with the hook that applies them.
 * useTabs condenses the loaded people data and the viewer's permissions into TabFacts, passes
 * these to isTabListed for the menu and to shownTab for the open tab, and adds labels, icons and
 * counts. The rules themselves are plain functions of their arguments, so they can be tested
 * without rendering.
 */
import {
  CalendarClock,
  Clock,
  DoorOpen,
  Inbox,
  MailPlus,
  Network,
  TreePalm,
  Users,
} from 'lucide-react';
import type { Permission } from '#contracts/accounts/session.ts';
import type { SectionItem } from '#core/kit/page/surface.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useAttendanceText } from '#people/hr/attendance-texts.ts';
import { useHrText } from '#people/hr/hr-texts.ts';
import type { PeopleData } from './use-people-data.ts';

/**
 * The order here is the order of the menu, since the list is filtered and not sorted.
 */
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
  // Comparing against the list, rather than looking up a key, keeps names such as "toString" from
  // passing as tabs.
  return name === 'hours' ? 'schedules' : PEOPLE_TABS.find((tab) => tab === name);
}

export interface TabFacts {
  permissions: readonly Permission[];
  /** Undefined until the list of members has said so. */
  canManage: boolean | undefined;
  hasHrDirectory: boolean;
  /**
   * Null means there is no inbox to show, which hides the approvals whatever the permissions say.
   */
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
      // With nothing waiting, the tab is still listed for those who may decide. An inbox with
      // waiting 0 and only people.read stays hidden; waiting 1 shows it without any right.
      return inbox !== null && (inbox.waiting > 0 || inbox.canDecideAi || decides);
    }
    case 'invitations':
      return facts.canManage === true;
    case 'guests':
      return permissions.includes('world.invite');
    // Covers attendance, departments and schedules.
    default:
      return permissions.includes('people.read');
  }
}

/** By rights alone, so that a tab stays open while its data loads and after its last decision. */
export function shownTab(wanted: PeopleTab, facts: TabFacts): PeopleTab {
  if (wanted === 'guests') return wanted;
  // Only a definite false closes the invitations, so a link to them survives the loading of the
  // list. The other tabs need people.read, else the members open.
  const mayOpen =
    wanted === 'invitations'
      ? facts.canManage !== false
      : facts.permissions.includes('people.read');
  return mayOpen ? wanted : 'members';
}

/** The tabs that this member is offered, and the one that is open. */
export function useTabs(wanted: PeopleTab, { list, hrDirectory, inbox, corrections }: PeopleData) {
  const { h } = useHrText();
  const { a } = useAttendanceText();
  // Missing lists count as empty: two leave requests, no approvals and one correction give 3.
  const waiting = [inbox.data?.leave, inbox.data?.approvals, corrections.data].flatMap(
    (some): unknown[] => some ?? [],
  ).length;
  const pending = list.data?.invitations.filter(({ status }) => status === 'pending').length;
  const facts: TabFacts = {
    permissions: useWorkspace().membership.permissions,
    canManage: list.data?.canManage,
    hasHrDirectory: hrDirectory.data !== null,
    inbox: inbox.data && { waiting, canDecideAi: inbox.data.canDecideAi },
  };

  const [team, manage] = [h('groupTeam'), h('groupManage')];
  // A count of 0 becomes undefined for approvals and invitations, so no zero is passed on.
  const looks: Record<PeopleTab, Omit<SectionItem, 'value'>> = {
    members: {
      label: h('members'),
      icon: <Users />,
      group: team,
      count: list.data?.members.length,
    },
    attendance: { label: a('tab'), icon: <Clock />, group: team },
    leave: { label: h('leave'), icon: <TreePalm />, group: team },
    approvals: { label: h('approvals'), icon: <Inbox />, group: team, count: waiting || undefined },
    invitations: {
      label: h('invitationsTitle'),
      icon: <MailPlus />,
      group: manage,
      count: pending || undefined,
    },
    departments: { label: h('departments'), icon: <Network />, group: manage },
    schedules: { label: a('schedulesTab'), icon: <CalendarClock />, group: manage },
    guests: { label: h('guests'), icon: <DoorOpen />, group: manage },
  };
  const listed = PEOPLE_TABS.filter((tab) => isTabListed(tab, facts));
  return {
    tab: shownTab(wanted, facts),
    items: listed.map((value) => ({ value, ...looks[value] })),
  };
}
