/*
 * Uploads chosen files one by one and holds the finished ones until a message takes them. Uploads
 * in progress live in memory, finished files on a shelf in the tab's storage, and preview URLs in
 * a separate map. After a change to uploads or files, `show` copies the open conversation's share
 * into the session state, so that state is a view and not the source.
 */
import type { ChatUpload, VoiceDetails } from '#communications/chat/chat-engine.ts';
import { attachmentKindOf, type ChatAttachment } from '#contracts/communications/chat.ts';
import { demandReadable } from '#core/browser/file-bytes.ts';
import { tabStorage } from '#core/browser/web-storage.ts';
import type { ChatSession } from './chat-session.ts';
import { Shelf } from './unsent-store.ts';

/** Files on their way into the next message. Each waits in the conversation it was chosen for. */
export class PendingFiles {
  readonly #session: ChatSession;
  /** By conversation, and for this tab only: a file can be sent once. */
  readonly #uploaded: Shelf<ChatAttachment[]>;
  /** By file id. */
  readonly #previews = new Map<string, string>();
  /**
   * Of all conversations together; `show` picks out those of the open one.
   */
  #uploads: readonly ChatUpload[] = [];
  #lastUpload: Promise<unknown> = Promise.resolve();

  constructor(session: ChatSession) {
    this.#session = session;
    this.#uploaded = new Shelf(tabStorage, 'files', session);
  }

  /** Files go one after the other. One that fails stays among the uploads, to be tried again. */
  async attach(file: Blob, name: string, voice?: VoiceDetails): Promise<ChatAttachment | null> {
    // Fixed at the moment of choosing, so switching conversations during the upload does not move
    // the file.
    const conversationId = this.#session.state.selectedId;
    if (!conversationId) return null;
    const upload = { id: crypto.randomUUID(), conversationId, file, name, voice, failed: false };
    this.#setUploads([...this.#uploads, upload]);
    const send = () => this.#upload(upload);
    // Passed for both outcomes: a failed upload would otherwise reject all that queue behind it.
    const sent = this.#lastUpload.then(send, send);
    this.#lastUpload = sent;
    try {
      const attachment = await sent;
      this.dropUpload(upload.id);
      return attachment;
    } catch (failure) {
      // The failed entry is replaced by a copy, as a changed object in the same place would not
      // show as a new value.
      this.#setUploads(
        this.#uploads.map((one) => (one === upload ? { ...one, failed: true } : one)),
      );
      throw failure;
    }
  }

  dropUpload(id: string): void {
    this.#setUploads(this.#uploads.filter((upload) => upload.id !== id));
  }

  remove(fileId: string): void {
    const id = this.#session.state.selectedId ?? '';
    this.#release(fileId);
    this.#keep(
      id,
      this.#filesOf(id).filter((file) => file.fileId !== fileId),
    );
  }

  /** Those of the open conversation that the member sees. The taker releases their previews. */
  take(): ChatAttachment[] {
    const { selectedId, pendingFiles } = this.#session.state;
    const id = selectedId ?? '';
    // A stored file that is not on display is not sent unseen; it stays on the shelf.
    const isShown = (file: ChatAttachment) => pendingFiles.some((shown) => shown.id === file.id);
    const files = this.#filesOf(id);
    const taken = files.filter(isShown).map((file) => this.#withPreview(file));
    // Forgotten without being revoked, because the URLs now belong to the message, and the outbox
    // revokes them when it lets go of it. This has to follow `#withPreview`, which reads the map.
    for (const { fileId } of taken) this.#previews.delete(fileId);
    this.#keep(
      id,
      files.filter((file) => !isShown(file)),
    );
    return taken;
  }

  /** Those of the conversation that is open now. */
  show(): void {
    const id = this.#session.state.selectedId ?? '';
    this.#session.set({
      pendingFiles: this.#filesOf(id).map((file) => this.#withPreview(file)),
      uploads: this.#uploads.filter(({ conversationId }) => conversationId === id),
    });
  }

  releaseAll(): void {
    // Each step deletes the key it stands on, which a Map's iterator allows.
    for (const fileId of this.#previews.keys()) this.#release(fileId);
  }

  async #upload({ conversationId, file, name, voice }: ChatUpload): Promise<ChatAttachment> {
    const session = this.#session;
    session.demandAlive();
    await demandReadable(file);
    const { id: fileId, ...uploaded } = await session.api.upload(conversationId, file, name);
    const attachment: ChatAttachment = {
      ...uploaded,
      id: `pending:${fileId}`,
      fileId,
      kind: attachmentKindOf(uploaded.mimeType),
      ...(voice && { voice: true, durationMs: voice.durationMs, waveform: voice.waveform }),
    };
    // `releaseAll` has run by the time the session has ended, so a URL made after that would never
    // be revoked.
    if (!session.hasEnded) this.#previews.set(fileId, URL.createObjectURL(file));
    // The list is read after the upload, not before, so that a file removed or taken meanwhile
    // does not come back.
    this.#keep(conversationId, [...this.#filesOf(conversationId), attachment]);
    return this.#withPreview(attachment);
  }

  #filesOf(conversationId: string): ChatAttachment[] {
    return this.#uploaded.all()[conversationId] ?? [];
  }

  #keep(conversationId: string, files: ChatAttachment[]): void {
    // An emptied conversation loses its entry instead of keeping an empty list.
    if (files.length > 0) this.#uploaded.put(conversationId, files);
    else this.#uploaded.remove(conversationId);
    this.show();
  }

  #setUploads(uploads: readonly ChatUpload[]): void {
    this.#uploads = uploads;
    this.show();
  }

  #withPreview(file: ChatAttachment): ChatAttachment {
    // The shelf holds no previews. After a reload the map is empty, so a stored file comes back
    // with `previewUrl` undefined.
    return { ...file, previewUrl: this.#previews.get(file.fileId) };
  }

  #release(fileId: string): void {
    const preview = this.#previews.get(fileId);
    if (preview) URL.revokeObjectURL(preview);
    this.#previews.delete(fileId);
  }
}
