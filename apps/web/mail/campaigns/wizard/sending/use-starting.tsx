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
import { describeWizardError, useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { designsOf, toCampaignDraft } from '#rules/mail/campaign-draft-rules.ts';

/** Which version of each template is on the screen, by its id. */
export type ShownDesigns = Readonly<Record<string, number>>;

interface StartingProps extends CampaignViewProps {
  draft: CampaignDraft;
  /** When it would start. */
  instant: string | null;
  /** Saves what was edited; nothing when that fails. Throws when the campaign is no longer as shown. */
  settle(): Promise<Campaign | undefined>;
  shownDesigns(): ShownDesigns;
}

interface PressedOver {
  seen: { designVersion?: number | undefined; otherDesignVersion?: number | undefined };
}

/** The three ways to begin, and the way back from a schedule. */
export function useStarting(props: StartingProps) {
  const { campaign, draft, instant, settle, shownDesigns, onChange } = props;
  const { t } = useWizardText();
  const api = useCampaignsApi();
  const mayEdit = useMay()('marketing.update');
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const { run, busy, error } = useAction({
    // The campaign and its design: either may have changed, and which design readers get has.
    reload: announceNews,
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
    designs: ShownDesigns,
  ): Promise<boolean> {
    let hasBegun = false;
    await run(
      async () => {
        const stored = mayEdit ? await settle() : campaign;
        if (!stored) return undefined;
        const [designVersion, otherDesignVersion] = designsOf(stored).map(
          (id) => designs[id ?? ''],
        );
        return operation(stored, { seen: { designVersion, otherDesignVersion } });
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
  const sendNow = (designs: ShownDesigns) =>
    begin(({ id, version }, over) => api.send(id, { version }, over), designs);
  const schedule = (designs: ShownDesigns) =>
    begin(
      ({ id, version }, over) =>
        api.schedule(id, { version, scheduledAt: instant, sendTiming: 'scheduled' }, over),
      designs,
    );
  const startSmart = (designs: ShownDesigns) =>
    begin(({ id, version }, over) => {
      const timing = { scheduledAt: instant, sendTiming: 'smart' } as const;
      return api.schedule(id, { version, ...timing, smartWindow: draft.smartWindow }, over);
    }, designs);

  function start() {
    // Before the question, under which another may arrive.
    const designs = shownDesigns();
    const { name } = campaign;
    const { sendTiming, audience } = draft;
    const lead = <AudienceNow campaign={campaign} audience={audience} />;
    if (sendTiming === 'now') {
      const question = { title: t('sendNowConfirm', { name }), lead, confirm: t('sendNow') };
      ask(question, () => void sendNow(designs));
    } else if (sendTiming === 'scheduled') {
      if (instant) void schedule(designs);
    } else if (instant) {
      void startSmart(designs);
    } else {
      const question = { title: t('smartConfirm', { name }), lead, confirm: t('startSmart') };
      ask(question, () => void startSmart(designs));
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
      draft.sendTiming === 'smart' ? startSmart(shownDesigns()) : schedule(shownDesigns()),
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
  return (
    <AudienceNames
      audience={audience}
      names={campaign.audienceNames}
      counts={isStored && data ? data : undefined}
    />
  );
}
