/*
 * Holds the table that decides which administration pages exist, what they are called and which
 * permissions open them. Navigation, hub and page frame all work from it, so a link and the page
 * behind it follow the same permissions. The rules in `admin-rules.ts` filter it per member and
 * leave its entries unchanged. A section that names a service is kept out of the console's own
 * navigation and is linked below that service's settings instead.
 */
import type { Permission } from '#contracts/accounts/session.ts';
import type { AdminTextKey } from './admin-texts.ts';

/** The areas that show their section of the settings themselves. */
export type ServiceKey = 'support' | 'meetings' | 'email' | 'sign' | 'ailune';

/**
 * The path does more than form the link. `findAdminPage` looks a page up by it and takes the first
 * match, so it has to be unique across all sections. Its first segment tells which section an
 * address belongs to, so the pages of a section share that segment and no other section uses it.
 * For a service's page the rest is the route below the service's settings: 'sign/delivery' becomes
 * 'delivery'.
 */
export interface AdminPage {
  /** Below the administration's base; empty for the overview. */
  path: string;
  label: AdminTextKey;
  /** The permissions that open the page: one of them is enough. */
  any: readonly Permission[];
}

export interface AdminSection {
  /**
   * Also the key to the section's icon and lead in `admin-section-meta.ts` and to its place in the
   * order. An id that is missing from that order is sorted behind the listed ones.
   */
  id: string;
  label: AdminTextKey;
  /**
   * Set when the section belongs to a service's own settings: `visibleAdminSections` then leaves
   * it out and `visibleServicePages` finds it by this key. The key can differ from the id and from
   * the path: the section 'communications' has the service 'meetings', and 'ai' has 'ailune'.
   */
  service?: ServiceKey;
  /**
   * The order counts. The section's own link leads to the first page that the member may see, and
   * the hub lists just the first four. A member with 'ai.approve' alone is left with 'ai/overview'
   * and 'ai/approvals', in that order.
   */
  pages: readonly AdminPage[];
}

/**
 * Takes the permissions as trailing arguments and stores them as the list `any`. For
 * 'people/members' that is 'people.read' and 'people.admin', and holding either opens the page.
 * The key types make a misspelled label or permission fail to compile.
 */
function page(path: string, label: AdminTextKey, ...any: Permission[]): AdminPage {
  return { path, label, any };
}

