/*
 * Puts a check-in page in the common page layout and sets up the assistant sidebar beside it with
 * the threads and the assistant's status, so a caller passes only its page key and content.
 */
import type { ReactNode } from 'react';
import { useAssistantSidebar } from '#assistant/threads/assistant-sidebar.tsx';
import { useThreadList } from '#assistant/threads/use-thread-list.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import { Page } from '#core/kit/page/page.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import './checkin.css';

export function CheckinPageFrame({ page, children }: { page: string; children: ReactNode }) {
  const api = useAssistantApi();
  const status = useResource(api.status, [api]);
  useAssistantSidebar({ page, list: useThreadList(api), status: status.data });
  return <Page className="ci-page">{children}</Page>;
}
