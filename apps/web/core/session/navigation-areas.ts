/*
 * Decides from a membership's permissions and modules which areas of the product a person sees,
 * can open or may partly reach. One ordered table holds the rules, and the types for area names
 * and labels are derived from it. Three small predicates judge a single row, and the exported
 * functions combine them with different strictness: shown in the navigation, reachable by a link,
 * or entitled whatever the modules say. Nothing is cached, so an answer is as fresh as the
 * membership passed in.
 */
import type { Membership, Permission } from '#contracts/accounts/session.ts';
import { AREA_RIGHTS, PART_RIGHTS } from '#rules/people/area-permissions.ts';
import { holdsAny } from './memberships.ts';

interface AreaRule {
  area: string;
  /** A key of the world dictionary. */
  label: string;
  /** Any one of them opens the area; an empty list asks for none. */
  permissions: readonly Permission[];
  /**
   * One of these is enough. Without the list no module is asked for, whereas an empty list would
   * close the area to everyone.
   */
  modules?: readonly string[];
  /** Further rights that open a part of its page: links lead there, the navigation does not. */
  partsFor?: readonly Permission[];
}

/** The product's areas, in the order of the navigation. */
export const NAV_AREAS = [
  { area: 'home', label: 'navHome', permissions: AREA_RIGHTS.home },
  { area: 'people', label: 'navPeople', permissions: AREA_RIGHTS.people },
  { area: 'work', label: 'navWork', permissions: AREA_RIGHTS.work },
  { area: 'customers', label: 'navCustomers', permissions: AREA_RIGHTS.customers },
  { area: 'email', label: 'navEmail', permissions: AREA_RIGHTS.email, modules: ['module.mailbox'] },
  {
    area: 'messages',
    label: 'navMessages',
    permissions: AREA_RIGHTS.messages,
    modules: ['module.chat', 'module.communications'],
  },
  {
    area: 'meetings',
    label: 'navMeetings',
    permissions: AREA_RIGHTS.meetings,
    partsFor: PART_RIGHTS.meetings,
  },
  {
    area: 'bookings',
    label: 'navBookings',
    permissions: AREA_RIGHTS.bookings,
    modules: ['module.bookings'],
  },
  { area: 'files', label: 'navFiles', permissions: AREA_RIGHTS.files },
  {
    area: 'finance',
    label: 'navFinance',
    permissions: AREA_RIGHTS.finance,
    partsFor: PART_RIGHTS.finance,
  },
  {
    area: 'reports',
    label: 'navReports',
    permissions: AREA_RIGHTS.reports,
    partsFor: PART_RIGHTS.reports,
  },
  { area: 'mail', label: 'navMail', permissions: AREA_RIGHTS.mail },
  { area: 'sign', label: 'navSign', permissions: AREA_RIGHTS.sign, modules: ['module.sign'] },
  { area: 'support', label: 'navSupport', permissions: AREA_RIGHTS.support },
  { area: 'ailune', label: 'navAilune', permissions: AREA_RIGHTS.ailune, modules: ['module.ai'] },
  { area: 'settings', label: 'navSettings', permissions: AREA_RIGHTS.settings },
  { area: 'admin', label: 'navAdmin', permissions: AREA_RIGHTS.admin },
] as const satisfies readonly AreaRule[];

/**
 * The union of the literal names above. It depends on `as const`: with the table typed as plain
 * `AreaRule[]`, this would widen to `string`.
 */
export type AreaKey = (typeof NAV_AREAS)[number]['area'];

export interface VisibleArea {
  area: AreaKey;
  /** Below the company's home. */
  path: string;
  label: (typeof NAV_AREAS)[number]['label'];
}

/**
 * Missing modules count as none held, so a row that names modules stays closed.
 */
type Rights = Pick<Membership, 'permissions'> & Partial<Pick<Membership, 'modules'>>;

/**
 * Without a membership the list is empty, even for areas that ask for no permission.
 */
export function visibleAreas(membership: Rights | null | undefined): VisibleArea[] {
  return membership ? areasWhere((rule) => admits(rule, membership)) : [];
}

/** Also those of which only a link opens a part. */
export function reachableAreas(membership: Rights): VisibleArea[] {
  // A part right is enough by itself: this side of the "or" does not ask for modules.
  return areasWhere((rule) => admits(rule, membership) || opensPart(rule, membership));
}

function areasWhere(isWanted: (rule: AreaRule) => boolean): VisibleArea[] {
  // Filtering keeps the table's order, which the navigation relies on.
  return NAV_AREAS.filter(isWanted).map(({ area, label }) => ({
    area,
    path: area === 'home' ? '' : area,
    label,
  }));
}

/**
 * As strict as the navigation: a right to a part is not enough, and an unknown name gives false.
 */
export function canOpenArea(membership: Rights | null | undefined, area: string): boolean {
  return visibleAreas(membership).some((visible) => visible.area === area);
}

/** To any part of the area's page, also while the company has it switched off. */
export function hasRightTo(membership: Rights, area: AreaKey): boolean {
  const rule = NAV_AREAS.find((each) => each.area === area);
  // Uses `isPermitted` instead of `admits`, which would also ask for the modules.
  return rule !== undefined && (isPermitted(rule, membership) || opensPart(rule, membership));
}

function admits(rule: AreaRule, rights: Rights): boolean {
  const { modules } = rule;
  return isPermitted(rule, rights) && (!modules || holdsAny(rights.modules ?? [], modules));
}

function opensPart({ partsFor = [] }: AreaRule, rights: Rights): boolean {
  return holdsAny(rights.permissions, partsFor);
}

function isPermitted({ permissions }: AreaRule, rights: Rights): boolean {
  // The empty list needs its own test, because `holdsAny` finds nothing in it and would refuse
  // everybody.
  return permissions.length === 0 || holdsAny(rights.permissions, permissions);
}
