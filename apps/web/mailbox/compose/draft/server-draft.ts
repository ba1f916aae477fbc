import type { MailDraft } from '#contracts/mailbox/mail.ts';
import { mimeTypeOf } from '#contracts/uploads.ts';
import { readAsBase64 } from '#core/browser/files.ts';
import { ApiError, hasCode, isRefusal } from '#core/service/api-error.ts';
import { fetchDraft } from '#mailbox/compose/compose-seed.ts';
import { type MailboxApi, newSendKey } from '#mailbox/mailbox-api.ts';
import type { ComposeAttachment, ComposeFields } from './compose-fields.ts';
import { savedFields } from './seed-fields.ts';

type Payload = Omit<MailDraft, 'id' | 'version'>;

export interface SavedDraft {
  id: string;
  mailboxId: string;
  version: number;
}

interface DraftRef extends SavedDraft {
  /** The fingerprint of what it is known to hold. */
  saved: string | null;
}

interface DraftOwner {
  fields(): ComposeFields;
  /** Whether the mail may have left without an answer that says so. */
  isSendUnknown(): boolean;
  onSendUnknown(isUnknown: boolean): void;
  onUploaded(key: string, changes: Partial<ComposeAttachment>): void;
  /** The draft was changed elsewhere. */
  onConflict(theirs: Omit<ComposeFields, 'fromId'>): void;
}

type Occasion = 'typing' | 'sending' | 'closing';

/** The service may have done what was asked. */
function isUnanswered(failure: unknown): boolean {
  return (
    !(failure instanceof ApiError) ||
    failure.code === 'NETWORK_UNAVAILABLE' ||
    failure.status >= 500
  );
}

/** The service's copy of what is being written. Its operations must not overlap. */
export class ServerDraft {
  readonly #api: MailboxApi;
  readonly #owner: DraftOwner;
  #draft: DraftRef | null = null;
  /** In mailboxes that were From before; kept until the present draft holds everything. */
  #leftBehind: DraftRef[] = [];
  /** Repeated until it is answered, so that a lost answer makes no second draft. */
  #creation: { mailboxId: string; payload: Payload; key: string } | null = null;
  #isSaveInDoubt = false;
  #sendKey: { key: string; fingerprint: string } | null = null;

  constructor(api: MailboxApi, owner: DraftOwner, earlier?: SavedDraft) {
    this.#api = api;
    this.#owner = owner;
    if (earlier) this.#draft = { ...earlier, saved: null };
  }

