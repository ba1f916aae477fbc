/*
 * Finds out which optional set-up steps are done by asking three sources at once and turning each
 * answer into true, false or undefined. setupItems drops the undefined ones, so one failed call
 * hides one step and not the whole card.
 */
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { companyAddressApi } from '#core/session/company-address-api.ts';
import type { SetupChecks } from './setup-rules.ts';

/** A call that fails leaves its check undetermined, and so does a logo that the member may not change. */
export function useSetupChecks(organizationId: string, asksForAddress: boolean) {
  return useResource(async (): Promise<SetupChecks> => {
    const admin = productApi.admin(organizationId);
    // A bare undefined settles as fulfilled, so without the right to ask, the third place stays
    // undetermined and no address request is sent.
    const checks = await Promise.allSettled([
      admin
        .branding()
        .then((look) => (look.canManage ? look.uploadedLogo || Boolean(look.logoUrl) : undefined)),
      admin.workingHours().then(({ scheduleId }) => Boolean(scheduleId)),
      asksForAddress ? hasProvenDomain(organizationId) : undefined,
    ]);
    // Results keep the order of the calls above; the names here must follow it.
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
