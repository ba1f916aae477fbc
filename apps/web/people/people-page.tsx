/*
 * Draws the people page, from the member list to leave, approvals and schedules, as one set of
 * tabs. A single hook gathers the loaded data, the view state and the action runner into one
 * object, and the header, the tab contents and the member panel all work from it. An action
 * started through the runner therefore refreshes the same list that the other parts read. The open
 * tab decides the header action, the toolbar and the content together, while the panel and the
 * dialogs are drawn beside them.
 */
import { Plus } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import type { MemberList } from '#contracts/people/members.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { DepartmentsPage } from './admin/departments-page.tsx';
import { MembersTab, MembersToolbar } from './directory/members-tab.tsx';
import { useDirectory } from './directory/use-directory.ts';
import { useReach } from './directory/use-reach.ts';
import { GuestsTab } from './guests/guests-tab.tsx';
import { ApprovalsInbox } from './hr/approvals/approvals-inbox.tsx';
import { AttendanceTab } from './hr/attendance/attendance-tab.tsx';
import { useHrText } from './hr/hr-texts.ts';
import { LeaveTab } from './hr/leave/leave-tab.tsx';
import { SchedulesTab } from './hr/schedules/schedules-tab.tsx';
import { InvitationOutcome } from './invitations/invitation-parts.tsx';
import {
  firstFilter,
  type InvitationFilter,
  InvitationsTab,
  InvitationsToolbar,
} from './invitations/invitations-tab.tsx';
import { InviteButton, InviteDialog } from './invitations/invite-button-and-dialog.tsx';
import { useInvitations } from './invitations/use-invitations.ts';
import { type PeopleTab, useTabs } from './page/tabs.tsx';
import { useManagement } from './page/use-management.ts';
import { usePeopleData } from './page/use-people-data.ts';
import { usePeopleView } from './page/use-people-view.ts';
import { useReloadOnLink } from './page/use-reload-on-link.ts';
import { MemberPanel } from './panel/member-panel.tsx';

/**
 * What one tab contributes to the page. A part that is left out draws nothing, so a tab without an
 * action leaves that place in the header empty.
 */
interface TabParts {
  action?: ReactNode;
  toolbar?: ReactNode;
  content?: ReactNode;
}

export function People() {
  const { t } = useText();
  const page = usePeoplePage();
  const { view, data, runner, invitations } = page;
  // The tab asked for goes in together with the data, and the tab to show comes out. Use the
  // returned `tab` from here on, since `view.tab` is only the request.
  const { tab, items } = useTabs(view.tab, data);
  const { action, toolbar, content } = useTabParts(tab, page);
  return (
    <Page>
      <PageHeader service title={t('people')} actions={action} />
      <InlineError error={runner.error} />
      <InvitationOutcome notice={runner.notice} shownLink={invitations.shownLink} />
      <PageSections
        label={t('people')}
        title={t('people')}
        items={items}
        value={tab}
        onChange={view.showTab}
        toolbar={toolbar}
      >
        {content}
      </PageSections>
      <SelectedMember {...page} />
      {page.management.dialog}
      {view.isInviting && <InviteDialog reload={data.list.reload} onClose={view.closeInvite} />}
    </Page>
  );
}

/**
 * Derived from the hook, so a field added to its result reaches the tab parts and the member panel
 * without a second declaration.
 */
type PeoplePage = ReturnType<typeof usePeoplePage>;

function usePeoplePage() {
  const data = usePeopleData();
  const view = usePeopleView();
  // Built before the returned object because invitations and management are both handed this
  // runner. Its one error and one notice are what the top of the page shows.
  const runner = useAction({
    reload() {
      data.list.reload();
      // Somebody who was removed is no longer anybody's manager.
      data.hrDirectory.reload();
    },
  });
  // `reloadWaiting` is declared further down; this works because function declarations are
  // hoisted. Turned into a `const` arrow function, it would have to move above this line.
  useReloadOnLink(reloadWaiting);
  useNews(() => {
    reloadWaiting();
    data.list.reload();
    data.directory.reload();
  });

  // The approvals tab draws these two resources side by side, so they are reloaded as a pair.
  function reloadWaiting() {
    data.inbox.reload();
    data.corrections.reload();
  }

  // Reach is looked up for the first world alone. Until the worlds have loaded, or when there are
  // none, the hook gets undefined as the id.
  return {
    data,
    runner,
    view,
    directory: useDirectory(data),
    invitations: useInvitations(data.list.data, runner),
    management: useManagement(runner, data.list.data),
    reachOf: useReach(data.worlds.data?.[0]?.id),
  };
}

