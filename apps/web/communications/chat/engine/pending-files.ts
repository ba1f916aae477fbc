import type { VoiceDetails } from '#communications/chat/chat-engine.ts';
import { attachmentKindOf, type ChatAttachment } from '#contracts/chat.ts';
import type { ChatSession } from './chat-session.ts';

/** Uploads that wait for the next message of the open conversation, and of no other. */
export class PendingFiles {
  readonly #session: ChatSession;

  constructor(session: ChatSession) {
    this.#session = session;
  }

  async attach(file: Blob, name: string, voice?: VoiceDetails): Promise<ChatAttachment | null> {
    const session = this.#session;
    const conversationId = session.state.selectedId;
    if (!conversationId) return null;
    const { id: fileId, ...uploaded } = await session.api.upload(conversationId, file, name);
    if (!session.isOpen(conversationId)) return null;
    const attachment: ChatAttachment = {
      ...uploaded,
      id: `pending:${fileId}`,
      fileId,
      kind: attachmentKindOf(uploaded.mimeType),
      previewUrl: URL.createObjectURL(file),
      ...(voice && { voice: true, durationMs: voice.durationMs, waveform: voice.waveform }),
    };
    session.set({ pendingFiles: [...session.state.pendingFiles, attachment] });
    return attachment;
  }

  remove(fileId: string): void {
    const { pendingFiles } = this.#session.state;
    releasePreviews(pendingFiles.filter((file) => file.fileId === fileId));
    this.#session.set({ pendingFiles: pendingFiles.filter((file) => file.fileId !== fileId) });
  }

  /** The taker releases their previews. */
  take(): ChatAttachment[] {
    const { pendingFiles } = this.#session.state;
    if (pendingFiles.length > 0) this.#session.set({ pendingFiles: [] });
    return [...pendingFiles];
  }

  discard(): void {
    releasePreviews(this.take());
  }
}

export function releasePreviews(files: readonly ChatAttachment[]): void {
  for (const { previewUrl } of files) if (previewUrl) URL.revokeObjectURL(previewUrl);
}
