import { useMemo } from 'react';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export type MailboxApi = ReturnType<typeof mailboxApi>;

function mailboxApi(organizationId: string) {
  return productApi.mailboxes(organizationId);
}

export function useMailboxApi(): MailboxApi {
  const { organizationId } = useWorkspace();
  return useMemo(() => mailboxApi(organizationId), [organizationId]);
}

export function newSendKey(): string {
  return `send-${crypto.randomUUID()}`;
}
