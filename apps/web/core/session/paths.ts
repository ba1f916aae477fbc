import type { Membership } from '#contracts/accounts/session.ts';
import { findMembership } from './memberships.ts';
import { useSessionStore } from './session-store.ts';

const PRODUCT_DOMAIN: string = import.meta.env.VITE_PRODUCT_DOMAIN ?? 'velkari.example';
const LOOPBACK_HOSTS = ['127.0.0.1', '[::1]', '::1'];

export function isUuid(text: string | null | undefined): text is string {
  return /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i.test(text ?? '');
}

/** By the company's slug when the signed-in person's memberships know one, else by its id. */
export function companyHomePath(organizationId: string): string {
  const membership = findMembership(useSessionStore.getState().me, organizationId);
  return `/app/${encodeURIComponent(membership?.slug || organizationId)}`;
}

/** The shortest address that opens this world; without a world, the company's default one. */
export function worldPath(
  membership: Pick<Membership, 'organizationId' | 'slug' | 'defaultWorldId'>,
  world?: string | { id: string; slug?: string | null } | null,
): string {
  const { id, slug } = typeof world === 'string' ? { id: world, slug: null } : (world ?? {});
  if (membership.slug) {
    if (!id || id === membership.defaultWorldId) return `/${membership.slug}`;
    if (slug) return `/${membership.slug}/${slug}`;
  }
  const worlds = `${companyHomePath(membership.organizationId)}/world`;
  return id ? `${worlds}/${encodeURIComponent(id)}` : worlds;
}

export function isPrettyPath(path: string): boolean {
  return !path.startsWith('/app/');
}

/** False for a company's own domain. */
export function isProductHost(hostname: string): boolean {
  const host = hostname.toLowerCase();
  const isUnder = (domain: string) => host === domain || host.endsWith(`.${domain}`);
  return isUnder(PRODUCT_DOMAIN) || isUnder('localhost') || LOOPBACK_HOSTS.includes(host);
}

/** A path to return to after sign-in, which anyone can write into a link: ours, or null. */
export function safeNextPath(value: string | null | undefined): string | null {
  return value && /^\/(?!\/)[\w\-./?=&%#]*$/.test(value) ? value : null;
}

export function withoutTrailingSlashes(path: string): string {
  return path.replace(/\/+$/, '') || '/';
}

/** The same page of a company, below another address of its home. */
export function underHome(path: string, homePath: string): string {
  return path.replace(/^\/app\/[^/?]+/i, homePath);
}
