/*
 * Serves the picture library: a company's members list, add and delete pictures, and a public
 * route delivers their bytes. Listing and adding answer with the form shownMedia builds, whose URL
 * leads to that public route.
 */
import { MEDIA_CALLS } from '#contracts/mail/settings/media-calls.ts';
import { MAX_MAIL_PICTURE_BYTES } from '#contracts/uploads.ts';
import { decodeBase64 } from '#service/bytes/base64.ts';
import { download } from '#service/bytes/download.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import { forAnybody, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { changeMailBrand, mailBrandOf } from './brand.ts';
import { addMedia, mediaOf, shownMedia } from './media.ts';

export function serveMedia({ company, api }: AreaHost): void {
  const serve = serving(company, MEDIA_CALLS);

  serve('GET mail/media', requires('marketing.read', 'marketing.admin'), (c) => {
    const newest = { orderBy: 'createdAt', descending: true } as const;
    const page = mediaOf(c.var).page({}, newest, c.req.query());
    // The paging fields pass through unchanged; only the items are turned from stored records into
    // what clients see.
    return { ...page, items: page.items.map((media) => shownMedia(c.var, media)) };
  });

  serve(
    'POST mail/media',
    [requires('marketing.create'), takesBase64(MAX_MAIL_PICTURE_BYTES)],
    (c, { input: { base64, ...facts } }) => {
      // The decoder is given the same limit as the route's body rule, so the two must change
      // together.
      const content = decodeBase64(base64, MAX_MAIL_PICTURE_BYTES);
      return shownMedia(c.var, addMedia(c.var, { ...facts, content }));
    },
  );

  serve('DELETE mail/media/:id', requires('marketing.delete'), (c, { id }) => {
    const media = mediaOf(c.var).find(id);
    // The bytes go first because the record holds the only reference to them used here.
    if (media) c.var.bytes.remove(media.content);
    mediaOf(c.var).remove(id);
    // The brand may still point to this picture as its logo. Both fields are cleared together, or
    // the brand would keep a URL that answers 404.
    if (mailBrandOf(c.var).logoMediaId === id)
      changeMailBrand(c.var, { logoMediaId: null, logoUrl: null });
    return { deleted: true };
  });

  // Whoever reads the mail is shown its pictures.
  api.get('/mail-media/:organizationId/:id', forAnybody, (c) => {
    // The company comes from the path, since a reader of a mail has no session. The context is
    // rebound to it before the picture is looked up.
    const { organizationId, id } = c.req.param();
    const { name, type, content } = mediaOf({ ...c.var, organizationId }).get(id);
    return download(c, { name, type, content, inline: true });
  });
}
