/*
 * Builds the administration's link targets, all from the company's home: the console lies below
 * `/admin`, a service's settings below that service's area. A missing page or the overview's empty
 * path gives the base itself, so no link ends in a stray slash.
 */
import { companyHomePath } from '#core/session/paths.ts';
import type { AdminPage, ServiceKey } from './admin-sections.ts';

/** Where each service's area lies below the company's home. */
const SERVICE_ROUTES: Readonly<Record<ServiceKey, string>> = {
  support: 'support',
  meetings: 'meetings',
  email: 'email',
  sign: 'sign',
  ailune: 'ailune',
};

export function adminBasePath(organizationId: string): string {
  return `${companyHomePath(organizationId)}/admin`;
}

export function adminPagePath(base: string, page: AdminPage | undefined): string {
  return page?.path ? `${base}/${page.path}` : base;
}

export function serviceHomePath(organizationId: string, service: ServiceKey): string {
  return `${companyHomePath(organizationId)}/${SERVICE_ROUTES[service]}`;
}

export function serviceSettingsPath(organizationId: string, service: ServiceKey): string {
  return `${serviceHomePath(organizationId, service)}/settings`;
}
