import { useState } from 'react';
import { useNavigate } from 'react-router';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import { AudienceNames } from '#mail/campaigns/checks/audience-names.tsx';
import { describeWizardError, useWizardText } from '#mail/campaigns/wizard/wizard-texts.ts';
import { useMailAction } from '#mail/kit/use-mail-action.ts';
import { useMailPath } from '#mail/mail-links.ts';
import type { SendBarProps } from './send-bar.tsx';

/** The three ways to begin, and the way back from a schedule. */
export function useStarting(props: SendBarProps) {
  const { campaign, draft, instant, settle, onChange, onReload } = props;
  const { t } = useWizardText();
  const api = useCampaignsApi();
  const mayEdit = useMay()('marketing.update');
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const [isSaving, setIsSaving] = useState(false);
  const { run, busy, error } = useMailAction({
    onConflict: onReload,
    describe: describeWizardError,
  });
  const { once } = useRetryKeys();
  const { ask, dialog } = useConfirm();

  function receive(started: Campaign) {
    onChange(started);
    // Without the wizard's own values in the address.
    if (started.status === 'sending') {
      navigate(mailPath(`campaigns/${encodeURIComponent(started.id)}`), { replace: true });
    }
  }

  /** What is sent is what is on the screen: it is saved first. A lost answer is asked for again. */
  async function begin(operation: (stored: Campaign, retry: { key: string }) => Promise<Campaign>) {
    setIsSaving(true);
    const stored = mayEdit ? await settle() : campaign;
    setIsSaving(false);
    if (!stored) return;
    const { sendTiming } = draft;
    const start = () =>
      once([stored.version, sendTiming, instant], (key) => operation(stored, { key }));
    await run(start, { onDone: receive });
  }

  const sendNow = () => begin(({ id, version }, retry) => api.send(id, { version }, retry));
  const schedule = () =>
    begin(({ id, version }, retry) =>
      api.schedule(id, { version, scheduledAt: instant, sendTiming: 'scheduled' }, retry),
    );
  const startSmart = () =>
    begin(({ id, version }, retry) => {
      const timing = { scheduledAt: instant, sendTiming: 'smart' } as const;
      return api.schedule(id, { version, ...timing, smartWindow: draft.smartWindow }, retry);
    });

  function start() {
    const { name } = campaign;
    const { sendTiming, audience } = draft;
    const lead = <AudienceNames audience={audience} counts={props.checks.result?.audience} />;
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
    const takeBack = (key: string) => api.schedule(id, { version, scheduledAt: null }, { key });
    void run(() => once([version, 'unschedule'], takeBack), { onDone: onChange });
  };

  return { start, unschedule, busy: isSaving || busy, error, dialog };
}
