import { createStore, type StoreApi } from 'zustand';
import {
  type DraftKind,
  type OutboundMessage,
  TERMINAL_OUTBOUND_STATES,
} from '#contracts/mailbox/mail.ts';
import { ApiError, hasCode, isRefusal } from '#core/service/api-error.ts';
import { isOffline, isSessionEnd, tellFrame } from '#core/session/interruption.ts';
import type { MailboxApi } from '#mailbox/mailbox-api.ts';
import {
  addTyped,
  attachmentProblems,
  type ComposeAttachment,
  type ComposeFields,
  type ComposeProblem,
  type PendingTexts,
  RECIPIENT_FIELDS,
  type RecipientFieldName,
  validateCompose,
} from './compose-fields.ts';
import { type SavedDraft, ServerDraft } from './server-draft.ts';

const AUTOSAVE_MS = 3000;
export const OUTBOUND_POLL_MS = 2000;
const POLLS_AFTER_CLOSING = 30;
const NOTHING_PENDING: PendingTexts = { to: '', cc: '', bcc: '' };

export interface ComposeState {
  fields: ComposeFields;
  pending: PendingTexts;
  problems: ComposeProblem[];
  saveStatus: 'idle' | 'saving' | 'saved' | 'failed';
  /** How often the fields were replaced from outside the editor. */
  reloads: number;
  /** What was written here when the draft turned out to be changed elsewhere. */
  replaced: Partial<ComposeFields> | null;
  failure: unknown;
  isSending: boolean;
  isDiscarding: boolean;
  /** It may have left. Nothing but an answer that tells ends the doubt. */
  isSendUnknown: boolean;
  outbound: OutboundMessage | null;
}

export function isUnderWay(outbound: OutboundMessage | null): boolean {
  return !!outbound && !TERMINAL_OUTBOUND_STATES.some((state) => state === outbound.state);
}

export function isLocked({ isSending, isDiscarding, outbound }: ComposeState): boolean {
  return isSending || isDiscarding || isUnderWay(outbound) || outbound?.state === 'sent';
}

export function isUploading({ fields }: ComposeState): boolean {
  return fields.attachments.some(({ status }) => status === 'uploading');
}

/** The frame looks for the network until it is back, and then every draft goes on. */
function watchForReturn(failure: unknown): void {
  if (isOffline(failure)) tellFrame(failure);
}

/** Whether a draft was saved after all, nobody has to look: it is saved again. */
function withoutDoubt(failure: unknown): unknown {
  return isOffline(failure) ? new Error('No answer', { cause: failure }) : failure;
}

function writtenIn({ to, cc, bcc, subject, bodyHtml }: Omit<ComposeFields, 'fromId'>) {
  return { to, cc, bcc, subject, bodyHtml };
}

function fileIdOf({ ref }: ComposeAttachment): string | undefined {
  return ref && ('uploadId' in ref ? ref.uploadId : ref.attachmentId);
}

/** One mail being written. It holds every word itself, so it can outlast its window. */
export class DraftSession {
  readonly id = crypto.randomUUID();
  readonly store: StoreApi<ComposeState>;
  readonly #api: MailboxApi;
  readonly #server: ServerDraft;
  /** The end of the one line in which all writes wait. It never rejects. */
  #lastWrite: Promise<unknown> = Promise.resolve();
  #autosave: ReturnType<typeof setTimeout> | undefined;
  #isTouched = false;
  #failureOfFile: unknown;

  /** Goes on with an `earlier` draft, or begins one with the first change. */
  constructor(api: MailboxApi, fields: ComposeFields, earlier?: SavedDraft) {
    this.#api = api;
    this.store = createStore<ComposeState>(() => ({
      fields,
      pending: NOTHING_PENDING,
      problems: [],
      saveStatus: 'idle',
      reloads: 0,
      replaced: null,
      failure: null,
      isSending: false,
      isDiscarding: false,
      isSendUnknown: false,
      outbound: null,
    }));
    const owner = {
      fields: () => this.#state.fields,
      isSendUnknown: () => this.#state.isSendUnknown,
      onSendUnknown: (isSendUnknown: boolean) => this.store.setState({ isSendUnknown }),
      onUploaded: (key: string, changes: Partial<ComposeAttachment>) =>
        this.#changeAttachment(key, changes),
      onConflict: (theirs: Omit<ComposeFields, 'fromId'>) => this.#takeOver(theirs),
    };
    this.#server = new ServerDraft(api, owner, earlier);
  }

