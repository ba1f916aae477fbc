/*
 * Runs the messenger panel, which shows the list of conversations while `open` is null and
 * otherwise one thread with its replies. A refresh loads the list, then marks the open
 * conversation as read, and loads its thread again; it runs on opening, on a window event, after a
 * send and when 20 seconds have passed since the last one. Selecting and sending change `open`,
 * `status`, `sending` and `unsent`, which the next drawing reads. Results that arrive later mark
 * the panel dirty instead of drawing.
 */
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { joinParts } from '#world/page/labels.ts';
import { xrStore } from '#world/state/xr-store.ts';
import type { Outcome } from '#xr/apps/parts/outcome.ts';
import { areaBelow } from '#xr/apps/parts/rows.ts';
import { formatNumber } from '#xr/panels/formats.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { AsyncSlot, errorText } from '#xr/panels/slot/async-slot.ts';
import { drawSlotState } from '#xr/panels/slot/draw-slot-state.ts';
import { xrData } from '#xr/xr-data.ts';
import { drawConversations } from './conversation-list.ts';
import { type MarkedConversation, markPartners } from './partner-marks.ts';
import { drawReplies, REPLIES_HEIGHT } from './replies.ts';
import { drawThread } from './thread.ts';
import { countUnread } from './unread-count.ts';

const REFRESH_EVERY_S = 20;

/** The wearer's conversations, and one of them open. */
export class XrMessagesPanel extends XrPanel {
  readonly id = 'messages';
  override height = 820;
  readonly list = new AsyncSlot<MarkedConversation[]>(() => this.#repaint());
  readonly thread = new AsyncSlot<{ items: ChatMessage[] }>(() => this.#repaint());
  /** As it was listed when it was opened. */
  open: MarkedConversation | null = null;
  status: Outcome | null = null;
  sending = false;
  /** What was typed and could not be sent, by conversation: the keyboard opens with it again. */
  readonly unsent = new Map<string, string>();
  /** Seconds since the last refresh. */
  elapsed = 0;
  /**
   * Ends the window listener of the current opening.
   */
  #opening = new AbortController();

  override onOpen(ctx: PanelContext): void {
    this.refresh(ctx);
    // Opening twice without a close in between would otherwise leave two listeners, each
    // refreshing with its own context.
    this.#opening.abort();
    this.#opening = new AbortController();
    const { signal } = this.#opening;
    window.addEventListener('velkari:communications', () => this.refresh(ctx), { signal });
  }

  override onClose(): void {
    this.#opening.abort();
  }

  override tick(ctx: PanelContext, elapsedS: number): void {
    this.elapsed += elapsedS;
    if (this.elapsed > REFRESH_EVERY_S) this.refresh(ctx);
  }

  refresh(ctx: PanelContext): void {
    const { org } = ctx;
    // Set back before the check for an organisation, so that without one the next try comes after
    // another 20 seconds and not on every tick.
    this.elapsed = 0;
    if (!org) return;
    // Marking has to wait for the list, since it takes the unread count from there.
    void this.#refreshList(ctx, org).then(() => this.#markRead(ctx, org));
    const { open } = this;
    if (open) void this.thread.load(() => xrData.messages(org, open.id), true);
  }

  /**
   * Opens a conversation, or goes back to the list with null. It is also the retry of a failed
   * thread, so that starts at its end again, too.
   */
  select(ctx: PanelContext, conversation: MarkedConversation | null): void {
    const { org } = ctx;
    this.open = conversation;
    this.status = null;
    // A thread that has not been drawn yet begins at its end.
    this.scroll = 0;
    this.maxScroll = 0;
    this.#repaint();
    if (!conversation || !org) return;
    void this.thread.load(() => xrData.messages(org, conversation.id));
    // Works on the list as already loaded, without waiting for the thread.
    void this.#markRead(ctx, org);
  }

  /**
   * Names the conversation where another may have been opened while the text was typed. True once
   * it was sent.
   */
  async send(ctx: PanelContext, text: string, to = this.open): Promise<boolean> {
    const { org, t, actions } = ctx;
    const body = text.trim();
    // Text of nothing but spaces counts as empty and is refused before `status` or `sending`
    // change.
    if (!org || !to || !body) return false;
    let isSent = false;
    this.sending = true;
    this.#repaint();
    try {
      await xrData.send(org, to.id, body);
      isSent = true;
      this.status = { text: t('sent') };
      actions.haptic(0.4);
    } catch (failure) {
      this.status = { text: errorText(failure), isError: true };
    }
    this.sending = false;
    // Also after a failure: only the answer may be lost, and the thread shows it.
    this.refresh(ctx);
    this.#repaint();
    return isSent;
  }

  /** What fails is typed only once; a ready answer is a press away. */
  async #sendTyped(ctx: PanelContext, text: string, to: MarkedConversation): Promise<void> {
    // Taken out first, as the text is on its way now. It comes back only if sending fails, and
    // then does not replace a text that was stored for the same conversation in the meantime.
    this.unsent.delete(to.id);
    if (!(await this.send(ctx, text, to)) && !this.unsent.has(to.id)) this.unsent.set(to.id, text);
  }

  draw(painter: PanelPainter, ctx: PanelContext): void {
    painter.background();
    if (this.open) this.#drawThread(painter, ctx, this.open);
    else this.#drawList(painter, ctx);
  }

  #drawList(painter: PanelPainter, ctx: PanelContext): void {
    const { t, actions } = ctx;
    const top = painter.header(t('messages'), { onClose: () => actions.closePanel(this.id) });
    const area = areaBelow(painter, top);
    const isEmpty = (conversations: MarkedConversation[]) => conversations.length === 0;
    const retry = () => this.refresh(ctx);
    const none = t('noConversations');
    // The list's data is read only after this lets the drawing go on.
    if (!drawSlotState(painter, ctx, area, this.list, isEmpty, none, retry, 'chat')) return;
    const select = (conversation: MarkedConversation) => this.select(ctx, conversation);
    drawConversations(painter, ctx, this, area, this.list.data, select);
  }

