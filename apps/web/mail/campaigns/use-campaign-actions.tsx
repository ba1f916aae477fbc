/*
 * Gives the actions on a campaign that start outside its form: duplicating, pausing, resuming,
 * cancelling and archiving. They run through one `useAction`, so they share its state and its
 * error, and a conflict calls `onReload`. Cancelling and archiving ask first and run only once
 * confirmed.
 */
import { useNavigate } from 'react-router';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { useAction } from '#core/async/use-action.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useCampaignText } from './campaign-texts.ts';
import { useCampaignsApi } from './campaigns-api.ts';

interface CampaignActions {
  onChanged(campaign: Campaign): void;
  onReload(): void;
}

/** What list and page have in common; `dialog` and `error` are drawn by them. */
export function useCampaignActions({ onChanged, onReload }: CampaignActions) {
  const { t } = useCampaignText();
  const api = useCampaignsApi();
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const { ask, dialog } = useConfirm();
  const action = useAction({ onConflict: onReload });

  // Opens the copy by the id in the answer, encoded because it becomes part of a path.
  const duplicate = ({ id }: Campaign) =>
    void action.run(() => api.duplicate(id), {
      onDone: (copy) => navigate(mailPath(`campaigns/${encodeURIComponent(copy.id)}`)),
    });

  // The version of the campaign as the caller holds it goes along, so a stale object must not be
  // passed in.
  const move = (act: 'pause' | 'resume' | 'cancel', { id, version }: Campaign) =>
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

  // Ends in a reload of the caller's data, where `move` hands the answer to `onChanged`.
  const archive = ({ id, version, name }: Campaign) =>
    ask(
      { title: t('archiveCampaignConfirm', { name }), confirm: t('archive'), danger: true },
      () => void action.run(() => api.archive(id, { version }), { onDone: onReload }),
    );

  return { ...action, duplicate, move, cancel, archive, dialog };
}
