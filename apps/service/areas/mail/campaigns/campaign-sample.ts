import type { CompanyContext } from '#service/frame/context.ts';

export function addSampleCampaigns(_company: CompanyContext): void {}
