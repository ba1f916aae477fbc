import { useNavigate } from 'react-router';
import type {
  Campaign,
  CampaignAudience,
  CampaignDraft,
} from '#contracts/mail/campaigns/campaigns.ts';
import { useAction } from '#core/async/use-action.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { announceNews } from '#core/live/use-news.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { AudienceNames } from '#mail/campaigns/checks/audience-names.tsx';
import type { CampaignViewProps } from '#mail/campaigns/detail/campaign-detail.tsx';
import type { ShownDesign } from '#mail/campaigns/wizard/rows/wizard-row.tsx';
import { describeWizardError, useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { toCampaignDraft } from '#rules/mail/campaign-draft-rules.ts';

interface StartingProps extends CampaignViewProps {
  draft: CampaignDraft;
  /** When it would start. */
  instant: string | null;
  /** Saves what was edited; nothing when that fails. Throws when the campaign is no longer as shown. */
  settle(): Promise<Campaign | undefined>;
  shownDesign(): ShownDesign | undefined;
}

interface PressedOver {
  seen: { designVersion?: number };
}

/** The three ways to begin, and the way back from a schedule. */
export function useStarting(props: StartingProps) {
  const { campaign, draft, instant, settle, shownDesign, onChange } = props;
  const { t } = useWizardText();
  const api = useCampaignsApi();
  const mayEdit = useMay()('marketing.update');
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const { run, busy, error } = useAction({
    // The campaign and its design: either may have changed.
    onConflict: announceNews,
    describe: describeWizardError,
  });
  const { ask, dialog } = useConfirm();

  function receive(started: Campaign) {
    onChange(started);
    // Without the wizard's own values in the address.
    if (started.status === 'sending') {
      navigate(mailPath(`campaigns/${encodeURIComponent(started.id)}`), { replace: true });
    }
  }

  /** What is sent is what is on the screen: it is saved first. Tells whether it has begun. */
  async function begin(
    operation: (stored: Campaign, pressedOver: PressedOver) => Promise<Campaign>,
    design: ShownDesign | undefined,
  ): Promise<boolean> {
    let hasBegun = false;
    await run(
      async () => {
        const stored = mayEdit ? await settle() : campaign;
        const isShown = design && design.templateId === stored?.templateId;
        const seen = isShown ? { designVersion: design.version } : {};
        return stored && operation(stored, { seen });
      },
      {
        onDone(started) {
          hasBegun = !!started;
          if (started) receive(started);
        },
      },
    );
    return hasBegun;
  }
  const sendNow = (design?: ShownDesign) =>
    begin(({ id, version }, over) => api.send(id, { version }, over), design);
  const schedule = (design?: ShownDesign) =>
    begin(
      ({ id, version }, over) =>
        api.schedule(id, { version, scheduledAt: instant, sendTiming: 'scheduled' }, over),
      design,
    );
  const startSmart = (design?: ShownDesign) =>
    begin(({ id, version }, over) => {
      const timing = { scheduledAt: instant, sendTiming: 'smart' } as const;
      return api.schedule(id, { version, ...timing, smartWindow: draft.smartWindow }, over);
    }, design);

  function start() {
    // Before the question, under which another may arrive.
    const design = shownDesign();
    const { name } = campaign;
    const { sendTiming, audience } = draft;
    const lead = <AudienceNow campaign={campaign} audience={audience} />;
    if (sendTiming === 'now') {
      const question = { title: t('sendNowConfirm', { name }), lead, confirm: t('sendNow') };
      ask(question, () => void sendNow(design));
    } else if (sendTiming === 'scheduled') {
      if (instant) void schedule(design);
    } else if (instant) {
      void startSmart(design);
    } else {
      const question = { title: t('smartConfirm', { name }), lead, confirm: t('startSmart') };
      ask(question, () => void startSmart(design));
    }
  }

  const unschedule = () => {
    const { id, version } = campaign;
    void run(() => api.schedule(id, { version, scheduledAt: null }), { onDone: onChange });
  };

  return {
    start,
    /** For the chosen time, without a question. Tells whether it worked. */
    schedule: () =>
      draft.sendTiming === 'smart' ? startSmart(shownDesign()) : schedule(shownDesign()),
    unschedule,
    busy,
    error,
    dialog,
  };
}

/** People join and leave while a campaign is prepared, so they are counted when it is asked. */
function AudienceNow({ campaign, audience }: { campaign: Campaign; audience: CampaignAudience }) {
  const api = useCampaignsApi();
  const { data } = useResource(() => api.previewAudience(campaign.id), [api, campaign]);
  // What was not saved yet, the service cannot count.
  const isStored = JSON.stringify(audience) === JSON.stringify(toCampaignDraft(campaign).audience);
  return <AudienceNames audience={audience} counts={isStored && data ? data : undefined} />;
}
