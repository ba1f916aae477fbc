import { useNavigate } from 'react-router';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { useAction } from '#core/async/use-action.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useCampaignText } from './campaign-texts.ts';
import { useCampaignsApi } from './campaigns-api.ts';

interface CampaignActions {
  onChanged(campaign: Campaign): void;
  onConflict(): void;
}

/** What list and page have in common; `dialog` and `error` are drawn by them. */
export function useCampaignActions({ onChanged, onConflict }: CampaignActions) {
  const { t } = useCampaignText();
  const api = useCampaignsApi();
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const { ask, dialog } = useConfirm();
  const action = useAction({ onConflict });

  const duplicate = ({ id }: Campaign) =>
    void action.run(() => api.duplicate(id), {
      onDone: (copy) => navigate(mailPath(`campaigns/${encodeURIComponent(copy.id)}`)),
    });

  const move = (act: 'pause' | 'resume' | 'cancel' | 'archive', { id, version }: Campaign) =>
    void action.run(() => api[act](id, { version }), { onDone: onChanged });

  const cancel = (campaign: Campaign) =>
    ask(
      {
        title: t('cancelCampaignConfirm'),
        confirm: t('cancelCampaign'),
        cancel: t('keepCampaign'),
        danger: true,
      },
      () => move('cancel', campaign),
    );

  const archive = (campaign: Campaign) => {
    const title = t('archiveCampaignConfirm', { name: campaign.name });
    ask({ title, confirm: t('archive'), danger: true }, () => move('archive', campaign));
  };

  return { ...action, duplicate, move, cancel, archive, dialog };
}
