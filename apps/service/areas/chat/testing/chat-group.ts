import { startTestService } from '#service/testing/test-service.ts';
import { chatClient } from './chat-client.ts';

/** A fresh group that Sarah manages and Yusuf is in. Layla owns the company, and is not in it. */
export async function startChatGroup() {
  const service = await startTestService();
  const sarah = await chatClient(service, 'manager');
  const yusuf = await chatClient(service, 'employee');
  const layla = await chatClient(service, 'owner');
  const { id } = await sarah.createGroup({ title: 'Terrace', userIds: [yusuf.id] });
  return { service, sarah, yusuf, layla, id };
}
