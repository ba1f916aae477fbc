import type { DesignCalls } from '#contracts/mail/design/design-calls.ts';
import type {
  DesignInput,
  PreviewOptions,
  PreviewResult,
} from '#contracts/mail/design/design-preview.ts';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';

/** A design as the service would send it: nothing here draws mail. */
export function previewDesign(
  organizationId: string,
  design: DesignInput,
  options: PreviewOptions = {},
): Promise<PreviewResult> {
  const preview = productApi.calls<DesignCalls>(organizationId)('POST mail/preview');
  return preview({ ...design, ...options });
}

interface TemplateShown {
  /** Without one nothing is asked, and the data is null. */
  templateId: string | null;
  /** In place of the template's own, even when empty. */
  subject?: string | undefined;
  preheader?: string | undefined;
}

/** The HTML of a stored template, the version that it shows, and who still sends an earlier one. */
export function useTemplatePreview(organizationId: string, shown: TemplateShown) {
  const { templateId, subject, preheader } = shown;
  return useResource(async () => {
    if (!templateId) return null;
    const call = productApi.calls<TemplateCalls>(organizationId);
    const template = await call('GET mail/templates/:id')(templateId);
    const { mode, direction } = template;
    const { html } = await previewDesign(organizationId, {
      mode,
      direction,
      ...(mode === 'builder' ? { document: template.document } : { html: template.html ?? '' }),
      subject: subject ?? template.subject,
      preheader: preheader ?? template.preheader,
    });
    return { html, version: template.version, sentAsBefore: template.sentAsBefore ?? [] };
  }, [organizationId, templateId, subject, preheader]);
}
