/*
 * Reads and changes the addresses under which a company is reached, and finds the company that
 * belongs to an address. The settings calls run in a scope below one company's path, over the HTTP
 * client of `productApi`. The two lookups at the end need no organization id, as finding the
 * company is their purpose.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import type {
  CompanyAddress,
  CompanyDomain,
  HostResolution,
  PathResolution,
} from '#contracts/company/addresses.ts';
import { ApiScope } from '#core/service/api-scope.ts';
import { productApi } from '#core/service/product-api.ts';

/** The text of the address settings for each refusal of the service. */
export const ADDRESS_ERROR_KEYS = {
  SLUG_RESERVED: 'addressReserved',
  SLUG_TAKEN: 'addressTaken',
  VALIDATION_ERROR: 'addressInvalid',
  DOMAIN_TAKEN: 'domainTaken',
  DOMAIN_INVALID: 'domainInvalid',
  DOMAIN_LIMIT: 'domainLimit',
  DOMAIN_NOT_VERIFIED: 'domainNotVerified',
} as const;

export function companyAddressApi(organizationId: string) {
  const api = new ApiScope(productApi.http, encoded`organizations/${organizationId}/`);
  return {
    get: () => api.get<CompanyAddress>('address'),
    setSlug: (slug: string) => api.put<CompanyAddress>('address/slug', { slug }),
    setDefaultWorld: (worldId: string) =>
      api.put<CompanyAddress>('address/default-world', { worldId }),
    // Lies below the world's path rather than "address", yet is typed to answer with the company's
    // whole address like the other setters, so a caller can replace what it shows.
    setWorldSlug: (worldId: string, slug: string | null) =>
      api.put<CompanyAddress>(encoded`worlds/${worldId}/slug`, { slug }),
    domains: {
      list: () => api.get<{ domains: CompanyDomain[] }>('domains'),
      add: (hostname: string) => api.post<CompanyDomain>('domains', { hostname }),
      // Marked repeatable because a check may well be made again: one that got no answer need not
      // hand its key to the next.
      verify: (id: string) =>
        api.send<{ cname: string }>(
          'POST',
          encoded`domains/${id}/verify`,
          {},
          { repeatable: true },
        ),
      primary: (id: string) => api.post<{ isPrimary: true }>(encoded`domains/${id}/primary`),
      remove: (id: string) => api.delete<{ removed: true }>(encoded`domains/${id}`),
    },
  };
}

/** `path` is a company's slug, alone or with a world's. No such company is answered with 404. */
export function resolveCompanyPath(path: string): Promise<PathResolution> {
  // Sent without a body and therefore as a GET. The answer's type comes from the declared return
  // type and is not checked.
  return productApi.request(encoded`product/resolve?path=${path}`);
}

export function resolveCompanyHost(hostname: string): Promise<HostResolution> {
  return productApi.request(encoded`product/resolve-host?host=${hostname}`);
}
