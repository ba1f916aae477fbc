import { useNavigate } from 'react-router';
import type { Campaign, CampaignAudience } from '#contracts/mail/campaigns/campaigns.ts';
import { useAction } from '#core/async/use-action.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { AudienceNames } from '#mail/campaigns/checks/audience-names.tsx';
import { describeWizardError, useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { toCampaignDraft } from '#rules/mail/campaign-draft-rules.ts';
import type { SendBarProps } from './send-bar.tsx';

/** The three ways to begin, and the way back from a schedule. */
export function useStarting(props: SendBarProps) {
  const { campaign, draft, instant, settle, onChange, onReload } = props;
  const { t } = useWizardText();
  const api = useCampaignsApi();
  const mayEdit = useMay()('marketing.update');
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const { run, busy, error } = useAction({
    onConflict: onReload,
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

  /** What is sent is what is on the screen: it is saved first. */
  const begin = (operation: (stored: Campaign) => Promise<Campaign>) =>
    run(
      async () => {
        const stored = mayEdit ? await settle() : campaign;
        return stored && operation(stored);
      },
      { onDone: (started) => started && receive(started) },
    );

  const sendNow = () => begin(({ id, version }) => api.send(id, { version }));
  const schedule = () =>
    begin(({ id, version }) =>
      api.schedule(id, { version, scheduledAt: instant, sendTiming: 'scheduled' }),
    );
  const startSmart = () =>
    begin(({ id, version }) => {
      const timing = { scheduledAt: instant, sendTiming: 'smart' } as const;
      return api.schedule(id, { version, ...timing, smartWindow: draft.smartWindow });
    });

  function start() {
    const { name } = campaign;
    const { sendTiming, audience } = draft;
    const lead = <AudienceNow campaign={campaign} audience={audience} />;
    if (sendTiming === 'now') {
      const question = { title: t('sendNowConfirm', { name }), lead, confirm: t('sendNow') };
      ask(question, () => void sendNow());
    } else if (sendTiming === 'scheduled') {
      if (instant) void schedule();
    } else if (instant) {
      void startSmart();
    } else {
      const question = { title: t('smartConfirm', { name }), lead, confirm: t('startSmart') };
      ask(question, () => void startSmart());
    }
  }

  const unschedule = () => {
    const { id, version } = campaign;
    void run(() => api.schedule(id, { version, scheduledAt: null }), { onDone: onChange });
  };

  return { start, unschedule, busy, error, dialog };
}

/** People join and leave while a campaign is prepared, so they are counted when it is asked. */
function AudienceNow({ campaign, audience }: { campaign: Campaign; audience: CampaignAudience }) {
  const api = useCampaignsApi();
  const { data } = useResource(() => api.previewAudience(campaign.id), [api, campaign]);
  // What was not saved yet, the service cannot count.
  const isStored = JSON.stringify(audience) === JSON.stringify(toCampaignDraft(campaign).audience);
  return <AudienceNames audience={audience} counts={isStored && data ? data : undefined} />;
}
