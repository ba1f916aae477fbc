import { asking } from '#service/areas/assistant/checkin-asking.ts';
import { staffOf } from '#service/areas/hr/staff.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** In whichever test the hour strikes, Ailune would come over and notify everybody. */
export async function skipNextCheckins(company: CompanyContext): Promise<void> {
  await company.store.transaction(() => {
    for (const { userId } of staffOf(company)) asking.cancel(company, userId);
  });
}
