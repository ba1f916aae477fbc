/*
 * Builds the record that a campaign starts from, with every choice still open or at its default.
 * It is only returned, not stored.
 */
import { randomUUID } from 'node:crypto';
import { defaultSmartWindow } from '#rules/mail/campaign-draft-rules.ts';
import { usableSender } from '#service/areas/mail/senders.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { StoredCampaign } from './campaigns.ts';

export function newCampaign(company: CompanyContext, name: string): StoredCampaign {
  const now = timestamp(company.clock);
  // Both dates come from the one reading of the clock above, so they are equal at the start.
  // `version` begins at 1 and is what `reviseCampaign` compares with the version a member has
  // seen. Without a usable sender `senderId` stays null, and the campaign can still be drafted.
  return {
    id: randomUUID(),
    name,
    kind: 'regular',
    status: 'draft',
    subject: '',
    preheader: '',
    senderId: usableSender(company)?.id ?? null,
    replyTo: null,
    templateId: null,
    audience: { includeLists: [], includeSegments: [], excludeLists: [], excludeSegments: [] },
    timezone: companiesIn(company).get(company.organizationId).timezone,
    abTest: null,
    sendTiming: 'now',
    smartWindow: defaultSmartWindow(),
    tracking: null,
    scheduledAt: null,
    sendStartedAt: null,
    sentAt: null,
    deferredReason: null,
    deferredUntil: null,
    lastError: null,
    archived: false,
    createdAt: now,
    updatedAt: now,
    version: 1,
  };
}
