/*
 * Lets the user pick which lists and segments a campaign includes and leaves out, and preview how
 * many people that reaches. Picks go into the shared draft through `change`, while the preview
 * settles the draft and then asks the service. Lists and segments are loaded separately, and each
 * serves both an including and an excluding group. If neither holds an entry, links to lists and
 * contacts take the place of the form.
 */
import { useState } from 'react';
import { Link } from 'react-router';
import type { AudiencePreview, CampaignAudience } from '#contracts/mail/campaigns/campaigns.ts';
import { useAction } from '#core/async/use-action.ts';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { AudienceSummary } from '#mail/campaigns/checks/audience-summary.tsx';
import type { CampaignDraftState } from '#mail/campaigns/wizard/use-campaign-draft.ts';
import { useChoicesApi } from '#mail/campaigns/wizard/use-choices.ts';
import { useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { isolateText } from '#rules/texts/bidi.ts';

/**
 * Pairs each field of the audience with the source of its options. The field name is also the key
 * of its label, so a renamed field needs a text as well.
 */
const GROUPS = [
  ['includeLists', 'lists'],
  ['includeSegments', 'segments'],
  ['excludeLists', 'lists'],
  ['excludeSegments', 'segments'],
] as const satisfies readonly (readonly [keyof CampaignAudience, 'lists' | 'segments'])[];

interface AudienceEditorProps {
  campaignId: string;
  state: CampaignDraftState;
}

export function AudienceEditor({ campaignId, state }: AudienceEditorProps) {
  const { t } = useWizardText();
  const mailPath = useMailPath();
  // Each group passes on the whole audience with its own ids replaced, so the other three groups
  // keep theirs.
  const { draft, change } = state;
  const choices = useAudienceChoices();
  // True once both have loaded without an entry. During loading or after a failure the count is
  // undefined, not 0, so the form is shown.
  if (choices.isEmpty) {
    return (
      <EmptyState
        title={t('noAudience')}
        lead={t('noAudienceLead')}
        action={
          <div className="mail-campaign-actions">
            <Link className="vk-btn vk-btn-secondary" to={mailPath('lists')}>
              {t('navLists')}
            </Link>
            <Link className="vk-btn vk-btn-secondary" to={mailPath('contacts')}>
              {t('addContacts')}
            </Link>
          </div>
        }
      />
    );
  }
  return (
    <>
      <p className="app-note">{t('audienceNote')}</p>
      <div className="mail-campaign-groups">
        {GROUPS.map(([group, source]) => (
          <CheckList
            key={group}
            label={t(group)}
            options={[...choices[source].goneOf(draft.audience[group]), ...choices[source].options]}
            value={draft.audience[group]}
            onChange={(ids) => change({ audience: { ...draft.audience, [group]: ids } })}
            empty={choices[source].empty}
          />
        ))}
      </div>
      <AudienceCount campaignId={campaignId} settle={state.settle} />
    </>
  );
}

/**
 * Besides the options, each source offers `goneOf`, which lists chosen ids that the loaded data
 * lacks: with a and b loaded and a and x chosen, it gives x. Before the data is there it gives
 * nothing, otherwise each choice would look gone while loading.
 */
function useAudienceChoices() {
  const { t, language } = useWizardText();
  const api = useChoicesApi();
  const lists = useResource(() => api.lists(), [api]);
  const segments = useResource(() => api.segments(), [api]);
  // The name is isolated so that its writing direction cannot disturb the count behind it, as with
  // an Arabic name in an English page.
  const option = (id: string, name: string, count: number | null) => {
    return { value: id, label: `${isolateText(name)} (${formatMailNumber(count, language)})` };
  };
  /** What was archived since can only be taken out, so it has to be seen. */
  const goneFrom = (loaded: readonly { id: string }[] | undefined) => (chosen: readonly string[]) =>
    chosen
      .filter((id) => loaded?.every((one) => one.id !== id))
      .map((id) => ({ value: id, label: t('audienceGone') }));
  // The text for no entries says "loading" as long as its own source loads, so one group can wait
  // while the other is ready.
  return {
    isEmpty: lists.data?.items.length === 0 && segments.data?.items.length === 0,
    lists: {
      options: (lists.data?.items ?? []).map((list) =>
        option(list.id, list.name, list.contactCount),
      ),
      goneOf: goneFrom(lists.data?.items),
      empty: t(lists.state === 'loading' ? 'loading' : 'noLists'),
    },
    segments: {
      options: (segments.data?.items ?? []).map((segment) =>
        option(segment.id, segment.name, segment.cachedCount),
      ),
      goneOf: goneFrom(segments.data?.items),
      empty: t(segments.state === 'loading' ? 'loading' : 'noSegments'),
    },
  };
}

/** The service counts what is stored, so the choice is saved first. */
function AudienceCount({
  campaignId,
  settle,
}: { campaignId: string } & Pick<CampaignDraftState, 'settle'>) {
  const { t } = useWizardText();
  const api = useCampaignsApi();
  // Held here and not in the draft: it is an answer about a stored choice, not part of the
  // campaign.
  const [audience, setAudience] = useState<AudiencePreview | null>(null);
  const [isSaving, setIsSaving] = useState(false);
  const { run, busy, error } = useAction();
  // Runs in two stages, saving and then counting, and stops after the first if `settle` reports
  // failure, because the count would belong to an older choice.
  async function preview() {
    // The old count goes first, so it is not taken for the new choice while waiting or after a
    // failure.
    setAudience(null);
    // Saving happens outside `run`, so its `busy` does not cover that time and a flag of its own
    // does.
    setIsSaving(true);
    const saved = await settle();
    setIsSaving(false);
    if (saved) await run(() => api.previewAudience(campaignId), { onDone: setAudience });
  }
  // Joins both stages, which keeps the button disabled against a second click from saving through
  // to the answer.
  const isBusy = isSaving || busy;
  return (
    <>
      <div>
        <SecondaryButton size="sm" disabled={isBusy} onClick={() => void preview()}>
          {t(isBusy ? 'loading' : 'previewAudience')}
        </SecondaryButton>
      </div>
      <InlineError error={error} />
      {audience && <AudienceSummary audience={audience} />}
    </>
  );
}
