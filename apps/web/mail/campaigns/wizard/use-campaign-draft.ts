import { useRef, useState } from 'react';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { overtaken } from '#core/kit/forms/edits.ts';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import type { CampaignViewProps } from '#mail/campaigns/detail/campaign-detail.tsx';
import { toCampaignDraft } from '#rules/mail/campaign-draft-rules.ts';

export type CampaignDraftState = ReturnType<typeof useCampaignDraft>;

/** What the rows edit, until it is saved or given up. */
export function useCampaignDraft({ campaign, onChange, onReload }: CampaignViewProps) {
  const api = useCampaignsApi();
  /** The version that the last successful save replaced. */
  const replaced = useRef<number>(undefined);
  const [isNoted, setIsNoted] = useState(false);
  const form = useVersionedForm({
    values: toCampaignDraft(campaign),
    version: campaign.version,
    keptAs: `campaign/${campaign.id}`,
    async save(values, version) {
      const saved = await api.save(campaign.id, { ...values, version });
      replaced.current = version;
      setIsNoted(true);
      onChange(saved);
      return saved;
    },
    reload: onReload,
  });
  /** Whether something was typed while the last save was under way. */
  const hasEdits = useSteadyCallback(() => form.isDirty);

  /** Before the service does something with the stored campaign: it is to be what is shown. */
  const settle = async (): Promise<Campaign | undefined> => (hasEdits() ? form.save() : campaign);

  /** The same before it is sent, which nobody takes back: nothing goes out that was not shown. */
  async function settleAsShown(): Promise<Campaign | undefined> {
    if (!hasEdits()) return campaign;
    replaced.current = undefined;
    const saved = await form.save();
    // The form says why it was not saved.
    if (replaced.current === undefined) return undefined;
    // Either a colleague's changes came in with the save, or more was typed during it.
    if (!saved || replaced.current !== campaign.version) throw overtaken();
    return saved;
  }

  return {
    ...form,
    draft: form.values,
    settle,
    settleAsShown,
    hasEdits,
    /** Of the row that is open, not of one before it. */
    isSaved: form.isSaved && isNoted,
    discard() {
      form.discard();
      setIsNoted(false);
    },
  };
}