  get #state(): ComposeState {
    return this.store.getState();
  }

  change(changes: Partial<ComposeFields>): void {
    this.store.setState({ fields: { ...this.#state.fields, ...changes } });
    this.#isTouched = true;
    clearTimeout(this.#autosave);
    this.#autosave = setTimeout(() => {
      if (!isLocked(this.#state) && !this.#state.outbound) void this.syncDraft();
    }, AUTOSAVE_MS);
  }

  type(field: RecipientFieldName, text: string): void {
    this.store.setState({ pending: { ...this.#state.pending, [field]: text } });
  }

  /** Half an address, which no draft can hold. */
  holdsHalfAddress(): boolean {
    return Object.values(this.#state.pending).some((text) => text.trim());
  }

  /** Something was written, now or in an earlier sitting. */
  holdsWork(): boolean {
    return this.#isTouched || this.#server.hasDraft();
  }

  /** What became of it, for whoever has closed its window. */
  ending(): 'sentNotice' | 'closedInDoubt' | 'keptInDrafts' | null {
    if (this.#state.outbound?.state === 'sent') return 'sentNotice';
    if (isLocked(this.#state) || !this.#server.hasDraft()) return null;
    return this.#state.isSendUnknown ? 'closedInDoubt' : 'keptInDrafts';
  }

  /** Whether this is the service's draft with that id. */
  writes(draftId: string): boolean {
    return this.#server.holds(draftId);
  }

  /** Whether it is an answer of that kind to that mail, and still being written. */
  answers(kind: DraftKind, sourceId: string): boolean {
    const { fields } = this.#state;
    return !isLocked(this.#state) && fields.kind === kind && fields.sourceMessageId === sourceId;
  }

  /** False when the writer would not find what was written. */
  async syncDraft(occasion: 'typing' | 'closing' = 'typing'): Promise<boolean> {
    const { fromId } = this.#state.fields;
    if (!fromId) return true;
    try {
      await this.#inTurn(() => {
        this.store.setState({ saveStatus: 'saving' });
        return this.#server.write(fromId, occasion);
      });
      this.store.setState({ saveStatus: 'saved' });
      if (hasCode(this.#state.failure, 'MAILBOX_TAKEN')) this.store.setState({ failure: null });
      return true;
    } catch (thrown) {
      const failure = await this.#explain(thrown);
      watchForReturn(failure);
      const hasLeft = hasCode(failure, 'DRAFT_ALREADY_SENT');
      if (hasLeft && occasion === 'closing' && this.#server.isUpToDate()) {
        this.#follow({ id: '', state: 'sent', lastErrorCode: null });
        return true;
      }
      // After a conflict the window shows the service's own version.
      const isTheirs = hasCode(failure, 'VERSION_CONFLICT');
      this.store.setState({ saveStatus: isTheirs ? 'saved' : 'failed' });
      if (hasLeft || hasCode(failure, 'MAILBOX_TAKEN')) this.store.setState({ failure });
      return false;
    }
  }

  /** The network or the session is back. */
  goOn(): void {
    const { failure, isSendUnknown } = this.#state;
    if (isSessionEnd(failure)) this.store.setState({ failure: null });
    else if (failure && isOffline(failure)) {
      // A file that did not arrive says so itself, as does a mail in doubt. Of others, nothing would.
      const isSaid = isSendUnknown || failure === this.#failureOfFile;
      this.store.setState({ failure: isSaid ? null : new ApiError('SEND_FAILED', '', 503) });
    }
    if (this.#state.saveStatus === 'failed' && !this.#state.outbound) void this.syncDraft();
  }

  /** After a conflict: what was written here stands again, and replaces the other version. */
  takeBack(): void {
    this.#replace(this.#state.replaced ?? {}, null);
  }

  async addAttachments(files: readonly File[]): Promise<void> {
    const { fromId, attachments } = this.#state.fields;
    if (!fromId || files.length === 0) return;
    const problems = attachmentProblems(attachments, files);
    this.store.setState({ problems });
    if (problems.length > 0) return;
    // All are listed at once, so that Send waits for the last of them.
    const entries = files.map((file) => ({
      key: `u${crypto.randomUUID()}`,
      filename: file.name,
      sizeBytes: file.size,
      file,
      status: 'uploading' as const,
    }));
    this.change({ attachments: [...attachments, ...entries] });
    await Promise.all(
      entries.map(({ key, file }) => this.#inTurn(() => this.#upload(fromId, key, file))),
    );
  }

  removeAttachment(key: string): void {
    this.change({ attachments: this.#state.fields.attachments.filter((one) => one.key !== key) });
  }

  async sendMessage(): Promise<void> {
    const { fields, pending } = this.#state;
    const { fromId } = fields;
    if (!fromId || isLocked(this.#state)) return;
    const { problems, lists } = validateCompose(fields, pending);
    this.store.setState({ failure: null, problems });
    if (problems.length > 0 || isUploading(this.#state)) return;
    this.change(lists);
    this.store.setState({ pending: NOTHING_PENDING, isSending: true, outbound: null });
    const { reloads } = this.#state;
    await this.#inTurn(async () => {
      try {
        // A save that was under way has brought another device's words, which nobody has read yet.
        if (this.#state.reloads !== reloads) return;
        this.#follow(await this.#server.send(fromId));
      } catch (thrown) {
        const failure = await this.#explain(thrown);
        watchForReturn(failure);
        // The window says both itself, and shows the newer words.
        if (!hasCode(failure, 'SEND_UNKNOWN', 'VERSION_CONFLICT'))
          this.store.setState({ failure: withoutDoubt(failure) });
      } finally {
        this.store.setState({ isSending: false });
      }
    });
  }

  async pollOutbound(): Promise<void> {
    const { fields, outbound } = this.#state;
    if (!fields.fromId || !outbound) return;
    // The next poll makes up for one that fails.
    const answer = await this.#api.outbound(fields.fromId, outbound.id).catch(() => null);
    if (answer && this.#state.outbound === outbound) this.#follow(answer);
  }

  /** False when it was written on elsewhere: what is shown now, nobody has given up yet. */
  async discard(): Promise<boolean> {
    clearTimeout(this.#autosave);
    this.store.setState({ isDiscarding: true });
    const isDiscarded = await this.#inTurn(() => this.#server.discard());
    this.store.setState({ isDiscarding: isDiscarded });
    return isDiscarded;
  }

  /** Writes what is left to write. False when the window must come back, or something is lost. */
  async close(): Promise<boolean> {
    const wasWaiting = this.#state.isSending || isUploading(this.#state);
    const failureSeen = this.#state.failure;
    await this.#lastWrite;
    if (isUnderWay(this.#state.outbound)) return this.#seeOff();
    if (isLocked(this.#state)) return true;
    this.#takeTyped();
    clearTimeout(this.#autosave);
    if (!this.#isTouched) return true;
    const isAtHand = await this.syncDraft('closing');
    const hasUnseenFailure =
      wasWaiting && (this.#state.failure !== failureSeen || this.#state.isSendUnknown);
    return isAtHand && !hasUnseenFailure;
  }

  /** For `beforeunload`: what the service does not have would go with the page. */
  readonly askBeforeLeaving = (leaving: Event): void => {
    const isBehind = isUploading(this.#state) || !this.#server.isUpToDate();
    if (this.#state.isSending || (this.#isTouched && isBehind && !isLocked(this.#state)))
      leaving.preventDefault();
  };

  /** The window went away before the field it was typed into could turn it into recipients. */
  #takeTyped(): void {
    for (const name of RECIPIENT_FIELDS) {
      const { list, left } = addTyped(this.#state.fields[name], this.#state.pending[name]);
      if (list !== this.#state.fields[name]) this.change({ [name]: list });
      this.type(name, left);
    }
  }

  /** Follows a mail whose window is gone. False when it turns out not to have left. */
  async #seeOff(): Promise<boolean> {
    for (let n = 0; n < POLLS_AFTER_CLOSING && isUnderWay(this.#state.outbound); n += 1) {
      await new Promise((resolve) => setTimeout(resolve, OUTBOUND_POLL_MS));
      await this.pollOutbound();
    }
    return isLocked(this.#state);
  }

  #inTurn<Result>(write: () => Promise<Result>): Promise<Result> {
    const result = this.#lastWrite.then(write);
    this.#lastWrite = Promise.allSettled([result]);
    return result;
  }

  async #upload(fromId: string, key: string, file: File): Promise<void> {
    const isWanted = this.#state.fields.attachments.some((one) => one.key === key);
    if (!isWanted || this.#state.isDiscarding) return;
    try {
      await this.#server.upload(fromId, key, file);
    } catch (failure) {
      this.#changeAttachment(key, { status: 'error' });
      this.#failureOfFile = withoutDoubt(failure);
      this.store.setState({ failure: this.#failureOfFile });
    }
  }

  /** A refusal does not say whether it is meant for this mail, or for whoever writes from there. */
  async #explain(failure: unknown): Promise<unknown> {
    const { fromId } = this.#state.fields;
    if (!fromId || !isRefusal(failure) || ![403, 404].includes(failure.status)) return failure;
    const maySend = await this.#api.get(fromId).then(
      ({ access }) => access.send,
      (other) => !isRefusal(other),
    );
    return maySend ? failure : new ApiError('MAILBOX_TAKEN', failure.message, failure.status);
  }

  #changeAttachment(key: string, changes: Partial<ComposeAttachment>): void {
    const { attachments } = this.#state.fields;
    this.change({
      attachments: attachments.map((one) => (one.key === key ? { ...one, ...changes } : one)),
    });
  }

  /** Files of both sides stay: the next save would drop what is not in the list. */
  #takeOver(theirs: Omit<ComposeFields, 'fromId'>): void {
    const { fields } = this.#state;
    const known = new Set(fields.attachments.map(fileIdOf));
    const added = theirs.attachments.filter((one) => !known.has(fileIdOf(one)));
    const attachments = [...fields.attachments, ...added];
    this.#replace({ ...writtenIn(theirs), attachments }, writtenIn(fields));
  }

  #replace(changes: Partial<ComposeFields>, replaced: ComposeState['replaced']): void {
    this.change(changes);
    this.store.setState({ reloads: this.#state.reloads + 1, replaced });
  }

  #follow(outbound: OutboundMessage): void {
    this.store.setState({ outbound, isSendUnknown: outbound.state === 'unknown' });
  }
}
