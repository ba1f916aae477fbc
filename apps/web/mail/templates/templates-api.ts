/*
 * Binds the template and gallery calls to the organization of the current workspace and builds the
 * way into the design editor. Components take the calls from the first hook and, once they have a
 * template, open it with the second.
 */
import { useMemo } from 'react';
import { useNavigate } from 'react-router';
import type { DesignCalls } from '#contracts/mail/design/design-calls.ts';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useMailPath } from '#mail/mail-links.ts';

export function useTemplatesApi() {
  const { organizationId } = useWorkspace();
  // The same object is returned until the organization changes. Callers list it as a dependency of
  // their resources, where a new object on each render would count as a change.
  return useMemo(() => {
    const call = productApi.calls<DesignCalls & TemplateCalls>(organizationId);
    return {
      templates: call('GET mail/templates'),
      create: call('POST mail/templates'),
      duplicate: call('POST mail/templates/:id/duplicate'),
      archive: call('POST mail/templates/:id/archive'),
      gallery: call('GET mail/templates/gallery'),
      galleryPreview: call('GET mail/templates/gallery/:key/preview'),
    };
  }, [organizationId]);
}

/** Leads into the design editor; `query` is such as "?ai=1". */
export function useOpenTemplate() {
  const navigate = useNavigate();
  const mailPath = useMailPath();
  // The id is encoded so that it stays one segment of the path: 'a/b' becomes 'a%2Fb'. The query
  // is appended as it is and has to bring its own question mark.
  return ({ id }: Pick<MailTemplate, 'id'>, query = '') =>
    void navigate(mailPath(`templates/${encodeURIComponent(id)}/edit${query}`));
}
