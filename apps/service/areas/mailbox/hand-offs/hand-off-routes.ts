/*
 * Turns a mail into something in another area: a task, a ticket, a customer, a logged activity, a
 * saved file or an answer from the assistant. The guards of each route join the use of mail with
 * the right that the other area asks for. Each handler then opens the mailbox for reading as the
 * caller before it makes anything, mostly through openMessage, which also cuts the excerpt. The
 * helpers at the end work out names and customers from the people in the mail.
 */
import { getExtension } from 'hono/utils/mime';
import { HAND_OFF_CALLS } from '#contracts/mailbox/hand-off-calls.ts';
import { visibleName } from '#contracts/names.ts';
import { demandAssistantOn } from '#service/areas/assistant/assistant-settings.ts';
import { TO_SEE_CONTACTS } from '#service/areas/customers/contacts.ts';
import { addCustomerFor, customers, customersAt } from '#service/areas/customers/customers.ts';
import { addFile, folders } from '#service/areas/files/files.ts';
import { openMailbox, usesMail } from '#service/areas/mailbox/mailbox-access.ts';
import { attachmentIn, messageIn, threadIn } from '#service/areas/mailbox/threads.ts';
import { queuesOf } from '#service/areas/support/setup-records.ts';
import { openTicket, recordEvent } from '#service/areas/support/tickets.ts';
import { createOwnTask } from '#service/areas/work/work-on-behalf.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may, requires, requiresModule } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logActivity } from '#service/records/activity.ts';
import { openRecord } from '#service/records/readable-records.ts';
import { assist } from './mail-assistant.ts';

const EXCERPT_LENGTH = 1000;
/** In the row of a ticket. A mail may go to a hundred people. */
const MOST_NAMES = 3;
/**
 * A subject that fails the name check becomes 'Attachment' instead of raising an error, so the
 * file can still be saved.
 */
const FileTitle = visibleName({ max: 200 }).catch('Attachment');

export function serveHandOffs({ company }: AreaHost): void {
  const serve = serving(company, HAND_OFF_CALLS);
  const crm = requiresModule('module.crm');

  serve(
    'POST mailboxes/:mailboxId/messages/:messageId/task',
    [...usesMail, requires('tasks.create')],
    (c, { input, ...ids }) => {
      // includeExcerpt is taken out because it steers this route and is no field of the task.
      const { includeExcerpt, ...task } = input;
      const { excerpt } = openMessage(c.var, ids);
      // The filter drops a missing description, the false of an unwanted excerpt and an empty one,
      // so no blank lines are left over. 'Call back' with an excerpt gives both with an empty line
      // between, and neither gives an empty string.
      const description = [input.description, includeExcerpt && excerpt]
        .filter(Boolean)
        .join('\n\n');
      return { taskId: createOwnTask(c.var, { ...task, description }).id };
    },
  );

  serve(
    'POST mailboxes/:mailboxId/messages/:messageId/ticket',
    [...usesMail, requires('support.create'), requiresModule('module.support')],
    (c, { input, ...ids }) => {
      const { message, excerpt } = openMessage(c.var, ids);
      // In a mail that was sent, the customer is whoever received it; otherwise it is the sender.
      // An outgoing mail without recipients falls back to its sender, so the list is never empty.
      const people = message.outgoing && message.to.length > 0 ? message.to : [message.from];
      const { id, number } = openTicket(c.var, {
        subject: input.subject,
        priority: input.priority,
        channelType: 'email',
        queueId: input.queueId ? queuesOf(c.var).get(input.queueId).id : null,
        customerName: namesOf(people),
        customerId: onlyCustomerBehind(c.var, people),
      });
      // Recorded after the ticket is opened, as the event needs its id.
      if (input.includeExcerpt) recordEvent(c.var, id, 'description', { body: excerpt });
      return { ticketId: id, number };
    },
  );

  serve(
    'GET mailboxes/:mailboxId/messages/:messageId/crm',
    [...usesMail, requires('crm.read'), crm],
    (c, ids) => {
      const { mailbox, message } = openMessage(c.var, ids);
      // The set keeps each address once, in the order of sender, recipients and copies.
      const addresses = new Set(
        [message.from, ...message.to, ...message.cc].map(({ address }) => address),
      );
      // The mailbox is a party to its own mail and would otherwise be offered as a customer.
      addresses.delete(mailbox.address);
      // An address without customers stays in the answer with an empty list, so that it can still
      // be made into one.
      return {
        matches: [...addresses].map((address) => ({
          address,
          customers: customersBehind(c.var, address),
        })),
      };
    },
  );

  serve(
    'POST mailboxes/:mailboxId/messages/:messageId/crm/customer',
    [...usesMail, requires('crm.create'), crm],
    (c, { input: { name, kind, address }, ...ids }) => {
      const { from, to, cc } = openMessage(c.var, ids).message;
      // Finds the name that the mail itself gives for the address, which may differ from the name
      // entered for the customer. It is undefined when the address does not occur in the mail.
      const writer = [from, ...to, ...cc].find((one) => one.address === address);
      const customer = addCustomerFor(c.var, writer?.name, { name, kind, email: address });
      return { customerId: customer.id };
    },
  );

  serve(
    'POST mailboxes/:mailboxId/messages/:messageId/crm/log',
    [...usesMail, requires('crm.create'), crm],
    (c, { input, ...ids }) => {
      const { subject } = openMessage(c.var, ids).message;
      // The customer's id comes from the input and not from the mail, so the record is opened for
      // this caller before anything is logged on it.
      logActivity(c.var, 'customer.email_logged', openRecord(c.var, customers, input.customerId), {
        subject,
      });
      return { logged: true as const };
    },
  );

  serve(
    'POST mailboxes/:mailboxId/messages/:messageId/attachments/:attachmentId/save',
    [...usesMail, requires('files.create'), requiresModule('module.files')],
    (c, { mailboxId, messageId, attachmentId, input }) => {
      const { subject } = openMessage(c.var, { mailboxId, messageId }).message;
      const { filename, contentType, content } = attachmentIn(
        c.var,
        mailboxId,
        messageId,
        attachmentId,
      );
      const folderId = input.folderId && openRecord(c.var, folders, input.folderId).id;
      // A name made up of spaces counts as missing. The file gets a copy of the content rather
      // than the attachment's own reference.
      return {
        fileId: addFile(c.var, {
          name: filename.trim() || nameAfter(subject, contentType),
          mimeType: contentType,
          content: c.var.bytes.copy(content),
          folderId,
        }).id,
      };
    },
  );

  serve(
    'POST mailboxes/:mailboxId/ai',
    [...usesMail, requires('ai.read'), requiresModule('module.ai')],
    (c, { mailboxId, input }) => {
      demandAssistantOn(c.var);
      openMailbox(c.var, mailboxId, 'read');
      // A named message wins over a thread, and a thread stands for its last message. With
      // neither, or with an empty thread, the text from the input is used.
      const messageId =
        input.messageId ??
        (input.threadId && threadIn(c.var, mailboxId, input.threadId).messages.at(-1)?.id);
      // The assistant gets the message's full text, not the shortened excerpt that tasks and
      // tickets take.
      return assist(
        input,
        messageId ? messageIn(c.var, mailboxId, messageId).content.text : (input.text ?? ''),
      );
    },
  );
}

