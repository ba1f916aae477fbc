import { create } from 'zustand';
import type { Outcome } from '#assistant/approvals/use-decisions.ts';
import { assistantFailureMessage } from '#assistant/failure-message.ts';
import type {
  AskEvent,
  AskPage,
  AskRequest,
  AssistantMessage,
  AssistantThread,
  Feedback,
} from '#contracts/assistant/assistant.ts';
import { Latest } from '#core/async/latest.ts';
import { logger } from '#core/kit/logger.ts';
import { ApiError, isRefusal } from '#core/service/api-error.ts';
import type { AssistantApi } from '#core/service/apis/assistant-api.ts';
import { isSameQuestion, localMessage, withActionStatuses } from './message-rules.ts';

type ChatApi = Pick<AssistantApi, 'thread' | 'ask' | 'feedback'>;

interface ThreadView {
  load: 'idle' | 'loading' | 'ready' | 'missing' | 'failed';
  thread: AssistantThread | null;
  messages: readonly AssistantMessage[];
}

export interface StreamingAnswer {
  user: string;
  text: string;
  tools: readonly string[];
  requestId: string;
  threadId: string | undefined;
}

/** An empty message stands for the general one. */
export interface Notice {
  message: string;
}

export interface ConversationState extends ThreadView {
  openId: string | undefined;
  streaming: StreamingAnswer | null;
  notice: Notice | null;
  failed: FailedQuestion | null;
}

/** It is in no list and no longer in the composer, so it waits here to be sent again. */
interface FailedQuestion {
  text: string;
  message: string;
  threadId: string | undefined;
  /** Its answer may only have been lost: sent again as it was, it is answered and proposed once. */
  inDoubt?: AskRequest | undefined;
}

interface Asking {
  agentId?: string;
  page?: AskPage;
}

const NO_THREAD: ThreadView = { load: 'idle', thread: null, messages: [] };

/**
 * What one chat view shows. An answer follows its own thread, whichever is open meanwhile, and goes
 * on when the view is left.
 */
export class Conversation {
  readonly store = create<ConversationState>(() => ({
    ...NO_THREAD,
    openId: undefined,
    streaming: null,
    notice: null,
    failed: null,
  }));
  /** The view that is there, if any, moves to the thread that the service opened for a question. */
  onCreated: ((threadId: string) => void) | undefined;
  readonly #api: ChatApi;
  readonly #loads = new Latest();
  readonly #questions = new Latest();
  /** The streaming answer's thread as it was left: a load would bring the question a second time. */
  #leftBehind = NO_THREAD;

  constructor(api: ChatApi) {
    this.#api = api;
  }

