import { useRef, useState } from 'react';
import type { Campaign, CampaignDraft } from '#contracts/mail/campaigns/campaigns.ts';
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
  const newest = useSteadyCallback(() => campaign);
  /** Whether something was typed while the last save was under way. */
  const hasEdits = useSteadyCallback(() => form.isDirty);

  /** Before the service does something with the stored campaign: it is to be what is shown. */
  async function settle(): Promise<Campaign | undefined> {
    if (!hasEdits()) return campaign;
    replaced.current = undefined;
    const saved = await form.save();
    // What was typed during the save is saved, too.
    return saved || replaced.current === undefined ? saved : settle();
  }

  /** The same before it is sent, which nobody takes back: nothing goes out that was not shown. */
  async function settleAsShown(): Promise<Campaign | undefined> {
    replaced.current = undefined;
    const isEdited = hasEdits();
    const stored = isEdited ? await form.save() : newest();
    // The form says why it was not saved.
    if (isEdited && replaced.current === undefined) return undefined;
    // More was typed during the save, or a colleague's changes came in with it.
    const isAsShown =
      stored && (replaced.current === campaign.version || isSame(stored, form.values));
    if (!isAsShown) throw overtaken();
    return stored;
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

function isSame(campaign: Campaign, draft: CampaignDraft): boolean {
  return JSON.stringify(toCampaignDraft(campaign)) === JSON.stringify(draft);
}
