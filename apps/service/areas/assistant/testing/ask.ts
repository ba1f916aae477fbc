/*
 * Puts a test's question to the assistant over HTTP and collects the streamed answer into one
 * array, in order of arrival.
 */
import { randomUUID } from 'node:crypto';
import type { AskEvent, AskRequest } from '#contracts/assistant/assistant.ts';
import { streamedEvents } from '#service/testing/streamed-events.ts';
import type { TestClient } from '#service/testing/test-client.ts';
import { COMPANY } from '#service/testing/test-service.ts';

type Question = Partial<AskRequest> & Pick<AskRequest, 'text'>;

/** All that the assistant streams in answer. */
export async function askAilune(asker: TestClient, question: Question): Promise<AskEvent[]> {
  // The question is spread last, so a requestId of its own replaces the random one.
  const body = JSON.stringify({ requestId: randomUUID(), ...question });
  const answer = await asker.answer(`${COMPANY}/ailune/ask`, { method: 'POST', body });
  const events: AskEvent[] = [];
  for await (const [, event] of streamedEvents(answer)) events.push(event as AskEvent);
  return events;
}
