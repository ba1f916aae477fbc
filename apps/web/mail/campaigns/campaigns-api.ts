/*
 * Gathers the service calls of the campaign pages, bound to the organization of the workspace.
 * Each member is made from a method and a path that the two contract types describe, the
 * assistant's calls under mail/ai among them. Of the POST calls, only the audience preview and the
 * checks are marked repeatable; sending and scheduling are not.
 */
import { useMemo } from 'react';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { CampaignCalls } from '#contracts/mail/campaigns/campaign-calls.ts';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import type { AiDesignerCalls } from '#contracts/mail/design/ai-designer-calls.ts';
import { saveAnswer } from '#core/browser/files.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export function useCampaignsApi() {
  const { organizationId } = useWorkspace();
  // The object stays the same until the organization changes. Callers list it among their
  // dependencies, as useCampaign does, and a new object at each render would make them load again
  // and again.
  return useMemo(() => {
    const call = productApi.calls<CampaignCalls & AiDesignerCalls>(organizationId);
    return {
      campaigns: call('GET mail/campaigns'),
      campaign: call('GET mail/campaigns/:id'),
      create: call('POST mail/campaigns'),
      save: call('PUT mail/campaigns/:id'),
      duplicate: call('POST mail/campaigns/:id/duplicate'),
      archive: call('POST mail/campaigns/:id/archive'),

      previewAudience: call('POST mail/campaigns/:id/audience/preview', { repeatable: true }),
      check: call('POST mail/campaigns/:id/checks', { repeatable: true }),
      sendTest: call('POST mail/campaigns/:id/test-send'),
      assistantStatus: call('GET mail/ai/status'),
      proposeSubjects: call('POST mail/ai/subjects'),

      send: call('POST mail/campaigns/:id/send'),
      schedule: call('POST mail/campaigns/:id/schedule'),
      pause: call('POST mail/campaigns/:id/pause'),
      resume: call('POST mail/campaigns/:id/resume'),
      cancel: call('POST mail/campaigns/:id/cancel'),

      progress: call('GET mail/campaigns/:id/progress'),
      analytics: call('GET mail/campaigns/:id/analytics'),
      sentContent: call('GET mail/campaigns/:id/sent-content'),
      recipients: call('GET mail/campaigns/:id/recipients'),
      /** Saves a file with one row for each recipient, or for each figure. */
      async saveExport({ id, name }: Pick<Campaign, 'id' | 'name'>, kind: 'report' | 'analytics') {
        // This path goes through productApi.mail and has no mail/ in front, unlike the calls
        // above. The kind names both the address and the file: a campaign "Spring" gives
        // Spring-report.csv, and one without a name gives campaign-report.csv.
        const path = encoded`campaigns/${id}/${`${kind}.csv`}`;
        const answer = await productApi.mail(organizationId).raw(path);
        await saveAnswer(answer, `${name || 'campaign'}-${kind}.csv`);
      },
    };
  }, [organizationId]);
}
