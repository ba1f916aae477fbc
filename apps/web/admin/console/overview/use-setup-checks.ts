import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { companyAddressApi } from '#core/session/company-address-api.ts';
import type { SetupChecks } from './setup-rules.ts';

/** Never fails: a call that does leaves its check undetermined. */
export function useSetupChecks(organizationId: string, asksForAddress: boolean) {
  return useResource(async (): Promise<SetupChecks> => {
    const admin = productApi.admin(organizationId);
    const checks = await Promise.allSettled([
      admin.branding().then(({ uploadedLogo, logoUrl }) => uploadedLogo || Boolean(logoUrl)),
      admin.workingHours().then(({ scheduleId }) => Boolean(scheduleId)),
      asksForAddress ? hasProvenDomain(organizationId) : undefined,
    ]);
    const [logo, hours, domain] = checks.map((check) =>
      check.status === 'fulfilled' ? check.value : undefined,
    );
    return { logo, hours, domain };
  }, [organizationId, asksForAddress]);
}

async function hasProvenDomain(organizationId: string): Promise<boolean> {
  const { domains } = await companyAddressApi(organizationId).get();
  return domains.some(({ status }) => status === 'active' || status === 'verified');
}
