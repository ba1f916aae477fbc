import { useRef, useState } from 'react';
import type { Campaign, CampaignDraft } from '#contracts/mail/campaigns/campaigns.ts';
import { differences } from '#core/kit/forms/edits.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import type { CampaignViewProps } from '#mail/campaigns/detail/campaign-detail.tsx';
import { useMailAction } from '#mail/kit/use-mail-action.ts';
import { toCampaignDraft } from '#rules/mail/campaign-draft-rules.ts';

const NONE: Partial<CampaignDraft> = {};

export type CampaignDraftState = ReturnType<typeof useCampaignDraft>;

/**
 * What the rows edit, until it is saved or given up. Only the edits are kept, so that a colleague's
 * changes to everything else are seen, and survive the next save.
 */
export function useCampaignDraft({ campaign, onChange, onReload }: CampaignViewProps) {
  const api = useCampaignsApi();
  const key = `campaign/${campaign.id}`;
  const [edits = NONE, setEdits] = useKeptState<Partial<CampaignDraft>>(key);
  const latestEdits = useRef(edits);
  const stored = toCampaignDraft(campaign);
  const draft = { ...stored, ...edits };
  useQuestionBeforeClosing(Object.keys(differences(edits, stored)).length > 0, key);
  const [isSaved, setIsSaved] = useState(false);
  const action = useMailAction({ onConflict: onReload });

  function keep(next: Partial<CampaignDraft>) {
    latestEdits.current = next;
    setEdits(next);
  }

  const change = (changes: Partial<CampaignDraft>) => keep({ ...latestEdits.current, ...changes });

  /** Gives the stored campaign, or nothing when it was not saved. */
  async function save(): Promise<Campaign | undefined> {
    const { id, version } = campaign;
    const wish = { ...draft, version };
    const saved = await action.run(() => api.save(id, wish));
    if (!saved) return undefined;
    onChange(saved);
    keep(editsSince(edits, latestEdits.current));
    setIsSaved(true);
    return saved;
  }

  function reset() {
    action.clear();
    setIsSaved(false);
    keep({});
  }

  /** Whether something was typed while the last save was under way. */
  const hasEdits = () => Object.keys(latestEdits.current).length > 0;

  /** Before the service does something with the stored campaign: it is to be what is shown. */
  const settle = async () => (hasEdits() ? save() : campaign);

  const { busy, error } = action;
  return { draft, change, save, settle, reset, hasEdits, isSaved, busy, error };
}

function editsSince(saved: Partial<CampaignDraft>, latest: Partial<CampaignDraft>) {
  const entries = Object.entries(latest) as [keyof CampaignDraft, unknown][];
  return Object.fromEntries(entries.filter(([field, value]) => value !== saved[field]));
}
