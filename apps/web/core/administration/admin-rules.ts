import type { Membership, Permission } from '#contracts/accounts/session.ts';
import { holdsAny } from '#core/session/memberships.ts';
import {
  ADMIN_SECTIONS,
  type AdminPage,
  type AdminSection,
  type ServiceKey,
} from './admin-sections.ts';

const ADMIN_SECTION_ORDER = [
  'overview',
  'people',
  'access',
  'workspace',
  'communications',
  'email',
  'visitors',
  'support',
  'sign',
  'ai',
  'company',
  'integrations',
];

type Rights = Pick<Membership, 'permissions'> | null;

export function canSeeAdminPage(permissions: readonly Permission[], page: AdminPage): boolean {
  return holdsAny(permissions, page.any);
}

/** The console's and the services' sections, each cut down to the pages that the member may see. */
export function permittedSections(membership: Rights): AdminSection[] {
  const permissions = membership?.permissions ?? [];
  return ADMIN_SECTIONS.map((section) => ({
    ...section,
    pages: section.pages.filter((page) => canSeeAdminPage(permissions, page)),
  })).filter(({ pages }) => pages.length > 0);
}

export function visibleAdminSections(membership: Rights): AdminSection[] {
  return permittedSections(membership).filter(({ service }) => !service);
}

export function visibleServicePages(membership: Rights, service: ServiceKey): readonly AdminPage[] {
  return permittedSections(membership).find((section) => section.service === service)?.pages ?? [];
}

export function sortAdminSections(sections: readonly AdminSection[]): AdminSection[] {
  const place = ({ id }: AdminSection) =>
    ADMIN_SECTION_ORDER.includes(id) ? ADMIN_SECTION_ORDER.indexOf(id) : ADMIN_SECTION_ORDER.length;
  return sections.toSorted((a, b) => place(a) - place(b));
}

export function findAdminPage(path: string): AdminPage | null {
  return ADMIN_SECTIONS.flatMap(({ pages }) => pages).find((page) => page.path === path) ?? null;
}

/** The section that a path below the console's base lies in. */
export function currentAdminSection(sections: readonly AdminSection[], path: string) {
  const wanted = firstSegment(path);
  return sections.find(({ pages }) => pages.some((page) => firstSegment(page.path) === wanted));
}

/** A service's page as it is routed below that service's settings. */
export function servicePageKey({ path }: AdminPage): string {
  return path.slice(path.indexOf('/') + 1);
}

export function firstSegment(path: string): string {
  return path.replace(/\/.*/, '');
}

/** What follows `base` in a location's path, without outer slashes; empty when it lies elsewhere. */
export function pathBelow(base: string, pathname: string): string {
  if (!pathname.startsWith(`${base}/`)) return '';
  return pathname.slice(base.length).replace(/^\/+|\/+$/g, '');
}
