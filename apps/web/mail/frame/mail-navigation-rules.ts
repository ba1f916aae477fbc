/*
 * Decides which sections and tabs of the mail area a member sees, and which of them counts as
 * current. The first segment of an address picks a tab group from one table, and the member's
 * permissions then thin that group out. bestMailNavEntry takes the entries that are left and picks
 * the one closest to the address. Nothing here keeps state: address and permissions come in as
 * arguments.
 */
import type { Permission } from '#contracts/accounts/session.ts';
import { firstSegment } from '#core/administration/admin-rules.ts';
import { holdsAny } from '#core/session/memberships.ts';
import type { MailTextKey } from '#mail/mail-texts.ts';

export interface MailTab {
  /** Below the area's path, with its query. */
  to: string;
  label: MailTextKey;
  any: readonly Permission[];
}

export interface MailNavItem {
  /**
   * Also the section's identity: it is compared with what mailSectionHome returns, and '' stands
   * for the area's own start page.
   */
  path: string;
  label: MailTextKey;
  icon: string;
  /**
   * One of these rights is enough. An empty list would hide the entry from everybody.
   */
  any: readonly Permission[];
}

const READ = ['marketing.read'] as const;
const ADMIN = ['marketing.admin'] as const;
const EITHER = [...ADMIN, ...READ] as const;

/**
 * The first tab of a group is its home: mailSectionHome returns its `to`, which must equal a path
 * in mailNavigation or no section is marked as current. This holds for the other groups too.
 */
const CAMPAIGN_TABS: readonly MailTab[] = [
  { to: 'campaigns', label: 'navCampaigns', any: READ },
  { to: 'templates', label: 'templatesMine', any: READ },
  { to: 'templates?tab=gallery', label: 'templatesGallery', any: READ },
];

const AUDIENCE_TABS: readonly MailTab[] = [
  { to: 'contacts', label: 'tabAllContacts', any: READ },
  { to: 'lists', label: 'navLists', any: READ },
  { to: 'segments', label: 'navSegments', any: READ },
  { to: 'forms', label: 'navForms', any: READ },
  { to: 'contacts/attributes', label: 'attributesTitle', any: READ },
  { to: 'contacts/suppressions', label: 'suppressionsTitle', any: READ },
];

/**
 * The plain "transactional" also catches an unknown ?tab=, since an entry without a tab matches
 * whatever tab the address has.
 */
const AUTOMATION_TABS: readonly MailTab[] = [
  { to: 'automations', label: 'navAutomations', any: READ },
  { to: 'transactional', label: 'transactionalTab_messages', any: READ },
  { to: 'transactional?tab=keys', label: 'transactionalTab_keys', any: ADMIN },
  { to: 'transactional?tab=webhooks', label: 'transactionalTab_webhooks', any: ADMIN },
  { to: 'transactional?tab=guide', label: 'transactionalTab_guide', any: READ },
];

const SETTINGS_TABS: readonly MailTab[] = [
  { to: 'settings', label: 'settingsTab_general', any: ADMIN },
  { to: 'settings?tab=brand', label: 'settingsTab_brand', any: ADMIN },
  { to: 'settings?tab=media', label: 'settingsTab_media', any: ADMIN },
  { to: 'domains', label: 'tabDomains', any: EITHER },
  { to: 'senders', label: 'tabSenders', any: EITHER },
  { to: 'integrations', label: 'navIntegrations', any: ADMIN },
];

/** By the first segment of the address below the area, which may be any word. */
const TAB_GROUPS = new Map(
  Object.entries({
    campaigns: CAMPAIGN_TABS,
    templates: CAMPAIGN_TABS,
    contacts: AUDIENCE_TABS,
    lists: AUDIENCE_TABS,
    segments: AUDIENCE_TABS,
    forms: AUDIENCE_TABS,
    automations: AUTOMATION_TABS,
    transactional: AUTOMATION_TABS,
    settings: SETTINGS_TABS,
    domains: SETTINGS_TABS,
    senders: SETTINGS_TABS,
    integrations: SETTINGS_TABS,
  }),
);

const mailNavigation: readonly MailNavItem[] = [
  { path: '', label: 'navHome', icon: 'overview', any: READ },
  { path: 'campaigns', label: 'navCampaigns', icon: 'campaigns', any: READ },
  { path: 'contacts', label: 'navContacts', icon: 'contacts', any: READ },
  { path: 'automations', label: 'navAutomations', icon: 'automations', any: READ },
  { path: 'analytics', label: 'navReports', icon: 'analytics', any: READ },
  { path: 'settings', label: 'navSettings', icon: 'settings', any: ADMIN },
];

export function visibleMailNavigation(permissions: readonly string[]): MailNavItem[] {
  return mailNavigation.filter(({ any }) => any.some((right) => permissions.includes(right)));
}

/** The tabs that a member sees at an address below the area. A domain's set-up stands alone. */
export function mailTabsOf(below: string, permissions: readonly Permission[]): MailTab[] {
  // "senders/domains/42" begins with "senders" and would otherwise get the settings tabs.
  if (below.startsWith('senders/domains/')) return [];
  const tabs = TAB_GROUPS.get(firstSegment(below)) ?? [];
  return tabs.filter(({ any }) => holdsAny(permissions, any));
}

/** Whether one of them names this very page, and not only the section it lies in. */
export function isMailTabPage(below: string, permissions: readonly Permission[]): boolean {
  const tabs = mailTabsOf(below, permissions);
  // The query is cut off the tab only, so "templates" is named while "lists/42" is not. A single
  // visible tab does not count, just as MailTabbar draws no bar for it.
  return tabs.length > 1 && tabs.some(({ to }) => to.split('?')[0] === below);
}

/** The section whose tabs hold the page: "lists" belongs to "contacts". */
export function mailSectionHome(group: string): string {
  // A word without a group comes back unchanged, so '' stays '' and matches the home entry.
  return TAB_GROUPS.get(group)?.[0]?.to ?? group;
}

/** The entry that says most about the current page: the longest path, then the one with its tab. */
export function bestMailNavEntry(
  entries: readonly { to: string }[],
  path: string,
  search: string,
): string | null {
  // A leading "?" is dropped because a doubled one would leave readTarget with an empty query.
  const here = readTarget(`${path}?${search.replace(/^\?/, '')}`);
  const matches = entries
    .map(({ to }) => ({ to, ...readTarget(to) }))
    .filter(({ segments }) => segments.every((segment, index) => segment === here.segments[index]))
    .filter(({ tab }) => tab === null || tab === here.tab);
  // "contacts/attributes" scores 4 and beats "contacts" with 2. A matching tab adds 1, which
  // decides between equal paths but cannot outweigh a segment.
  const score = ({ segments, tab }: typeof here) => 2 * segments.length + (tab === null ? 0 : 1);
  // The filters made a new array, so sorting leaves the caller's entries alone. On a tie the
  // earlier entry wins.
  return matches.sort((one, other) => score(other) - score(one))[0]?.to ?? null;
}

/**
 * Empty parts are dropped, so extra slashes do not count. An entry with an empty path has no
 * segments and matches every address, with the lowest score.
 */
function readTarget(target: string) {
  const [path = '', query] = target.split('?');
  return { segments: path.split('/').filter(Boolean), tab: new URLSearchParams(query).get('tab') };
}