function useTabParts(tab: PeopleTab, page: PeoplePage): TabParts {
  const { view, data, directory, invitations, management, reachOf } = page;
  const { h } = useHrText();
  // Kept at page level and not in the invitations tab, so a chosen filter survives a visit to
  // another tab.
  const [chosenFilter, setFilter] = useState<InvitationFilter>();
  // Without the right to manage, or before the list has loaded, this is false or undefined, and
  // React draws neither.
  const invite = data.list.data?.canManage && <InviteButton onClick={view.openInvite} />;
  // For tabs that wait for the member list. Invitations and guests ignore the list they are
  // handed, yet they still go through its resource view.
  const inCard = (draw: (list: MemberList) => ReactNode) => (
    <Card flush={tab !== 'guests'}>
      <ResourceView resource={data.list} keep>
        {draw}
      </ResourceView>
    </Card>
  );

  // There is no default case: the return type excludes undefined, so under strict null checks a
  // new tab without a case here fails to compile.
  switch (tab) {
    case 'members':
      return {
        action: invite,
        toolbar: <MembersToolbar directory={directory} />,
        content: inCard((list) => (
          <MembersTab
            list={list}
            directory={directory}
            selectedId={view.selectedId}
            reachOf={reachOf}
            onOpen={view.select}
            onRemove={management.remove}
            onInvite={view.openInvite}
          />
        )),
      };
    case 'invitations': {
      const { rows } = invitations;
      // Until somebody picks a filter, the rows decide it anew on each render, so the starting
      // filter can still change as invitations arrive. After a pick, the rows no longer matter.
      const filter = chosenFilter ?? firstFilter(rows);
      return {
        action: invite,
        toolbar: rows.length > 0 && (
          <InvitationsToolbar rows={rows} filter={filter} onChange={setFilter} />
        ),
        content: inCard(() => (
          <InvitationsTab invitations={invitations} filter={filter} onInvite={view.openInvite} />
        )),
      };
    }
    case 'guests':
      return { content: inCard(() => <GuestsTab worlds={data.worlds} />) };
    case 'departments':
      return { content: <DepartmentsPage embedded onChanged={data.hrDirectory.reload} /> };
    case 'attendance': {
      // Attendance gets this link only once the inbox has data; otherwise it receives undefined
      // and has no approvals to lead to.
      const openApprovals = () => view.showTab('approvals');
      return {
        content: <AttendanceTab onOpenApprovals={data.inbox.data ? openApprovals : undefined} />,
      };
    }
    case 'leave':
      // The button sits in the header and the request form in the tab, so the flag that opens the
      // form lives in the shared view state.
      return {
        action: (
          <PrimaryButton icon={<Plus />} onClick={() => view.askLeave(true)}>
            {h('requestLeave')}
          </PrimaryButton>
        ),
        content: <LeaveTab asking={view.isAskingLeave} onAsking={view.askLeave} />,
      };
    case 'approvals':
      return { content: <ApprovalsInbox inbox={data.inbox} corrections={data.corrections} /> };
    case 'schedules':
      return { content: <SchedulesTab /> };
  }
}

function SelectedMember({ view, data, directory, management, reachOf }: PeoplePage) {
  const { me } = useWorkspace();
  const list = data.list.data;
  // The row is looked up on each render, not stored, so the panel follows reloaded data. If the
  // selected id has no row any more, the panel disappears.
  const row = directory.rows.find(({ id }) => id === view.selectedId);
  if (!list || !row) return null;
  // On their own row viewers get neither reach nor management, even if they may manage the list,
  // so they cannot change or remove themselves from this panel.
  const isOther = row.id !== me.user.id;
  // The `key` makes React build a new panel for each person, so nothing typed or opened for one
  // member carries over to the next.
  return (
    <MemberPanel
      key={row.id}
      row={row}
      roleNames={list.roleNames}
      hr={data.hrDirectory.data}
      onHrChanged={data.hrDirectory.reload}
      reach={isOther ? reachOf(row.member) : null}
      manage={isOther && list.canManage ? management : null}
      onClose={view.closePanel}
    />
  );
}