  /** Makes the draft in this mailbox hold the fields, with their files. */
  write(mailboxId: string, occasion: Occasion): Promise<DraftRef> {
    return this.#withDraft(mailboxId, async (draft) => {
      for (const { key, file, status, draftId } of this.#owner.fields().attachments) {
        // What failed to arrive stands in the list too: the mail does not leave without it.
        const isMissing =
          status === 'ready' ? draftId !== draft.id : status === 'error' && occasion === 'sending';
        if (file && isMissing) await this.#uploadTo(draft, key, file);
      }
      await this.#save(draft, occasion);
      void this.#discardAll(this.#leftBehind.splice(0));
      return draft;
    });
  }

  upload(mailboxId: string, key: string, file: File): Promise<void> {
    return this.#withDraft(mailboxId, (draft) => this.#uploadTo(draft, key, file));
  }

  /** One that was discarded elsewhere is begun anew, with what is written here. */
  async #withDraft<Result>(
    mailboxId: string,
    act: (draft: DraftRef) => Promise<Result>,
  ): Promise<Result> {
    const draft = await this.#draftIn(mailboxId);
    try {
      return await act(draft);
    } catch (failure) {
      if (!hasCode(failure, 'NOT_FOUND') || this.#owner.isSendUnknown()) throw failure;
      this.#beginIn(mailboxId);
      const next = await this.#draftIn(mailboxId);
      // The service alone had these.
      const { attachments } = this.#owner.fields();
      const lost = attachments.filter((one) => one.draftId && !one.file && one.status === 'ready');
      for (const { key } of lost) this.#owner.onUploaded(key, { status: 'error' });
      if (lost.length > 0) throw failure;
      return act(next);
    }
  }

  async #draftIn(mailboxId: string): Promise<DraftRef> {
    await this.#finishCreation();
    if (this.#draft?.mailboxId === mailboxId) return this.#draft;
    // Refused if a send whose answer was lost has worked: the mail must not leave from here too.
    if (this.#draft && this.#owner.isSendUnknown())
      await this.#unlessSent(this.#api.draft(this.#draft.mailboxId, this.#draft.id));
    this.#owner.onSendUnknown(false);
    this.#beginIn(mailboxId);
    return this.#draftIn(mailboxId);
  }

  #beginIn(mailboxId: string): void {
    this.#creation = { mailboxId, payload: this.#payloadFor(undefined), key: crypto.randomUUID() };
  }

  async #uploadTo({ id, mailboxId }: DraftRef, key: string, file: File): Promise<void> {
    const { uploadId, sizeBytes } = await this.#api.uploadAttachment(mailboxId, id, {
      filename: file.name.slice(0, 255),
      contentType: mimeTypeOf(file.type),
      base64: await readAsBase64(file),
    });
    this.#owner.onUploaded(key, { status: 'ready', sizeBytes, ref: { uploadId }, draftId: id });
  }

  /** The same content leaves under the same key. */
  send(mailboxId: string) {
    return this.#withDraft(mailboxId, async () => {
      const { id, saved } = await this.write(mailboxId, 'sending');
      const fingerprint = `${id} ${saved}`;
      if (this.#sendKey?.fingerprint !== fingerprint)
        this.#sendKey = { key: newSendKey(), fingerprint };
      try {
        return await this.#api.sendDraft(mailboxId, id, this.#sendKey.key);
      } catch (failure) {
        if (isUnanswered(failure) || hasCode(failure, 'SEND_UNKNOWN'))
          this.#owner.onSendUnknown(true);
        throw failure;
      }
    });
  }

  hasDraft(): boolean {
    return this.#draft !== null;
  }

  holds(draftId: string): boolean {
    return [this.#draft, ...this.#leftBehind].some((draft) => draft?.id === draftId);
  }

  isUpToDate(): boolean {
    return this.#draft?.saved === JSON.stringify(this.#payloadFor(this.#draft?.id));
  }

  /**
   * False when the draft was written on elsewhere, which is shown now. Otherwise it never fails: at
   * worst a draft stays in the drafts folder.
   */
  async discard(): Promise<boolean> {
    await Promise.allSettled([this.#finishCreation()]);
    const draft = this.#draft;
    const [own] = await this.#discardAll([
      ...(draft ? [draft] : []),
      ...this.#leftBehind.splice(0),
    ]);
    const isNewer = own?.status === 'rejected' && hasCode(own.reason, 'VERSION_CONFLICT');
    const theirs = draft && isNewer && (await this.#newest(draft).catch(() => null));
    if (theirs) {
      this.#owner.onConflict(theirs);
      return false;
    }
    this.#draft = null;
    return true;
  }

  #discardAll(drafts: DraftRef[]) {
    return Promise.allSettled(
      drafts.map(({ mailboxId, id, version }) => {
        const seen = this.#isSaveInDoubt ? {} : { version };
        return this.#api.discardDraft(mailboxId, id, {}, { seen });
      }),
    );
  }

  async #newest(draft: DraftRef) {
    const newest = await fetchDraft(this.#api, draft.mailboxId, draft.id);
    draft.version = newest.draft.version;
    draft.saved = null;
    return savedFields(newest.draft, newest.attachments);
  }

  async #finishCreation(): Promise<void> {
    if (!this.#creation) return;
    const { mailboxId, payload, key } = this.#creation;
    try {
      const { id, version } = await this.#api.createDraft(mailboxId, payload, { key });
      if (this.#draft) this.#leftBehind.push(this.#draft);
      this.#draft = { id, version, mailboxId, saved: JSON.stringify(payload) };
      this.#creation = null;
    } catch (failure) {
      if (!isUnanswered(failure)) this.#creation = null;
      throw failure;
    }
  }

  async #save(draft: DraftRef, occasion: Occasion): Promise<void> {
    const { id, mailboxId, version } = draft;
    const payload = this.#payloadFor(id);
    const fingerprint = JSON.stringify(payload);
    // Another device may have written on. One that has left already takes no more.
    const mayDiffer = occasion === 'sending' && !this.#owner.isSendUnknown();
    if (fingerprint === draft.saved && !mayDiffer) {
      if (occasion === 'closing') await this.#demandAtHand(draft);
      return;
    }
    try {
      const saving = this.#api.saveDraft(mailboxId, id, { ...payload, version });
      draft.version = (await this.#unlessSent(saving)).version;
      draft.saved = fingerprint;
      this.#isSaveInDoubt = false;
    } catch (failure) {
      const isConflict = hasCode(failure, 'VERSION_CONFLICT');
      if (isUnanswered(failure)) this.#isSaveInDoubt = true;
      this.#distrust(draft, failure);
      if (!isConflict) throw failure;
      const theirs = await this.#newest(draft);
      if (!this.#isSaveInDoubt) {
        this.#owner.onConflict(theirs);
        throw failure;
      }
      // The newer version is our own earlier write, whose answer never came.
      this.#isSaveInDoubt = false;
      await this.#save(draft, occasion);
    }
  }

  /** What was saved long ago may have left since, or its mailbox been taken from the writer. */
  async #demandAtHand(draft: DraftRef): Promise<void> {
    try {
      await this.#unlessSent(this.#api.draft(draft.mailboxId, draft.id));
    } catch (failure) {
      if (!isRefusal(failure)) return;
      this.#distrust(draft, failure);
      throw failure;
    }
  }

  /** The next save asks again, even of the same words. What has left holds what it held. */
  #distrust(draft: DraftRef, failure: unknown): void {
    if (!hasCode(failure, 'DRAFT_ALREADY_SENT')) draft.saved = null;
  }

  /** However a service says that a draft is gone or closed: after a send in doubt, it has left. */
  async #unlessSent<Answer>(asking: Promise<Answer>): Promise<Answer> {
    try {
      return await asking;
    } catch (failure) {
      const isClosed =
        failure instanceof ApiError &&
        [404, 409, 410].includes(failure.status) &&
        failure.code !== 'VERSION_CONFLICT';
      if (!isClosed || !this.#owner.isSendUnknown()) throw failure;
      throw new ApiError('DRAFT_ALREADY_SENT', failure.message, failure.status);
    }
  }

  #payloadFor(draftId: string | undefined): Payload {
    const { kind, sourceMessageId, to, cc, bcc, subject, bodyHtml, ...others } =
      this.#owner.fields();
    const attachments = others.attachments.flatMap((one) =>
      one.ref && ('messageId' in one.ref || one.draftId === draftId) ? [one.ref] : [],
    );
    return { kind, sourceMessageId, to, cc, bcc, subject, bodyHtml, attachments };
  }
}