/** Every administration and settings page of a company. */
export const ADMIN_SECTIONS: readonly AdminSection[] = [
  {
    id: 'overview',
    label: 'secOverview',
    pages: [page('', 'secOverview', 'company.admin.read')],
  },
  {
    id: 'people',
    label: 'secPeople',
    pages: [
      page('people/members', 'pMembers', 'people.read', 'people.admin'),
      page('people/invitations', 'pInvitations', 'people.admin'),
      page('people/guests', 'pGuests', 'guests.read', 'guests.manage'),
      page('people/departments', 'pDepartments', 'people.read'),
      page('people/working-hours', 'pWorkingHours', 'company.admin.read'),
      page('people/notifications', 'pTeamNotifications', 'people.admin'),
    ],
  },
  {
    id: 'access',
    label: 'secAccess',
    pages: [
      page('access/roles', 'pRoles', 'roles.read', 'roles.manage'),
      page('access/permissions', 'pPermissions', 'roles.read', 'roles.manage'),
      page('access/guest-policies', 'pGuestPolicies', 'guests.manage', 'world.invite'),
      page('access/security', 'pSecurity', 'company.admin.read'),
    ],
  },
  {
    id: 'workspace',
    label: 'secWorkspace',
    pages: [
      page('workspace/worlds', 'pWorlds', 'company.admin.read'),
      page('workspace/floors', 'pFloors', 'company.admin.read'),
      page('workspace/rooms', 'pRooms', 'company.admin.read'),
      page('workspace/branding', 'pBranding', 'company.admin.read'),
      page('workspace/environments', 'pEnvironments', 'world.manage'),
    ],
  },
  {
    id: 'communications',
    label: 'secCommunications',
    service: 'meetings',
    pages: [
      page('communications/meetings', 'pMeetings', 'communications.read'),
      page('communications/recording', 'pRecording', 'communications.admin'),
      page('communications/guest-policy', 'pGuestPolicy', 'communications.admin'),
      page('communications/settings', 'pSettings', 'communications.admin'),
    ],
  },
  {
    id: 'email',
    label: 'secEmail',
    service: 'email',
    pages: [page('email/mailboxes', 'pCompanyMailboxes', 'mailbox.admin')],
  },
  {
    id: 'sign',
    label: 'secSign',
    service: 'sign',
    pages: [
      page('sign/settings', 'pSignSettings', 'sign.admin'),
      page('sign/delivery', 'pSignDelivery', 'sign.admin'),
      page('sign/evidence', 'pSignEvidence', 'sign.admin'),
      page('sign/webhooks', 'pSignWebhooks', 'sign.admin'),
    ],
  },
  {
    id: 'visitors',
    label: 'secVisitors',
    pages: [
      page('visitors/overview', 'pVisitorsOverview', 'visitors.read', 'visitors.manage'),
      page('visitors/active', 'pVisitorsActive', 'visitors.read', 'visitors.manage'),
      page('visitors/waiting', 'pVisitorsWaiting', 'visitors.read', 'visitors.manage'),
      page('visitors/links', 'pVisitorLinks', 'visitors.read', 'visitors.manage'),
      page('visitors/events', 'pVisitorEvents', 'visitors.read', 'visitors.manage'),
      page('visitors/office', 'pVisitorOffice', 'visitors.read', 'visitors.manage'),
      page('visitors/zones', 'pVisitorZones', 'visitors.read', 'visitors.manage'),
      page('visitors/history', 'pVisitorHistory', 'visitors.read', 'visitors.manage'),
      page('visitors/settings', 'pVisitorSettings', 'visitors.read', 'visitors.manage'),
    ],
  },
  {
    id: 'integrations',
    label: 'secIntegrations',
    pages: [page('integrations', 'pIntegrations', 'company.admin.read')],
  },
  {
    id: 'company',
    label: 'secCompany',
    pages: [
      page('company/profile', 'pProfile', 'company.admin.read'),
      page('company/domains', 'pDomains', 'people.admin'),
      page('company/addresses', 'pAddresses', 'people.admin'),
      page('company/audit', 'pAudit', 'audit.read'),
    ],
  },
  {
    id: 'support',
    label: 'secSupport',
    service: 'support',
    pages: [
      page('support/overview', 'pSupportOverview', 'support.admin'),
      page('support/channels', 'pSupportChannels', 'support.admin'),
      page('support/inboxes', 'pSupportInboxes', 'support.admin'),
      page('support/queues', 'pSupportQueues', 'support.admin'),
      page('support/slas', 'pSupportSlas', 'support.admin'),
      page('support/hours', 'pSupportHours', 'support.admin'),
      page('support/widgets', 'pSupportWidgets', 'support.admin'),
      page('support/routing', 'pSupportRouting', 'support.admin'),
      page('support/canned', 'pSupportCanned', 'support.admin', 'support.approve'),
      page('support/help', 'pSupportHelp', 'support.admin', 'support.approve'),
      page('support/agents', 'pSupportAgents', 'support.admin', 'support.approve'),
      page('support/settings', 'pSupportSettings', 'support.admin'),
    ],
  },
  {
    id: 'ai',
    label: 'secAi',
    service: 'ailune',
    pages: [
      page('ai/overview', 'pAiOverview', 'ai.admin', 'ai.approve'),
      page('ai/ailune', 'pAiAilune', 'ai.admin'),
      page('ai/checkins', 'pAiCheckins', 'ai.admin'),
      page('ai/employees', 'pAiRoster', 'ai.admin'),
      page('ai/knowledge', 'pAiKnowledge', 'ai.admin'),
      page('ai/approvals', 'pAiApprovals', 'ai.approve'),
    ],
  },
];
