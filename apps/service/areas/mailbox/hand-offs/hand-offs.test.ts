import { expect, test } from 'vitest';
import type { HandOffCalls } from '#contracts/mailbox/hand-off-calls.ts';
import type { ReadingCalls } from '#contracts/mailbox/reading-calls.ts';
import { sampleId } from '#service/sample/ids.ts';
import { COMPANY, startTestService } from '#service/testing/test-service.ts';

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
  expect((await call(`GET ${MESSAGE}/crm`)(SHARED, id)).matches).toEqual([
    { address, customers: [{ id: customerId, name: 'Nadia' }] },
  ]);
  expect(await call(`POST ${MESSAGE}/crm/log`)(SHARED, id, { customerId })).toEqual({
    logged: true,
  });

  const { attachments } = await call(`GET ${MESSAGE}/body`)(SHARED, id);
  const { fileId } = await call(`POST ${MESSAGE}/attachments/:attachmentId/save`)(
    SHARED,
    id,
    attachments[0]?.id ?? '',
  );
  expect(await (await owner.send(`${COMPANY}/company/files/${fileId}/download`)).text()).toContain(
    'Floor plan',
  );

  const asked = await call('POST mailboxes/:mailboxId/ai')(SHARED, {
    action: 'action_items',
    messageId: id,
  });
  expect(asked.items).toEqual([{ title: 'Could you send your rates?' }]);
});
