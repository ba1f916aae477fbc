import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import type { CampaignViewProps } from '#mail/campaigns/detail/campaign-detail.tsx';
import { toCampaignDraft } from '#rules/mail/campaign-draft-rules.ts';

export type CampaignDraftState = ReturnType<typeof useCampaignDraft>;

/** What the rows edit, until it is saved or given up. */
export function useCampaignDraft({ campaign, onChange, onReload }: CampaignViewProps) {
  const api = useCampaignsApi();
  const form = useVersionedForm({
    values: toCampaignDraft(campaign),
    version: campaign.version,
    keptAs: `campaign/${campaign.id}`,
    async save(values, version) {
      const saved = await api.save(campaign.id, { ...values, version });
      onChange(saved);
      return saved;
    },
    reload: onReload,
  });
  /** Whether something was typed while the last save was under way. */
  const hasEdits = useSteadyCallback(() => form.isDirty);

  /** Before the service does something with the stored campaign: it is to be what is shown. */
  const settle = async (): Promise<Campaign | undefined> => (hasEdits() ? form.save() : campaign);

  return { ...form, draft: form.values, settle, hasEdits };
}
