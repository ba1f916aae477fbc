/*
 * Runs the XR panel in which a person writes or speaks to the assistant. Opening it loads the
 * assistant's status, which decides in draw between a notice and the conversation. A written
 * question goes through ask, whose streamed events fill the panel's fields until the run ends;
 * draw passes those fields on to drawConversation. Spoken words live in voiceSessionStore instead,
 * which tick watches. Whatever changes the picture sets dirty, and each run is known by its own
 * AbortController, so a replaced run cannot touch the state of a newer one.
 */
import { endVoiceSession } from '#assistant/voice-session.ts';
import { resetVoiceSession, voiceSessionStore } from '#assistant/voice-store.ts';
import type { AskEvent, AssistantStatus } from '#contracts/assistant/assistant.ts';
import { isRefusal } from '#core/service/api-error.ts';
import { areaBelow } from '#xr/apps/parts/rows.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { AsyncSlot, errorText } from '#xr/panels/slot/async-slot.ts';
import { drawSlotState } from '#xr/panels/slot/draw-slot-state.ts';
import { type XrQuestion, xrData } from '#xr/xr-data.ts';
import { drawConversation } from './conversation.ts';
import { drawVoice } from './voice-controls.ts';

/**
 * With these codes the assistant cannot be used at all, so draw shows the unavailable notice in
 * place of the general error state.
 */
const UNAVAILABLE_CODES = ['MODULE_UNAVAILABLE', 'FORBIDDEN', 'AI_DISABLED_BY_COMPANY'];

/** Talks with Ailune or another AI person, aloud or in writing. */
export class XrAilunePanel extends XrPanel {
  readonly id = 'ailune';
  override height = 820;
  readonly status = new AsyncSlot<AssistantStatus>(() => this.#repaint());
  question = '';
  answer = '';
  /** The running question. */
  asking: AbortController | null = null;
  /**
   * Set by the "thread" event and sent with the next question, so that the conversation goes on.
   */
  threadId: string | null = null;
  /** Null for Ailune. */
  agentId: string | null = null;
  error: string | null = null;
  /** Its answer may only have been lost: sent again as it was, it is answered once. */
  #inDoubt: XrQuestion | null = null;
  /**
   * The store's state as last seen, compared by identity; it starts undefined, so the first tick
   * repaints.
   */
  #shownCall: unknown;

  override onOpen({ org }: PanelContext, options?: unknown): void {
    // Object() turns missing options into an empty object, which keeps the destructuring from
    // throwing.
    const { agentId } = Object(options) as { agentId?: unknown };
    if (typeof agentId === 'string') this.#talkTo(agentId);
    this.#load(org, true);
  }

  override onClose(): void {
    this.asking?.abort();
    // Only a call under way is ended; in "idle" and "ended" there is nothing left to stop.
    if (!['idle', 'ended'].includes(voiceSessionStore.getState().phase)) endVoiceSession('user');
  }

  override tick(): void {
    const call = voiceSessionStore.getState();
    if (call !== this.#shownCall) this.#repaint();
    this.#shownCall = call;
  }

  /**
   * Starts a new run and cancels the one before it. Blank text or a missing org does nothing and
   * leaves a running question alone.
   */
  async ask({ org }: PanelContext, text: string): Promise<void> {
    const question = text.trim();
    if (!org || !question) return;
    this.asking?.abort();
    // What was said in the last call would stand in the answer's place.
    resetVoiceSession();
    const run = new AbortController();
    const { threadId, agentId } = this;
    // Only the same trimmed text counts as a repeat. It reuses the whole earlier request,
    // requestId included; any other text gets a new id, and the doubt is forgotten.
    const inDoubt = this.#inDoubt?.text === question ? this.#inDoubt : null;
    const request = inDoubt ?? {
      text: question,
      requestId: crypto.randomUUID(),
      ...(threadId && { threadId }),
      ...(agentId && { agentId }),
    };
    this.#inDoubt = null;
    Object.assign(this, { asking: run, question, answer: '', error: null });
    this.#repaint();
    const take = (event: AskEvent) => {
      if (!run.signal.aborted) this.#take(event);
    };
    try {
      await xrData.askAilune(org, request, take, run.signal);
    } catch (failure) {
      if (!run.signal.aborted) this.error = errorText(failure);
      // A refusal of a first attempt is a definite answer, so the next try gets a new id. A
      // refused repeat stays in doubt, because the refusal says nothing about whether the first
      // attempt got through.
      if (!run.signal.aborted && (inDoubt || !isRefusal(failure))) this.#inDoubt = request;
    }
    // A newer question may be running by now.
    if (this.asking === run) this.asking = null;
    this.#repaint();
  }

  draw(painter: PanelPainter, ctx: PanelContext): void {
    const { t, org, actions } = ctx;
    painter.background();
    const top = painter.header(t('ailune'), { onClose: () => actions.closePanel(this.id) });
    const area = areaBelow(painter, top);
    const { state, error, code, data } = this.status;
    // Comes before drawSlotState, which would otherwise treat these codes like any other failed
    // load.
    if (state === 'error' && code && UNAVAILABLE_CODES.includes(code)) {
      drawUnavailable(painter, ctx, area, error ?? undefined);
      return;
    }
    const retry = () => this.#load(org, true);
    if (!drawSlotState(painter, ctx, area, this.status, () => false, '', retry)) return;
    if (!data?.available || !data.enabled) {
      drawUnavailable(painter, ctx, area);
      return;
    }
    // drawVoice returns the height it took, and the conversation gets the rest: with 120 used of
    // 700, it starts 120 lower and is 580 high.
    const used = drawVoice(painter, ctx, area, data, this.agentId);
    drawConversation(
      painter,
      ctx,
      { ...area, y: area.y + used, h: area.h - used },
      {
        question: this.question,
        answer: this.answer,
        error: this.error,
        isAsking: this.asking !== null,
        ask: (text) => void this.ask(ctx, text),
      },
    );
  }

  #load(org: string | null, quiet: boolean): void {
    if (org) void this.status.load(() => xrData.ailuneStatus(org), quiet);
  }

  /** A thread belongs to the one it was begun with. */
  #talkTo(agentId: string): void {
    if (agentId === this.agentId) return;
    this.asking?.abort();
    // The held request names the former partner, so repeating the same text would send it to the
    // wrong one.
    this.#inDoubt = null;
    Object.assign(this, { agentId, threadId: null, question: '', answer: '', error: null });
  }

  /**
   * Deltas are appended as they come. The final message replaces them, unless its body is empty,
   * in which case the gathered text stays.
   */
  #take(event: AskEvent): void {
    if (event.type === 'thread') this.threadId = event.threadId;
    else if (event.type === 'delta') this.answer += event.text;
    else if (event.type === 'done') this.answer = event.message.body || this.answer;
    else if (event.type === 'error') this.error = event.message;
    this.#repaint();
  }

  #repaint(): void {
    this.dirty = true;
  }
}

function drawUnavailable(painter: PanelPainter, { t }: PanelContext, area: Rect, detail?: string) {
  painter.state(area, t('ailuneUnavailable'), detail, undefined, 'ailune');
}
