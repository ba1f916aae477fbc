/*
 * Takes sample mails and newly filed ones through the hand-off calls as the owner, and checks what
 * arrives in the other areas. Results are followed to where a user would meet them, such as a
 * file's download, or read from the stored ticket when the answer holds only its id and number.
 * Mails that the sample data lacks are filed straight into the shared mailbox, inside a
 * transaction that the test opens.
 */
import { expect, test } from 'vitest';
import type { HandOffCalls } from '#contracts/mailbox/hand-off-calls.ts';
import type { ReadingCalls } from '#contracts/mailbox/reading-calls.ts';
import { fileMessage } from '#service/areas/mailbox/threads.ts';
import { ticketsOf } from '#service/areas/support/desk-records.ts';
import { sampleId } from '#service/sample/ids.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

/**
 * A constant with a literal type, so that the call names built from it can still be matched
 * against the typed contracts.
 */
const MESSAGE = 'mailboxes/:mailboxId/messages/:messageId';
const SHARED = sampleId('mailbox hello');

test('an enquiry makes a customer, who is then found and logged, and its attachment a file', async () => {
  const owner = await (await startTestService()).signIn('owner');
  const call = owner.calls<HandOffCalls & ReadingCalls>();
  const { messages } = await call('GET mailboxes/:mailboxId/threads/:threadId')(
    SHARED,
    sampleId('mail thread villa'),
  );
  const id = messages[0]?.id ?? '';
  const address = 'nadia.rahman@mail.example';

  const { customerId } = await call(`POST ${MESSAGE}/crm/customer`)(SHARED, id, {
    name: 'Nadia',
    address,
  });
  // The comparison is exact, so this also shows that the shared mailbox's own address is left out
  // and that Nadia's is the only other one in the mail.
  expect((await call(`GET ${MESSAGE}/crm`)(SHARED, id)).matches).toEqual([
    { address, customers: [{ id: customerId, name: 'Nadia' }] },
  ]);
  expect(await call(`POST ${MESSAGE}/crm/log`)(SHARED, id, { customerId })).toEqual({
    logged: true,
  });

  // Attachment ids come from the message's body, which is why it is fetched before saving.
  const { attachments } = await call(`GET ${MESSAGE}/body`)(SHARED, id);
  const { fileId } = await call(`POST ${MESSAGE}/attachments/:attachmentId/save`)(
    SHARED,
    id,
    attachments[0]?.id ?? '',
  );
  // Downloading the file shows that its content came along, and not just an entry with a name.
  expect(await (await owner.send(`${COMPANY}/company/files/${fileId}/download`)).text()).toContain(
    'Floor plan',
  );

  const asked = await call('POST mailboxes/:mailboxId/ai')(SHARED, {
    action: 'action_items',
    messageId: id,
  });
  expect(asked.items).toEqual([{ title: 'Could you send your rates?' }]);
});

test('a file that came without a name is saved under its mail’s subject', async () => {
  const service = await startTestService();
  const owner = await service.signIn('owner');
  const call = owner.calls<HandOffCalls & ReadingCalls>();
  const { message } = await service.store.transaction(() => {
    // The bytes are kept first, because the attachment refers to them by what keep gives back.
    const content = service.bytes.keep(Buffer.from('Plan'));
    // The empty filename makes the route build a name from the subject, and the content type
    // decides its ending.
    const attachments = [{ filename: '', contentType: 'application/pdf', inline: false, content }];
    const ana = { name: 'Ana', address: 'ana@mail.example' };
    const mail = { from: ana, subject: 'Our plan', text: '', folder: 'inbox' } as const;
    return fileMessage(service, SHARED, { ...mail, to: [], attachments });
  });
  const { attachments } = await call(`GET ${MESSAGE}/body`)(SHARED, message.id);
  const { fileId } = await call(`POST ${MESSAGE}/attachments/:attachmentId/save`)(
    SHARED,
    message.id,
    attachments[0]?.id ?? '',
  );
  const file = await owner.send(`${COMPANY}/company/files/${fileId}/download`);
  // The whole name is checked where a browser would take it from: the subject, followed by the
  // ending for a PDF.
  expect(file.headers.get('Content-Disposition')).toContain('filename="Our plan.pdf"');
});

test('a ticket takes the customer behind a mail, and nobody where several share the address', async () => {
  const service = await startTestService();
  const call = (await service.signIn('owner')).calls<HandOffCalls>();
  const mailTo = (names: string[]) =>
    service.store.transaction(() =>
      fileMessage(service, SHARED, {
        from: { name: 'Us', address: 'hello@studio.example' },
        to: names.map((name) => ({ name, address: `${name.toLowerCase()}@mail.example` })),
        subject: 'Your plans',
        text: '',
        folder: 'sent',
      }),
    );
  const { message } = await mailTo(['Ana', 'Ben']);
  // Whatever the name, the customer gets Ben's address, so a second call makes that address
  // ambiguous.
  const addCustomer = (name: string) =>
    call(`POST ${MESSAGE}/crm/customer`)(SHARED, message.id, { name, address: 'ben@mail.example' });
  // Without an argument the ticket is made from the first mail, to Ana and Ben.
  const ticket = async ({ id } = message) => {
    const { ticketId } = await call(`POST ${MESSAGE}/ticket`)(SHARED, id, { subject: 'x' });
    return ticketsOf(service).get(ticketId);
  };

  const { customerId } = await addCustomer('Ben at home');
  // Ana has no customer, which does not stand in the way: one customer among the recipients is
  // enough to be taken.
  expect(await ticket()).toMatchObject({ customerName: 'Ana, Ben', customerId });
  await addCustomer('Ben’s company');
  // The same mail now leads to two customers, so the ticket names the people as before but belongs
  // to neither customer.
  expect(await ticket()).toMatchObject({ customerName: 'Ana, Ben', customerId: null });
  // Five recipients are two more than the ticket's row names, hence the +2.
  const circular = await mailTo(['Ana', 'Cy', 'Dee', 'Eve', 'Fay']);
  expect(await ticket(circular.message)).toMatchObject({ customerName: 'Ana, Cy, Dee, +2' });
});
