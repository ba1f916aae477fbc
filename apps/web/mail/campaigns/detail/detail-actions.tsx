/*
 * Offers the buttons that fit a campaign's status and the member's permissions. Both must agree
 * before a button appears, except for duplicating, which depends on permission alone. The work
 * itself is done by the `actions` object passed in, whose `busy` flag disables the buttons so that
 * a second action cannot be started from them meanwhile. Editing is a plain link and stays
 * available.
 */
import { ChevronDown, CircleX, Copy, Download, Pause, Pencil, Play } from 'lucide-react';
import { Link } from 'react-router';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { PopupMenu } from '#core/kit/menus/menu.tsx';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useCampaignText } from '#mail/campaigns/campaign-texts.ts';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import type { useCampaignActions } from '#mail/campaigns/use-campaign-actions.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import './detail.css';

interface DetailActionsProps {
  campaign: Campaign;
  /**
   * This must be the caller's own object, not a second call of the hook: `CampaignDetail` renders
   * the error and the dialog that belong to it.
   */
  actions: ReturnType<typeof useCampaignActions>;
}

export function DetailActions({ campaign, actions }: DetailActionsProps) {
  const { t } = useCampaignText();
  const may = useMay();
  const mailPath = useMailPath();
  const { busy, duplicate, move, cancel } = actions;
  const { id, status } = campaign;
  const mayApprove = may('marketing.approve');
  // These are the statuses from which cancelling is offered. Pausing and resuming are narrower,
  // each tied to one of them, so `sending` shows pause and cancel, and `paused` shows resume and
  // cancel.
  const isUnderWay = ['scheduled', 'sending', 'paused'].includes(status);
  return (
    <div className="mail-campaign-actions">
      {status === 'sending' && mayApprove && (
        <SecondaryButton icon={<Pause />} disabled={busy} onClick={() => move('pause', campaign)}>
          {t('pause')}
        </SecondaryButton>
      )}
      {status === 'paused' && mayApprove && (
        <PrimaryButton icon={<Play />} disabled={busy} onClick={() => move('resume', campaign)}>
          {t('resume')}
        </PrimaryButton>
      )}
      {isUnderWay && mayApprove && (
        <Button
          variant="danger"
          icon={<CircleX />}
          disabled={busy}
          onClick={() => cancel(campaign)}
        >
          {t('cancelCampaign')}
        </Button>
      )}
      {status === 'scheduled' && may('marketing.update') && (
        <Link
          className="vk-btn vk-btn-secondary"
          to={mailPath(`campaigns/${encodeURIComponent(id)}?edit=1`)}
        >
          <Pencil />
          {t('edit')}
        </Link>
      )}
      {may('marketing.create') && (
        <SecondaryButton icon={<Copy />} disabled={busy} onClick={() => duplicate(campaign)}>
          {t('duplicate')}
        </SecondaryButton>
      )}
      {['sending', 'paused', 'sent'].includes(status) && may('marketing.export') && (
        <ExportMenu campaign={campaign} actions={actions} />
      )}
    </div>
  );
}

function ExportMenu({ campaign, actions }: DetailActionsProps) {
  const { t } = useCampaignText();
  const api = useCampaignsApi();
  // The kind serves both as the key of the menu item and as the argument that tells the API which
  // export to save.
  const item = (kind: 'report' | 'analytics', label: string) => ({
    key: kind,
    label,
    icon: <Download />,
    // Going through `actions.run` ties the export to the same shared actions as the other buttons;
    // `void` marks the result as deliberately not awaited.
    onSelect: () => void actions.run(() => api.saveExport(campaign, kind)),
  });
  // `open` is taken out of the trigger's props so that only the remaining ones are spread onto the
  // button, where it would be an unwanted attribute.
  return (
    <PopupMenu
      label={t('exportMenu')}
      items={[item('report', t('exportReport')), item('analytics', t('exportAnalytics'))]}
      trigger={({ open: _, toggle, ...aria }) => (
        <SecondaryButton disabled={actions.busy} onClick={toggle} {...aria}>
          {t('exportMenu')}
          <ChevronDown />
        </SecondaryButton>
      )}
    />
  );
}
