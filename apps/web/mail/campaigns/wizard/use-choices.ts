/*
 * Binds the service calls that a campaign's choices need to the current organization and offers
 * them as one object of functions. Senders and templates also get hooks, which pass that object to
 * useResource as the dependency of their load. The object changes with the organization, so the
 * load's dependency changes with it too.
 */
import { useMemo } from 'react';
import type { ContactListCalls } from '#contracts/mail/audience/contact-list-calls.ts';
import type { SegmentCalls } from '#contracts/mail/audience/segment-calls.ts';
import type { DesignCalls } from '#contracts/mail/design/design-calls.ts';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import type { SendingCalls } from '#contracts/mail/sending/sending-calls.ts';
import type { MailSettingsCalls } from '#contracts/mail/settings/settings-calls.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { wholeMailList } from '#mail/kit/whole-mail-list.ts';

type ChoiceCalls = ContactListCalls &
  SegmentCalls &
  SendingCalls &
  TemplateCalls &
  DesignCalls &
  MailSettingsCalls;

/** What other parts of the area keep, and a campaign chooses from. */
export function useChoicesApi() {
  const { organizationId } = useWorkspace();
  // Memoized because useSenders and useTemplates list the object as a dependency; built anew at
  // each render, it would count as changed each time.
  return useMemo(() => {
    const call = productApi.calls<ChoiceCalls>(organizationId);
    return {
      lists: () => wholeMailList(call('GET mail/lists')),
      segments: () => wholeMailList(call('GET mail/segments')),
      senders: call('GET mail/senders'),
      // The kind is sent again with each page, or later pages could hold templates that are not
      // marketing ones.
      templates: () =>
        wholeMailList((page) => call('GET mail/templates')({ kind: 'marketing', ...page })),
      gallery: call('GET mail/templates/gallery'),
      createTemplate: call('POST mail/templates'),
      settings: call('GET mail/settings'),
    };
  }, [organizationId]);
}

export function useSenders() {
  const api = useChoicesApi();
  return useResource(() => api.senders(), [api]);
}

export function useTemplates() {
  const api = useChoicesApi();
  return useResource(() => api.templates(), [api]);
}
