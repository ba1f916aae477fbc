import type { ReplyAddition, SupportAttachment } from '#contracts/support/conversations.ts';
import { mentionedIn } from '#rules/texts/mentions.ts';

const MOST_DRAFTS = 100;

export type ComposerMode = 'reply' | 'note';

export type StagedFile = Pick<SupportAttachment, 'id' | 'fileName' | 'sizeBytes'> & {
  mode: ComposerMode;
};

export interface ReplyDraft {
  reply: string;
  note: string;
  content: ReplyAddition | null;
  /** Uploaded already. A text that speaks of a file must not go without it. */
  files: readonly StagedFile[];
  /** Of sends that are not known to have arrived: trying again must repeat the id. */
  unconfirmed: Partial<Record<ComposerMode, string>>;
}

const EMPTY: ReplyDraft = { reply: '', note: '', content: null, files: [], unconfirmed: {} };

/** Unsent messages, in memory only, in the order in which they were last written. */
export class ReplyDraftStore {
  readonly #drafts = new Map<string, ReplyDraft>();

  get isEmpty(): boolean {
    return this.#drafts.size === 0;
  }

  read(key: string): ReplyDraft {
    return this.#drafts.get(key) ?? EMPTY;
  }

  put(key: string, draft: ReplyDraft): void {
    this.#drafts.delete(key);
    const { reply, note, content, files } = draft;
    if (reply.trim() || note.trim() || content || files.length > 0) this.#drafts.set(key, draft);
    const [oldest = ''] = this.#drafts.keys();
    if (this.#drafts.size > MOST_DRAFTS) this.#drafts.delete(oldest);
  }
}

export const replyDrafts = new ReplyDraftStore();

export function draftKey(organizationId: string, userId: string, conversationId: string): string {
  return `${organizationId}:${userId}:${conversationId}`;
}

/** What was typed while the message was under way stays. */
export function afterSending(draft: ReplyDraft, mode: ComposerMode, sent: string): ReplyDraft {
  const typed = draft[mode].trimStart();
  return {
    ...draft,
    [mode]: typed.startsWith(sent) ? typed.slice(sent.length).trimStart() : typed,
    content: mode === 'reply' ? null : draft.content,
  };
}

export function withInsertion(text: string, insertion: string, mode: ComposerMode): string {
  return text.trim() ? text.trimEnd() + (mode === 'reply' ? '\n' : ' ') + insertion : insertion;
}

export function mentionsIn(
  text: string,
  picked: readonly { userId: string; name: string }[],
): string[] {
  return [...new Set(mentionedIn(text, picked).map(({ userId }) => userId))];
}