  get #state(): ConversationState {
    return this.store.getState();
  }

  /** Its end would be missed by whoever leaves now. */
  get isUnsettled(): boolean {
    return this.#state.streaming !== null || this.#state.failed !== null;
  }

  open(threadId: string | undefined): void {
    const { openId, streaming, load, thread, messages } = this.#state;
    if (threadId === openId) return;
    if (streaming && streaming.threadId === openId) this.#leftBehind = { load, thread, messages };
    this.#loads.cancel();
    this.store.setState({ ...NO_THREAD, openId: threadId, notice: null });
    if (threadId && streaming?.threadId === threadId)
      this.store.setState({ ...this.#leftBehind, load: 'ready' });
    else void this.reload();
  }

  async reload(): Promise<void> {
    const { openId } = this.#state;
    if (!openId) return;
    const signal = this.#loads.begin();
    this.store.setState({ ...NO_THREAD, load: 'loading', notice: null });
    try {
      const loaded = await this.#api.thread(openId);
      if (!signal.aborted) this.store.setState({ ...loaded, load: 'ready' });
    } catch (failure) {
      const isMissing = failure instanceof ApiError && [403, 404].includes(failure.status);
      if (!signal.aborted) this.store.setState({ load: isMissing ? 'missing' : 'failed' });
    }
  }

  /** What another tab, device or colleague has added. Nothing here gives way to it. */
  async refresh(): Promise<void> {
    const { openId, messages } = this.#state;
    const loaded = openId && (await this.#api.thread(openId).catch(() => null));
    const isUntouched = this.#state.messages === messages && !this.#state.streaming;
    if (loaded && isUntouched) this.store.setState(loaded);
  }

  async sendQuestion(typed: string, { agentId, page }: Asking = {}): Promise<void> {
    const text = typed.trim();
    if (!text || this.#state.streaming) return;
    const { openId: threadId, failed } = this.#state;
    const question = { threadId, agentId: threadId ? undefined : agentId, text, page };
    const lost = failed?.threadId === threadId ? failed?.inDoubt : undefined;
    const inDoubt = lost && isSameQuestion(lost, question) ? lost : undefined;
    const request = inDoubt ?? { ...question, requestId: crypto.randomUUID() };
    const { requestId } = request;
    const signal = this.#questions.begin();
    const streaming = { user: text, text: '', tools: [], requestId, threadId };
    this.store.setState({ streaming, notice: null, failed: null });

    const ownAnswer = () =>
      this.#state.streaming?.requestId === requestId ? this.#state.streaming : null;
    const onEvent = (event: AskEvent) => {
      const answer = ownAnswer();
      if (answer) this.#apply(answer, event);
    };
    const failure = await this.#api.ask(request, onEvent, signal).catch((thrown) => thrown);

    const unfinished = ownAnswer();
    if (!unfinished) return;
    if (!signal.aborted) {
      const isRefused = !inDoubt && isRefusal(failure);
      const message = assistantFailureMessage(failure);
      return this.#fail(unfinished, message, isRefused ? undefined : request);
    }
    const stopped = localMessage(`s:${requestId}`, 'assistant', unfinished.text);
    this.#finish(unfinished, { ...stopped, status: 'stopped' });
  }

  stop(): void {
    this.#questions.cancel();
  }

  /** Without outcomes, as after a colleague's decision, the thread knows how its actions stand. */
  async showOutcomes(outcomes: readonly Outcome[]): Promise<void> {
    if (outcomes.length === 0) return this.refresh();
    const shown = outcomes.map(
      ({ id, status }) => [id, status === 'executed' ? 'done' : status] as const,
    );
    const byId = new Map<string | undefined, string>(shown);
    this.store.setState({
      messages: this.#state.messages.map((one) => withActionStatuses(one, byId)),
    });
  }

  /** The value that is set already is taken back. */
  rate(rated: AssistantMessage, value: Feedback): void {
    const feedback = rated.feedback === value ? null : value;
    const messages = this.#state.messages.map((one) =>
      one.id === rated.id ? { ...one, feedback } : one,
    );
    this.store.setState({ messages });
    this.#api.feedback(rated.id, feedback).catch((failure) => logger.debug('Not rated', failure));
  }

  retitle(threadId: string, title: string): void {
    const { thread } = this.#state;
    if (thread?.id === threadId) this.store.setState({ thread: { ...thread, title } });
  }

  tell(notice: Notice): void {
    this.store.setState({ notice });
  }

  #apply(answer: StreamingAnswer, event: AskEvent): void {
    const change = (changes: Partial<StreamingAnswer>) =>
      this.store.setState({ streaming: { ...answer, ...changes } });
    if (event.type === 'thread') {
      change({ threadId: event.threadId });
      if (!event.created || this.#state.openId !== answer.threadId) return;
      // At once: the whole answer may be here before the address has followed.
      this.store.setState({ openId: event.threadId, load: 'ready' });
      this.onCreated?.(event.threadId);
    }
    if (event.type === 'delta') change({ text: answer.text + event.text });
    if (event.type === 'tool') change({ tools: [...new Set([...answer.tools, event.key])] });
    if (event.type === 'done') this.#finish(answer, event.message);
    if (event.type === 'error') this.#fail(answer, event.message);
  }

  #finish({ user, requestId, threadId }: StreamingAnswer, answer: AssistantMessage): void {
    const { openId, messages } = this.#state;
    const pair = [localMessage(`u:${requestId}`, 'user', user), answer];
    // One that was lost at first may have been loaded since.
    const isNew = openId === threadId && !messages.some(({ id }) => id === answer.id);
    this.store.setState({ streaming: null, messages: isNew ? [...messages, ...pair] : messages });
  }

  #fail({ user: text, threadId }: StreamingAnswer, message: string, inDoubt?: AskRequest): void {
    const notice = this.#state.openId === threadId ? null : { message };
    this.store.setState({ streaming: null, notice, failed: { text, message, threadId, inDoubt } });
  }
}
