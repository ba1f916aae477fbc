/*
 * Loads what an automation's trigger and steps can refer to and shares it with the parts of the
 * flow editor. The editor calls `useLoadedFlowOptions` once and puts the result into
 * `FlowOptionsContext`; parts further down read it with `useFlowOptions` and need no requests of
 * their own.
 */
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
import { wholeMailList } from '#mail/kit/whole-mail-list.ts';

interface Named {
  id: string;
  name: string;
}

/** What triggers and steps can name. */
export interface FlowOptions {
  lists: readonly Named[];
  forms: readonly Named[];
  templates: readonly Pick<MailTemplate, 'id' | 'name' | 'kind'>[];
  fields: SegmentFields;
}

/**
 * Null stands for a missing provider, which is different from options whose lists are empty.
 */
export const FlowOptionsContext = createContext<FlowOptions | null>(null);

/**
 * Throws outside the provider, so a misplaced part fails at once instead of showing empty choices.
 */
export function useFlowOptions(): FlowOptions {
  const options = use(FlowOptionsContext);
  if (!options) throw new Error('The flow editor offers its parts their options.');
  return options;
}

/** For the editor, which loads them once for all of its parts. */
export function useLoadedFlowOptions() {
  const { organizationId } = useWorkspace();
  // The organization is the dependency, so options belong to the workspace they were loaded for.
  return useResource(async (): Promise<FlowOptions> => {
    const call = productApi.calls<
      ContactListCalls & SegmentCalls & SignupFormCalls & TemplateCalls
    >(organizationId);
    // The four requests run side by side, and one failure fails the whole load: the editor gets
    // complete options or none.
    const [lists, forms, templates, fields] = await Promise.all([
      wholeMailList(call('GET mail/lists')),
      call('GET mail/forms')(),
      wholeMailList(call('GET mail/templates')),
      call('GET mail/segments/fields')(),
    ]);
    return { lists: lists.items, forms: forms.items, templates: templates.items, fields };
  }, [organizationId]);
}
