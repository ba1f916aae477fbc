/*
 * Gives a company a few sample guest links into the sample office, differing in preset, host and
 * time left.
 */
import { guestPolicyFromPreset } from '#rules/visitors/guest-policy-rules.ts';
import { HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { digest, randomSecret } from '#service/frame/secrets.ts';
import { SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { guestLinksOf } from './guest-links.ts';

/**
 * Hours count from the company's clock, so -30 makes a link that ran out thirty hours ago, beside
 * two that still hold.
 */
const LINKS = [
  { preset: 'meeting_only', displayName: 'Elena Rossi', host: 'manager', hoursLeft: -30 },
  { preset: 'workspace_visitor', displayName: 'خالد المنصوري', host: 'manager', hoursLeft: 70 },
  { preset: 'collaborator', displayName: 'Jonas Weber', host: 'owner', hoursLeft: 160 },
] as const;

export function addSampleLinks(company: CompanyContext): void {
  for (const { preset, displayName, host, hoursLeft } of LINKS) {
    const scope = { worldId: SAMPLE_OFFICE_ID, hostUserId: samplePerson(host).accountId };
    const expiresAt = timestamp(company.clock, hoursLeft * HOUR_MS);
    // The secret is digested and then dropped, so no usable token for these links is ever handed
    // out.
    guestLinksOf(company).save({
      id: sampleId(`guest link ${preset}`),
      worldId: SAMPLE_OFFICE_ID,
      tokenDigest: digest(randomSecret()),
      displayName,
      policy: guestPolicyFromPreset(preset, scope, { expiresAt }),
      useCount: 0,
      lastUsedAt: null,
      isRevoked: false,
    });
  }
}
