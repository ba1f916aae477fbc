/*
 * Lets administrators edit a company's display name, colour and logo, and shows name and logo to
 * anybody. Edits, uploads and removals all go through change, which drops a replaced picture,
 * writes the audit entry and stores the fields. Each of them answers with brandingFor, the same
 * view that the read gives and that the version check compares with.
 */
import type { Branding } from '#contracts/company/admin.ts';
import { ADMIN_CALLS } from '#contracts/company/admin-calls.ts';
import { MAX_LOGO_BYTES } from '#contracts/uploads.ts';
import { logoUrlOf, publicNameOf } from '#service/areas/companies/brand.ts';
import { decodeBase64 } from '#service/bytes/base64.ts';
import { download } from '#service/bytes/download.ts';
import { checkPicture } from '#service/bytes/pictures.ts';
import { type Company, companiesIn } from '#service/directory/companies.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import { forAnybody, may, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen, withVersion } from '#service/frame/versions.ts';
import { changedFields, logAudit } from '#service/records/audit.ts';

export function serveBranding({ api, company }: AreaHost): void {
  const serve = serving(company, ADMIN_CALLS);
  const manages = requires('company.settings.manage');

  serve('GET admin/branding', requires('company.admin.read'), (c) =>
    brandingFor(c.var, c.var.company),
  );

  serve('PUT admin/branding', manages, (c, { input, seen }) => {
    // Refuses before anything is written if the brand is no longer the one the caller saw.
    refuseUnseen(brandingFor(c.var, c.var.company), seen);
    return change(c.var, 'branding.updated', input);
  });

  serve('POST admin/branding/logo', [manages, takesBase64(MAX_LOGO_BYTES)], (c, { input }) => {
    const picture = decodeBase64(input.base64, MAX_LOGO_BYTES);
    // Checked before it is kept, so a refused picture leaves nothing in storage. The type comes
    // from this check of the bytes, not from the request.
    const { type } = checkPicture(picture);
    const logo = { type, content: c.var.bytes.keep(picture) };
    return change(c.var, 'branding.logo_uploaded', { logo });
  });

  // Without an uploaded logo this only answers with the present brand, so a repeated removal
  // writes and logs nothing.
  serve('DELETE admin/branding/logo', manages, (c) =>
    c.var.company.logo
      ? change(c.var, 'branding.logo_removed', { logo: null })
      : brandingFor(c.var, c.var.company),
  );

  // Open to anybody: guests see both on the loading screen too.
  api.get('/product/brand/:organizationId', forAnybody, (c) => {
    const brand = companiesIn(c.var).get(c.req.param('organizationId'));
    return c.json({ name: publicNameOf(brand), logoUrl: logoUrlOf(brand) ?? null });
  });

  api.get('/product/brand/:organizationId/logo', forAnybody, (c) => {
    const { logo } = companiesIn(c.var).get(c.req.param('organizationId'));
    if (!logo) throw notFound();
    const answer = download(c, { name: 'logo', ...logo, inline: true });
    // The branding page counts its versions from 0 at each visit.
    answer.headers.set('Cache-Control', 'no-cache');
    return answer;
  });
}

function change(caller: MemberContext, action: `branding.${string}`, changes: Partial<Company>) {
  const { id, name, logo } = caller.company;
  // Asks whether the key is there, not whether it has a value: a removal passes null and must drop
  // the old picture too. A change of name or colour has no such key and leaves the picture alone.
  if (logo && 'logo' in changes) caller.bytes.remove(logo.content);
  // A picture is named by the action.
  const changed = 'logo' in changes ? [] : changedFields(caller.company, changes);
  // Compared with the company as it was before the update below. Saving the same values again
  // gives an empty list and no entry, while a logo change is logged without any field.
  if ('logo' in changes || changed.length > 0)
    logAudit(caller, action, `company:${id}`, name, ...changed);
  // Answers from the updated company, as the caller's own copy was read before the change.
  return brandingFor(caller, companiesIn(caller).update(id, changes));
}

function brandingFor(caller: MemberContext, company: Company) {
  // Unset fields become null, so the answer carries them all.
  const { logo, logoUrl = null, displayName = null, accent = null } = company;
  const canManage = may(caller, 'company.settings.manage');
  // The version covers just the three fields of the form. Uploading or removing a picture
  // therefore does not make an open form out of date.
  const look = withVersion({ displayName, logoUrl, accent });
  return { ...look, uploadedLogo: Boolean(logo), canManage } satisfies Branding;
}
