/*
 * Shows a company's mail figures above a list of its campaigns, read from two requests that start
 * together when the panel opens. Each request has its own slot, and a change in either marks the
 * panel dirty. Drawing goes from top to bottom and stops at the first slot that has nothing to
 * show: without the overview, the campaigns are not drawn either. A button below a filled list
 * leads to the flat screen.
 */
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import type { MailOverview } from '#contracts/mail/campaigns/overview.ts';
import { HIGH_BOUNCE_RATE } from '#rules/mail/alarm-rates.ts';
import { areaBelow, drawHeading, drawRows } from '#xr/apps/parts/rows.ts';
import { formatNumber } from '#xr/panels/formats.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { AsyncSlot } from '#xr/panels/slot/async-slot.ts';
import { drawSlotState } from '#xr/panels/slot/draw-slot-state.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { xrData } from '#xr/xr-data.ts';
import { CAMPAIGN_HEIGHT, drawCampaign } from './campaign-row.ts';
import { drawFlatScreenButton, FLAT_BUTTON_ROOM } from './flat-screen-button.ts';
import { drawFigures, type Figure, formatRate } from './stat-tile.ts';

interface CampaignList {
  items: readonly Campaign[];
}

/** How the company's marketing mail does. Working on it needs the flat screen. */
export class XrMailPanel extends XrPanel {
  readonly id = 'mail';
  override height = 820;
  readonly overview = new AsyncSlot<MailOverview>(() => this.#repaint());
  readonly campaigns = new AsyncSlot<CampaignList>(() => this.#repaint());

  override onOpen({ org }: PanelContext): void {
    // Without a company there is nothing to ask for, and both slots stay as they are.
    if (!org) return;
    void this.overview.load(() => xrData.mailOverview(org), true);
    void this.campaigns.load(() => xrData.mailCampaigns(org), true);
  }

  draw(painter: PanelPainter, ctx: PanelContext): void {
    const { t, actions } = ctx;
    painter.background();
    const onClose = () => actions.closePanel(this.id);
    let y = painter.header(t('mail'), { subtitle: t('editOnScreen'), onClose });
    // Shared by both slot states, so a retry after one failure loads the figures and the campaigns
    // again.
    const retry = () => this.onOpen(ctx);
    const whole = areaBelow(painter, y);
    // The emptiness test is constantly false because an overview full of zeros is still worth
    // showing. Past this line the overview's data is there to read.
    if (!drawSlotState(painter, ctx, whole, this.overview, () => false, '', retry)) return;
    y += drawFigures(painter, y, figuresOf(this.overview.data, t));
    y += drawHeading(painter, t('campaigns'), y);

    // Has to agree with the returns below: the button is drawn only after the list has been, so
    // room is kept for it only then. While loading, after a failure or with no campaigns, the
    // message gets the whole area.
    const hasButton = this.campaigns.state === 'ready' && this.campaigns.data?.items.length !== 0;
    const area = areaBelow(painter, y - 12, hasButton ? FLAT_BUTTON_ROOM : 0);
    const isEmpty = ({ items }: CampaignList) => items.length === 0;
    const none = t('noCampaigns');
    if (!drawSlotState(painter, ctx, area, this.campaigns, isEmpty, none, retry, 'mail')) return;
    const { items } = this.campaigns.data;
    drawRows(painter, this, area, items, CAMPAIGN_HEIGHT, (campaign, row) =>
      drawCampaign(painter, ctx, campaign, row),
    );
    drawFlatScreenButton(painter, ctx, '/mail');
  }

  /**
   * Both slots call this when they change; the panel is only marked here, not drawn.
   */
  #repaint(): void {
    this.dirty = true;
  }
}

function figuresOf({ campaigns, deliverability }: MailOverview, t: PanelContext['t']): Figure[] {
  const { accentText, danger, warning } = panelColours;
  const { sending, sentLast30Days } = campaigns;
  const { bounceRate, complaints } = deliverability;
  // An unknown bounce rate counts as zero here, so it raises no alarm, while its tile shows a
  // dash. A rate exactly at the limit is not coloured either.
  const bouncesOften = (bounceRate ?? 0) > HIGH_BOUNCE_RATE;
  return [
    {
      caption: t('sending'),
      value: formatNumber(sending),
      color: sending > 0 ? accentText : undefined,
    },
    { caption: t('sentLast30'), value: formatNumber(sentLast30Days) },
    {
      caption: t('bounceRate'),
      value: formatRate(bounceRate),
      color: bouncesOften ? danger : undefined,
    },
    {
      caption: t('complaints'),
      value: formatNumber(complaints),
      color: complaints > 0 ? warning : undefined,
    },
  ];
}
