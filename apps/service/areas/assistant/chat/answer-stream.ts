/*
 * Answers one question as a stream of events: the thread, the tool, pieces of text and at last the
 * stored message. The reply is worked out whole before the stream opens, so the pieces merely pace
 * it. What is kept depends on the reader: addReply stores the full reply, addStopped the part that
 * was sent. The request id ties repeated calls together, so that a finished answer is replayed and
 * a stopped one is removed and given again.
 */
import { setTimeout as pause } from 'node:timers/promises';
import type { AskEvent, AskRequest } from '#contracts/assistant/assistant.ts';
import { agentFor } from '#service/areas/assistant/agents.ts';
import { aiEmployeesOf } from '#service/areas/assistant/ai-employees.ts';
import type { ToolReply } from '#service/areas/assistant/replies.ts';
import {
  addMessage,
  addReply,
  messagesOf,
  messageView,
  openThread,
  ownThread,
  type StoredMessage,
  type StoredThread,
} from '#service/areas/assistant/threads.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { type EventSink, eventStream } from '#service/frame/streams/event-stream.ts';
import { plainName, type Reply, sayingIn } from '#service/records/assistant-help.ts';
import { replyAfter } from './asked-back.ts';

const TITLE_LENGTH = 80;
// Only the pace at which a reply is shown, so not the service's clock, which tests hold still.
const LOOKING_MS = 250;
const PIECE_MS = 20;
const MOST_PIECES = 40;

const tell = (sink: EventSink, event: AskEvent) => sink.send(event.type, event);

export function answerStream(asker: MemberContext, question: AskRequest): Response {
  const { threadId, agentId, text, requestId, page } = question;
  const earlier = messagesOf(asker).where({ requestId });
  const last = earlier.at(-1);
  if (last && last.status !== 'stopped') return repeatAnswer(asker, last, !threadId);
  // A stopped answer is taken up in its own thread, even if the repeated request names none.
  const knownId = last?.threadId ?? threadId;
  const known = knownId ? ownThread(asker, knownId) : undefined;
  // A whole answer replaces the broken one, which has proposed nothing yet.
  for (const { id } of earlier) messagesOf(asker).remove(id);
  const agent = agentFor(asker, known?.agent.id ?? agentId);
  const thread =
    known ?? openThread(asker, { agent, title: plainName(text).slice(0, TITLE_LENGTH) });
  // Has to be read before the question is added, or the last message would be the question itself.
  const unclear = messagesOf(asker).where({ threadId: thread.id }).at(-1)?.unclear;
  addMessage(asker, { threadId: thread.id, role: 'user', body: text, requestId });
  const { tools } = aiEmployeesOf(asker).find(agent.id) ?? {};
  const reply = replyAfter(unclear, asker, { text, page }, tools);
  return eventStream(async (sink) => {
    tell(sink, { type: 'thread', threadId: thread.id, created: !threadId });
    const shown = await showPieceByPiece(sink, reply);
    // The store may have closed during the pauses; then nothing can be written any more.
    if (!asker.store.isOpen) return sink.close();
    // On a stop, the earlier unclear value is carried over unless the reply brings its own, so the
    // next words can still settle what was asked back.
    const message = await asker.store.transaction(() =>
      sink.signal.aborted
        ? addStopped(asker, thread, question, { unclear, ...reply, text: shown })
        : addReply(asker, thread, reply, requestId),
    );
    tell(sink, {
      type: 'done',
      message: await asker.store.transaction(() => messageView(asker, message)),
    });
    sink.close();
  }, asker.border);
}

/** Gives what was sent before the reader left. */
async function showPieceByPiece(sink: EventSink, { tool, text }: ToolReply): Promise<string> {
  tell(sink, { type: 'tool', key: tool });
  await pause(LOOKING_MS);
  // The split keeps each space with its word, so the joined pieces give the text unchanged. With
  // 100 words the step is ceil(100 / 40) = 3, which makes 34 pieces.
  const words = text.split(/(?<=\s)/);
  const step = Math.ceil(words.length / MOST_PIECES);
  let sent = 0;
  for (; sent < words.length && !sink.signal.aborted; sent += step) {
    tell(sink, { type: 'delta', text: words.slice(sent, sent + step).join('') });
    await pause(PIECE_MS);
  }
  return words.slice(0, sent).join('');
}

/** It proposes nothing. */
function addStopped(
  asker: MemberContext,
  thread: StoredThread,
  { requestId }: AskRequest,
  { text, citations, rights, unclear }: Reply & Pick<StoredMessage, 'unclear'>,
) {
  // A reader who leaves before the first piece has received no text, so a word in the company's
  // language stands in.
  const body = text || sayingIn(asker.company.locale)('Stopped', 'تم الإيقاف');
  return addMessage(asker, {
    threadId: thread.id,
    role: 'assistant',
    status: 'stopped',
    body,
    citations,
    rights,
    unclear,
    requestId,
  });
}

function repeatAnswer(asker: MemberContext, last: StoredMessage, created: boolean): Response {
  const threadId = ownThread(asker, last.threadId).id;
  // The question is stored ahead of its reply, so a user message in last place means that no
  // answer has been kept yet.
  if (last.role === 'user')
    throw conflict('REQUEST_IN_PROGRESS', 'This question is already being answered.');
  const message = messageView(asker, last);
  return eventStream((sink) => {
    tell(sink, { type: 'thread', threadId, created });
    tell(sink, { type: 'done', message });
    sink.close();
  }, asker.border);
}
