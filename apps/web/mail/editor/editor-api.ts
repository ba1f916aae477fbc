/*
 * Binds the mail template and saved section routes to one organization, so that callers pass only
 * what a single request needs.
 */
import type { SavedSectionCalls } from '#contracts/mail/design/saved-section-calls.ts';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import { productApi } from '#core/service/product-api.ts';

export function templatesApi(organizationId: string) {
  const call = productApi.calls<TemplateCalls>(organizationId);
  return {
    read: call('GET mail/templates/:id'),
    create: call('POST mail/templates'),
    save: call('PUT mail/templates/:id'),
    sendLatest: call('POST mail/templates/:id/send-latest'),
    // Uses the raw client instead of a typed route, so the id has to be encoded here: a/b becomes
    // a%2Fb and stays one path segment.
    exported: (id: string) =>
      productApi.mail(organizationId).raw(`templates/${encodeURIComponent(id)}/export`),
  };
}

export function savedSectionsApi(organizationId: string) {
  const call = productApi.calls<SavedSectionCalls>(organizationId);
  return {
    list: call('GET mail/sections'),
    rename: call('PUT mail/sections/:id'),
    remove: call('DELETE mail/sections/:id'),
  };
}
