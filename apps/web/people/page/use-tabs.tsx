/*
 * Joins the tab rules with the loaded people data to give the page its menu and its open tab. The
 * data is first reduced to TabFacts, and both answers are drawn from those same facts. The open
 * tab is decided separately from the list, so it need not be among the items.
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
import type { SectionItem } from '#core/kit/page/surface.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useAttendanceText } from '#people/hr/attendance-texts.ts';
import { useHrText } from '#people/hr/hr-texts.ts';
import { isTabListed, PEOPLE_TABS, type PeopleTab, shownTab, type TabFacts } from './tab-rules.ts';
import type { PeopleData } from './use-people-data.ts';

/** The tabs that this member is offered, and the one that is open. */
export function useTabs(wanted: PeopleTab, { list, hrDirectory, inbox, corrections }: PeopleData) {
  const { h } = useHrText();
  const { a } = useAttendanceText();
  // Adds up three sources, any of which may be missing; two leave requests and one correction make
  // 3.
  const waiting = [inbox.data?.leave, inbox.data?.approvals, corrections.data].flatMap(
    (some): unknown[] => some ?? [],
  ).length;
  // Stays undefined until the list has loaded; invitations with another status are not counted.
  const pending = list.data?.invitations.filter(({ status }) => status === 'pending').length;
  // Only null rules out the HR directory, so data that is still undefined does not hide the leave
  // tab. An inbox without data is passed on as it is.
  const facts: TabFacts = {
    permissions: useWorkspace().membership.permissions,
    canManage: list.data?.canManage,
    hasHrDirectory: hrDirectory.data !== null,
    inbox: inbox.data && { waiting, canDecideAi: inbox.data.canDecideAi },
  };

  const [team, manage] = [h('groupTeam'), h('groupManage')];
  // Being a full Record, this must gain an entry whenever a tab is added to PEOPLE_TABS.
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
