import { useState } from 'react';
import type { Campaign, CampaignDraft } from '#contracts/mail/campaigns.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import type { CampaignViewProps } from '#mail/campaigns/detail/campaign-detail.tsx';
import { toCampaignDraft } from '#mail/campaigns/record/campaign-draft-rules.ts';
import { useMailAction } from '#mail/kit/use-mail-action.ts';

export type CampaignDraftState = ReturnType<typeof useCampaignDraft>;

/** What the rows edit, until it is saved or given up. */
export function useCampaignDraft({ campaign, onChange, onReload }: CampaignViewProps) {
  const api = useCampaignsApi();
  const [draft, setDraft] = useState(() => toCampaignDraft(campaign));
  const [isSaved, setIsSaved] = useState(false);
  const action = useMailAction({ onConflict: onReload });

  const change = (changes: Partial<CampaignDraft>) =>
    setDraft((current) => ({ ...current, ...changes }));

  /** Gives the stored campaign, or nothing when it was not saved. */
  async function save(): Promise<Campaign | undefined> {
    const { id, version } = campaign;
    const saved = await action.run(() => api.save(id, { ...draft, version }));
    if (!saved) return undefined;
    onChange(saved);
    setDraft(toCampaignDraft(saved));
    setIsSaved(true);
    return saved;
  }

  function reset() {
    action.clear();
    setIsSaved(false);
    setDraft(toCampaignDraft(campaign));
  }

  return { draft, change, save, reset, isSaved, busy: action.busy, error: action.error };
}
