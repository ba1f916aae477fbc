/*
 * Connects the widget calls to the functions that carry them out, and handles the widget's
 * pictures itself. The calls that manage widgets require `support.admin`; most open the widget
 * first, with the version the caller saw where one is sent, and answer with the view that
 * `widgetFor` makes. Pictures are fetched through a separate route open to anybody, and the
 * preview page is served on the second site. `serveWidgets` is the entry point and registers the
 * other two groups.
 */
import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import { MAX_SUPPORT_PICTURE_SIDE } from '#contracts/support/support-limits.ts';
import { WIDGET_ASSET_KINDS } from '#contracts/support/widget.ts';
import { WIDGET_CALLS } from '#contracts/support/widget-calls.ts';
import { MAX_SUPPORT_PICTURE_BYTES } from '#contracts/uploads.ts';
import { IN_USE, widgetsOf } from '#service/areas/support/setup-records.ts';
import { decodeBase64 } from '#service/bytes/base64.ts';
import { download } from '#service/bytes/download.ts';
import { checkPicture } from '#service/bytes/pictures.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import { forAnybody, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { previewPage } from './preview-page.ts';
import {
  changeWidget,
  createWidget,
  listVersions,
  openWidget,
  publish,
  restore,
  saveDraft,
} from './publishing.ts';
import { widgetFor } from './widget-view.ts';

const ONE = 'support/widgets/:id';

export function serveWidgets(host: AreaHost): void {
  const serve = serving(host.company, WIDGET_CALLS);
  const admin = requires('support.admin');

  serve('GET support/widgets', admin, (c) =>
    widgetsOf(c.var)
      .where(IN_USE)
      .map((widget) => widgetFor(c.var, widget)),
  );
  serve('POST support/widgets', admin, (c, { input }) =>
    widgetFor(c.var, createWidget(c.var, input)),
  );
  serve(`POST ${ONE}/archive`, admin, (c, { id }) => {
    // No seen version is asked for here. A second archive of the same widget ends in not found,
    // because `openWidget` refuses archived ones.
    changeWidget(c.var, openWidget(c.var, id), { archived: true });
    return { id };
  });
  serve(`POST ${ONE}/status`, admin, (c, { id, input: { status, version } }) => {
    const widget = openWidget(c.var, id, version);
    // The draft gets the new status as well. Otherwise a draft begun while the widget was active
    // would switch it on again when published, although it had been turned off in between. Without
    // a draft this stays null.
    const draft = widget.draft && { settings: { ...widget.draft.settings, status } };
    const settings = { ...widget.settings, status };
    return widgetFor(c.var, changeWidget(c.var, widget, { settings, draft }));
  });
  // Tracking and images are no part of the settings, and leave the version as it is.
  serve(`POST ${ONE}/tracking`, admin, (c, { id, input: { enabled, version } }) => {
    const widget = openWidget(c.var, id, version);
    // Saved directly and not through `changeWidget`, so a settings form that is open elsewhere can
    // still be saved with the version it has.
    return widgetFor(c.var, widgetsOf(c.var).save({ ...widget, visitorTracking: enabled }));
  });

  servePublishing(host);
  serveImages(host);

  serve('GET support/widget-preview', admin, ({ var: { secondOrigin } }) => ({
    url: `${secondOrigin}/widget-preview`,
    origin: secondOrigin,
  }));
  // The page is handed the main origin for its images, since an address relative to the second
  // site would not lead to them.
  host.secondSite.get('/widget-preview', (c) => c.html(previewPage(c.var.origin)));
}

function servePublishing({ company }: AreaHost): void {
  const serve = serving(company, WIDGET_CALLS);
  const admin = requires('support.admin');

  // The version is split off here because it belongs to the check in `openWidget`; what remains is
  // stored as the settings.
  serve(`PUT ${ONE}`, admin, (c, { id, input: { version, ...settings } }) =>
    widgetFor(c.var, publish(c.var, openWidget(c.var, id, version), settings)),
  );
  serve(`PUT ${ONE}/draft`, admin, (c, { id, input: { version, ...settings } }) =>
    widgetFor(c.var, saveDraft(c.var, openWidget(c.var, id, version), settings)),
  );
  serve(`DELETE ${ONE}/draft`, admin, (c, { id, seen }) =>
    widgetFor(c.var, changeWidget(c.var, openWidget(c.var, id, seen.version), { draft: null })),
  );
  serve(`POST ${ONE}/publish`, admin, (c, { id, input }) => {
    const widget = openWidget(c.var, id, input.version);
    if (!widget.draft) throw conflict('NO_DRAFT', 'There is no draft to publish.');
    // Publishes what is stored as the draft, not anything from the request, and runs the checks
    // again, as an inbox or queue may have been archived since the draft was saved.
    return widgetFor(c.var, publish(c.var, widget, widget.draft.settings));
  });
  // Opening the widget first makes an unknown or archived one end in a refusal and not in a list.
  serve(`GET ${ONE}/versions`, admin, (c, { id }) => listVersions(c.var, openWidget(c.var, id).id));
  // The number arrives as text from the path and is converted, because versions are compared with
  // `===`; a value that is no number would match none and end in not found.
  serve(`POST ${ONE}/versions/:number/restore`, admin, (c, { id, number, seen }) =>
    widgetFor(c.var, restore(c.var, openWidget(c.var, id, seen.version), Number(number))),
  );
}

function serveImages({ company, api }: AreaHost): void {
  const serve = serving(company, WIDGET_CALLS);
  const admin = requires('support.admin');

  serve(
    `PUT ${ONE}/assets/:kind`,
    [admin, takesBase64(MAX_SUPPORT_PICTURE_BYTES)],
    (c, { id, kind, input }) =>
      replaceImage(c.var, id, kind, decodeBase64(input.contentBase64, MAX_SUPPORT_PICTURE_BYTES)),
  );
  serve(`DELETE ${ONE}/assets/:kind`, admin, (c, { id, kind }) => replaceImage(c.var, id, kind));

  // Every visitor of the company's website is shown them.
  api.get('/support/widget-assets/:organizationId/:id/:key', forAnybody, (c) => {
    const { organizationId, id, key } = c.req.param();
    // A visitor has no company of their own here, so the one in the path is put over the context
    // to decide whose widgets are searched.
    const { assets } = openWidget({ ...c.var, organizationId }, id);
    // Looked up by key among the current pictures only. Each upload gets a new key, so the address
    // of a replaced picture stops working.
    const image = Object.values(assets).find((asset) => asset.key === key);
    if (!image) throw notFound();
    return download(c, { name: 'image', ...image, inline: true });
  });
}

/**
 * Serves both calls: with a picture it replaces the one in the slot, without one it empties the
 * slot.
 */
function replaceImage(caller: MemberContext, id: string, slot: string, picture?: Buffer) {
  const kind = z.enum(WIDGET_ASSET_KINDS).parse(slot);
  const widget = openWidget(caller, id);
  const image = picture && {
    key: randomUUID(),
    type: checkPicture(picture, { maxSide: MAX_SUPPORT_PICTURE_SIDE }).type,
    content: caller.bytes.keep(picture),
  };
  // Takes the slot out by its name and keeps the rest. With two slots filled, replacing one leaves
  // the other untouched, and the bytes of the old picture are removed because the saved widget no
  // longer points to them.
  const { [kind]: old, ...others } = widget.assets;
  if (old) caller.bytes.remove(old.content);
  const assets = image ? { ...others, [kind]: image } : others;
  return widgetFor(caller, widgetsOf(caller).save({ ...widget, assets }));
}