  #drawThread(painter: PanelPainter, ctx: PanelContext, open: MarkedConversation): void {
    const { t, actions } = ctx;
    const { name, mark, unreadCount } = open;
    // The count is the one from when the conversation was opened, so it stays in the subtitle
    // after the messages have been marked as read.
    const unread = unreadCount > 0 && `${formatNumber(unreadCount)} ${t('unread')}`;
    const top = painter.header(name, {
      subtitle: joinParts(mark, unread),
      onBack: () => this.select(ctx, null),
      onClose: () => actions.closePanel(this.id),
    });
    const area = areaBelow(painter, top, REPLIES_HEIGHT);
    const isEmpty = ({ items }: { items: ChatMessage[] }) => items.length === 0;
    const retry = () => this.select(ctx, open);
    if (drawSlotState(painter, ctx, area, this.thread, isEmpty, t('empty'), retry, 'chat')) {
      drawThread(painter, ctx, this, area, this.thread.data.items);
    }
    // Drawn whatever state the thread is in, so an answer can be given while messages are loading
    // or have failed to load.
    drawReplies(painter, ctx, {
      conversation: open,
      status: this.status,
      disabled: this.sending,
      unsent: this.unsent.get(open.id) ?? '',
      // Passes the conversation that was drawn. The default of `send` would take whichever is open
      // when the keyboard closes.
      send: (text) => void this.send(ctx, text, open),
      sendTyped: (text) => void this.#sendTyped(ctx, text, open),
    });
  }

  async #refreshList({ me }: PanelContext, org: string): Promise<void> {
    // The marks are added inside the load, so the slot receives conversations that already have
    // them.
    const load = async () => markPartners(org, me?.userId ?? '', await xrData.conversations(org));
    await this.list.load(load, true);
    // After a failed load there may be no data, and the shared count then stays as it was.
    if (this.list.data) countUnread(this.list.data);
  }

  /** Also what arrives while the thread is open. Where that fails, the next refresh tries again. */
  async #markRead(ctx: PanelContext, org: string): Promise<void> {
    // Nobody reads it while the headset is off.
    if (xrStore.getState().phase === 'paused') return;
    // Looks in the fresh list, because `open` keeps its old count. With no conversation open the
    // id is undefined and nothing is found.
    const listed = this.list.data?.find(({ id }) => id === this.open?.id);
    if (!listed || listed.unreadCount === 0) return;
    const answer = await xrData.markRead(org, listed.id).catch(() => null);
    // Brings the list up to date with what was just read. It calls only the list's refresh, which
    // does not mark anything, so the two cannot go round in circles.
    if (answer) await this.#refreshList(ctx, org);
  }

  #repaint(): void {
    this.dirty = true;
  }
}
