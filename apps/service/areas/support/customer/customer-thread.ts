import type { StoredConversation, StoredMessage } from '#service/areas/support/desk-records.ts';
import { attachmentsOf } from '#service/areas/support/inbox/attachments.ts';
import { setDelivery } from '#service/areas/support/inbox/delivery.ts';
import type { Download } from '#service/bytes/download.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { conversationsBy, messagesForCustomer } from './customer-messages.ts';

/** For a page that the customer looks at: what it fetches has arrived there, and counts as read. */
export function showThread(
  company: CompanyContext,
  conversation: StoredConversation | undefined,
): StoredMessage[] {
  if (!conversation) return [];
  const arrived = messagesForCustomer(company, conversation.id).filter(
    ({ delivery }) => delivery.status !== 'failed',
  );
  for (const message of arrived) {
    const { status } = message.delivery;
    if (status === 'sent' || status === 'delivered')
      setDelivery(company, message, { status: 'read' });
  }
  return arrived;
}

/** Only what a message to or from them carries: a note's file stays with the desk. */
export function fileForCustomer(
  company: CompanyContext,
  { channelId, handle }: { channelId: string; handle: string },
  id: string,
): Download {
  const file = attachmentsOf(company).find(id);
  const conversation =
    file &&
    conversationsBy(company, channelId, handle).find(({ id }) => id === file.conversationId);
  const isTheirs =
    conversation &&
    messagesForCustomer(company, conversation.id).some(({ attachments }) =>
      attachments.some((one) => one.id === id),
    );
  if (!file || !isTheirs) throw notFound();
  return { name: file.fileName, type: file.mimeType, content: file.content };
}
