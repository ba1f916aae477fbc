/*
 * Builds the overflow menu of one campaign row from what the user may do and what state the
 * campaign is in. The actions come from the list page, so the rows share one busy flag, and while
 * an action runs the entries of each row are disabled.
 */
import { Archive, CircleX, Copy } from 'lucide-react';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useCampaignText } from '#mail/campaigns/campaign-texts.ts';
import type { useCampaignActions } from '#mail/campaigns/use-campaign-actions.tsx';

interface CampaignRowActionsProps {
  campaign: Campaign;
  actions: ReturnType<typeof useCampaignActions>;
}

export function CampaignRowActions({ campaign, actions }: CampaignRowActionsProps) {
  const { t } = useCampaignText();
  const may = useMay();
  const { duplicate, cancel, archive, busy: disabled } = actions;
  // Cancelling is offered just for these statuses. A draft has no sending to stop, so it gets no
  // cancel entry.
  const isUnderWay = ['scheduled', 'sending', 'paused'].includes(campaign.status);
  // Each entry checks its own right: create for duplicating, approve for cancelling and delete for
  // archiving. An entry that doesn't apply is left out, not shown disabled.
  const items: MenuItem[] = [
    ...(may('marketing.create')
      ? [
          {
            key: 'duplicate',
            label: t('duplicate'),
            icon: <Copy />,
            disabled,
            onSelect: () => duplicate(campaign),
          },
        ]
      : []),
    ...(may('marketing.approve') && isUnderWay
      ? [
          {
            key: 'cancel',
            label: t('cancelCampaign'),
            icon: <CircleX />,
            tone: 'danger' as const,
            disabled,
            onSelect: () => cancel(campaign),
          },
        ]
      : []),
    ...(may('marketing.delete') && !campaign.archived
      ? [
          {
            key: 'archive',
            label: t('archive'),
            icon: <Archive />,
            tone: 'danger' as const,
            disabled,
            onSelect: () => archive(campaign),
          },
        ]
      : []),
  ];
  // Avoids a menu button that would open onto nothing.
  if (items.length === 0) return null;
  return <OverflowMenu label={`${t('actions')}: ${campaign.name}`} items={items} />;
}
