import { useRef, useState } from 'react';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { useLatest } from '#core/async/use-latest.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { isSame, overtaken } from '#core/kit/forms/edits.ts';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import type { CampaignViewProps } from '#mail/campaigns/detail/campaign-detail.tsx';
import { toCampaignDraft } from '#rules/mail/campaign-draft-rules.ts';

export type CampaignDraftState = ReturnType<typeof useCampaignDraft>;

/** What the rows edit, until it is saved or given up. */
export function useCampaignDraft({ campaign, onChange, onReload }: CampaignViewProps) {
  const api = useCampaignsApi();
  /** What the last successful save stored, and the version that it replaced. */
  const last = useRef<{ stored: Campaign; replaced: number }>(undefined);
  const lastSave = () => last.current;
  const latest = useLatest();
  const [isNoted, setIsNoted] = useState(false);
  const form = useVersionedForm({
    values: toCampaignDraft(campaign),
    version: campaign.version,
    keptAs: `campaign/${campaign.id}`,
    async save(values, version) {
      const saved = await api.save(campaign.id, { ...values, version });
      last.current = { stored: saved, replaced: version };
      setIsNoted(true);
      onChange(saved);
      return saved;
    },
    reload: onReload,
  });
  const newest = useSteadyCallback(() => campaign);
  const newestDraft = useSteadyCallback(() => form.values);
  /** Whether something was typed while the last save was under way. */
  const hasEdits = useSteadyCallback(() => form.isDirty);

  /** Before the service does something with the stored campaign: it is to be what is shown. */
  async function settle(): Promise<Campaign | undefined> {
    if (!hasEdits()) return campaign;
    const page = latest.begin();
    last.current = undefined;
    const saved = await form.save();
    // What was typed during the save is saved, too.
    return saved || !lastSave() || page.aborted ? saved : settle();
  }

  /** The same before it is sent, which nobody takes back: nothing goes out that was not shown. */
  async function settleAsShown(): Promise<Campaign | undefined> {
    const page = latest.begin();
    last.current = undefined;
    const isEdited = hasEdits();
    const answer = isEdited ? await form.save() : newest();
    const saved = lastSave();
    // The form says why it was not saved.
    if (isEdited && !saved) return undefined;
    // Whoever has left the page meanwhile gets no answer, but still wants it sent.
    const isLeft = page.aborted && isSame(newestDraft(), form.values);
    const stored = answer ?? (isLeft ? saved?.stored : undefined);
    // More was typed during the save, or a colleague's changes came in with it.
    const isAsShown =
      stored &&
      (saved?.replaced === campaign.version || isSame(toCampaignDraft(stored), form.values));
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
