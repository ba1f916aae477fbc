import { createContext, use } from 'react';
import type { ContactListCalls } from '#contracts/mail/audience/contact-list-calls.ts';
import type { SegmentCalls } from '#contracts/mail/audience/segment-calls.ts';
import type { SegmentFields } from '#contracts/mail/audience/segments.ts';
import type { SignupFormCalls } from '#contracts/mail/audience/signup-form-calls.ts';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

interface Named {
  id: string;
  name: string;
}

/** What triggers and steps can name. Empty while it loads and when it cannot be had. */
export interface FlowOptions {
  lists: readonly Named[];
  forms: readonly Named[];
  campaigns: readonly Named[];
  templates: readonly Pick<MailTemplate, 'id' | 'name' | 'kind'>[];
  fields: SegmentFields | null;
}

export const FlowOptionsContext = createContext<FlowOptions | null>(null);

export function useFlowOptions(): FlowOptions {
  const options = use(FlowOptionsContext);
  if (!options) throw new Error('The flow editor offers its parts their options.');
  return options;
}

/** For the editor, which loads them once for all of its parts. */
export function useLoadedFlowOptions(): FlowOptions {
  const { organizationId } = useWorkspace();
  const call = productApi.calls<ContactListCalls & SegmentCalls & SignupFormCalls & TemplateCalls>(
    organizationId,
  );
  const lists = useResource(() => call('GET mail/lists')({ limit: '200' }), [organizationId]);
  const forms = useResource(() => call('GET mail/forms')(), [organizationId]);
  const fields = useResource(() => call('GET mail/segments/fields')(), [organizationId]);
  const templates = useResource(
    () => call('GET mail/templates')({ limit: '200' }),
    [organizationId],
  );
  return {
    lists: lists.data?.items ?? [],
    forms: forms.data?.items ?? [],
    // Only what was sent, which can be opened.
    campaigns: fields.data?.campaigns ?? [],
    templates: templates.data?.items ?? [],
    fields: fields.data,
  };
}