function openMessage(
  caller: MemberContext,
  { mailboxId, messageId }: { mailboxId: string; messageId: string },
) {
  const mailbox = openMailbox(caller, mailboxId, 'read');
  const { message, content } = messageIn(caller, mailboxId, messageId);
  // A text of 1200 characters keeps its first 1000, with no sign that it was cut. A shorter one
  // stays whole.
  return { mailbox, message, excerpt: content.text.slice(0, EXCERPT_LENGTH) };
}

/** Some mail programs send files without a name. */
function nameAfter(subject: string, contentType: string): string {
  // An unknown content type has no extension, and the name then goes without one. 'Our plan' as
  // application/pdf becomes 'Our plan.pdf'. The ending is added after the title is checked, so it
  // does not count towards the 200.
  const extension = getExtension(contentType);
  return FileTitle.parse(subject) + (extension ? `.${extension}` : '');
}

function customersBehind(caller: MemberContext, address: string) {
  // Matches through contacts are looked for only if the caller may see contacts, so two people can
  // get different customers for the same address.
  const found = customersAt(caller, address, { byContacts: may(caller, TO_SEE_CONTACTS) });
  return found.map(({ id, name }) => ({ id, name }));
}

function namesOf(people: readonly { name: string; address: string }[]): string {
  const names = people.slice(0, MOST_NAMES).map(({ name, address }) => name || address);
  // Five people give three names and a rest of 2, as in 'Ana, Cy, Dee, +2'. With three or fewer,
  // the rest is 0 and nothing is added.
  const rest = people.length - names.length;
  return [...names, ...(rest > 0 ? [`+${rest}`] : [])].join(', ');
}

/** A ticket without a conversation keeps its customer, so several that fit are none. */
function onlyCustomerBehind(
  caller: MemberContext,
  people: readonly { address: string }[],
): string | null {
  const found = people.flatMap(({ address }) => customersBehind(caller, address));
  // The set merges a customer who is found under several addresses. Ids 7 and 7 give 7, ids 7 and
  // 9 give null, and nobody found gives null through the default.
  const [id = null, ...others] = new Set(found.map((customer) => customer.id));
  return others.length === 0 ? id : null;
}
