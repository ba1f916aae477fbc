/*
 * Builds what the settings pages get to see of a stored widget. widgetFor spreads the published
 * settings first, so the fields named after them win, and derives links and asset addresses from
 * the company's second origin, organization id and widget id. The last activity is not stored:
 * lastActivityOf reads it afresh from visits and the channel.
 */
import type { SupportWidget, WidgetAssetKind } from '#contracts/support/widget.ts';
import { visitsOf } from '#service/areas/support/desk-records.ts';
import { channelsOf, type StoredWidget } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';

export function widgetFor(company: CompanyContext, widget: StoredWidget): SupportWidget {
  const { id, settings, draft, visitorTracking, version } = widget;
  const { secondOrigin, organizationId } = company;
  const directLink = `${secondOrigin}/chat/c/${id}`;
  const address = (kind: WidgetAssetKind) => {
    // A kind without a stored picture gives null. A new key gives a new address.
    const key = widget.assets[kind]?.key;
    return key ? `/api/v1/support/widget-assets/${organizationId}/${id}/${key}` : null;
  };
  return {
    ...settings,
    id,
    publicId: id,
    draft,
    install: {
      snippet: `<script src="${secondOrigin}/widget.js"\n  data-widget="${id}" async></script>`,
      directLink,
      embedUrl: `${directLink}?embed=1`,
    },
    visitorTracking,
    lastActivityAt: lastActivityOf(company, widget),
    assets: {
      logoLight: address('logoLight'),
      logoDark: address('logoDark'),
      aiAvatar: address('aiAvatar'),
      launcherIcon: address('launcherIcon'),
    },
    version,
  };
}

/** Its last message or its last visitor. */
export function lastActivityOf(company: CompanyContext, { id, channelId }: StoredWidget) {
  const newest = { orderBy: 'startedAt', descending: true, limit: 1 } as const;
  const [visit] = visitsOf(company).where({ widgetId: id }, newest);
  // Either may be missing. The rest sort as text, so both need a format whose text order is time
  // order.
  const times = [visit?.startedAt, channelsOf(company).get(channelId).lastInboundAt];
  return times.filter(Boolean).sort().at(-1) ?? null;
}
