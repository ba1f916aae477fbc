/*
 * Gives components the mailbox calls of the current organization, and prepares message bodies and
 * send keys for them.
 */
import { useMemo } from 'react';
import type { MessageBody } from '#contracts/mailbox/mail.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { withBreaks } from '#rules/mailbox/line-direction.ts';

export type MailboxApi = ReturnType<typeof mailboxApi>;

function mailboxApi(organizationId: string) {
  return productApi.mailboxes(organizationId);
}

export function useMailboxApi(): MailboxApi {
  const { organizationId } = useWorkspace();
  // Callers list this object among their dependencies, so it must stay the same until the
  // organization changes.
  return useMemo(() => mailboxApi(organizationId), [organizationId]);
}

/** To be shown or quoted. */
export async function fetchBody(
  api: MailboxApi,
  mailboxId: string,
  messageId: string,
  showsImages = false,
): Promise<MessageBody> {
  const body = await api.body(mailboxId, messageId, showsImages);
  // A missing or empty `html` is passed on as it is; `text` is converted in any case.
  return { ...body, html: body.html && withBreaks(body.html), text: withBreaks(body.text) };
}

export function newSendKey(): string {
  return `send-${crypto.randomUUID()}`;
}
