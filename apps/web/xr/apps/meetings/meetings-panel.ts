/*
 * Runs one panel with three faces: the list of meetings, the waiting room and the call. The
 * communications store decides whether there is a call; the panel itself remembers only the
 * waiting room, a running join and the last error. tick is the clock: it notices changes in the
 * store, asks for admission while waiting and otherwise refreshes the list when idle. A join can
 * start from a row, from the options on opening or from an admission, and all three go through the
 * same method.
 */
import { tolerate } from '#communications/media/tolerate.ts';
import type { Meeting } from '#contracts/communications/meetings.ts';
import { isOver } from '#contracts/communications/meetings.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { areaBelow } from '#xr/apps/parts/rows.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { AsyncSlot, errorText } from '#xr/panels/slot/async-slot.ts';
import { drawSlotState } from '#xr/panels/slot/draw-slot-state.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { xrData } from '#xr/xr-data.ts';
import { drawCall } from './call-view.ts';
import { drawMeetings, joinableMeetings } from './meeting-rows.ts';

const ADMISSION_EVERY_S = 3.5;
const LIST_EVERY_S = 15;
const ERROR_ROOM = 40;

/** The company's meetings, the waiting room of one, and the call itself. */
export class XrMeetingsPanel extends XrPanel {
  readonly id = 'meetings';
  override height = 820;
  readonly list = new AsyncSlot<Meeting[]>(() => {
    this.dirty = true;
  });
  /** The meeting in whose waiting room the wearer is. */
  waiting: string | null = null;
  /** While a join runs. */
  busy = false;
  error: string | null = null;
  /** Seconds since the service was last asked. */
  elapsed = 0;
  /**
   * The store state seen by the last tick, compared by identity. It starts undefined, so the first
   * tick causes a drawing.
   */
  #shownCall: unknown;

  override onOpen(ctx: PanelContext, options?: unknown): void {
    this.#reload(ctx.org);
    // Object() turns undefined or null into an empty object, so opening without options does not
    // throw here.
    const { join } = Object(options) as { join?: unknown };
    const { connection } = communicationsPanelStore.getState();
    // With a connection under way the request is dropped, since a second join would disturb the
    // call.
    if (typeof join === 'string' && connection === 'idle') void this.join(ctx, join);
  }

  override tick(ctx: PanelContext, elapsedS: number): void {
    this.elapsed += elapsedS;
    const call = communicationsPanelStore.getState();
    if (call !== this.#shownCall) this.dirty = true;
    this.#shownCall = call;
    const isIdle = call.connection === 'idle';
    // The office's own page behind this one may have joined first, and twice would break the call.
    if (!isIdle) this.waiting = null;
    if (!ctx.org) return;
    if (this.waiting) {
      // Nothing is asked while a join runs, as its answer may change the waiting room anyway.
      if (this.elapsed > ADMISSION_EVERY_S && !this.busy) void this.#askForAdmission(ctx, ctx.org);
    } else if (isIdle && this.elapsed > LIST_EVERY_S) {
      this.#reload(ctx.org);
    }
  }

  async join({ org }: PanelContext, meetingId: string): Promise<void> {
    // One join at a time. The flag is set before the first await, so a second press in the
    // meantime returns here.
    if (!org || this.busy) return;
    this.busy = true;
    this.error = null;
    this.dirty = true;
    try {
      const answer = await xrData.joinMeeting(org, meetingId);
      // Any answer but "waiting" clears the waiting room. The call appears once the store's
      // connection is no longer idle, not through this line.
      this.waiting = answer === 'waiting' ? meetingId : null;
    } catch (failure) {
      this.error = errorText(failure);
    }
    // Reached after success and failure alike, because the catch does not throw again.
    this.busy = false;
    this.dirty = true;
  }

  draw(painter: PanelPainter, ctx: PanelContext): void {
    const { t, org, actions } = ctx;
    const { meeting, connection } = communicationsPanelStore.getState();
    // The store's meeting counts only while the connection is not idle.
    const call = connection === 'idle' ? null : meeting;
    painter.background();
    const onClose = () => actions.closePanel(this.id);
    const subtitle = call ? { subtitle: call.title } : {};
    const top = painter.header(t('meetings'), { ...subtitle, onClose });
    // An error takes 40 off the bottom, where its line is written, so it stays visible below each
    // of the three faces.
    const area = areaBelow(painter, top, this.error ? ERROR_ROOM : 0);
    if (this.error) this.#drawError(painter, this.error);

    // The order matters: a call hides the waiting room, and the waiting room hides the list.
    if (call) drawCall(painter, ctx, this, area, () => void this.#leave(org, call.id));
    else if (this.waiting) this.#drawWaiting(painter, ctx, area, this.waiting);
    else this.#drawList(painter, ctx, area);
  }

  #drawError(painter: PanelPainter, error: string): void {
    const { danger: color } = panelColours;
    const style = { size: TYPE_SCALE.caption, color, maxWidth: this.width - 80 };
    painter.text(error, 40, this.height - 36, style);
  }

  #drawWaiting(painter: PanelPainter, { t, org }: PanelContext, area: Rect, meetingId: string) {
    const cancel = () => {
      // Cleared before the service is told, so an admission that arrives late finds nobody waiting
      // and is ignored. The wearer gets back to the list without waiting for the request.
      this.waiting = null;
      if (org) void tolerate('Leaving the waiting room', xrData.leaveMeeting(org, meetingId));
      this.dirty = true;
    };
    painter.state(area, t('waitingRoom'), undefined, { label: t('cancel'), run: cancel }, 'people');
  }

  #drawList(painter: PanelPainter, ctx: PanelContext, area: Rect): void {
    const userId = ctx.me?.userId ?? '';
    // Judged after the filter: a company whose meetings are all over gets the empty message, not a
    // blank list.
    const isEmpty = (meetings: Meeting[]) => joinableMeetings(meetings, userId).length === 0;
    const retry = () => this.#reload(ctx.org, false);
    const none = ctx.t('noMeetings');
    if (!drawSlotState(painter, ctx, area, this.list, isEmpty, none, retry, 'meeting')) return;
    drawMeetings(painter, ctx, this, area, joinableMeetings(this.list.data, userId), {
      disabled: this.busy,
      join: (id) => void this.join(ctx, id),
    });
  }

  #reload(org: string | null, quiet = true): void {
    // Both timers use this one counter. Starting it at zero here puts the next timed reload a full
    // 15 seconds after this one, whatever caused it.
    this.elapsed = 0;
    if (org) void this.list.load(() => xrData.meetings(org), quiet);
  }

  async #askForAdmission(ctx: PanelContext, org: string): Promise<void> {
    // Remembers which meeting is asked about, to be compared once the answer is there.
    const { waiting } = this;
    if (!waiting) return;
    // Reset before the request and not after it, or each tick during a slow answer would send
    // another.
    this.elapsed = 0;
    // A failed request becomes null and leaves the waiting room as it is; the next interval tries
    // again.
    const meeting = await xrData.meeting(org, waiting).catch(() => null);
    // The wearer may have thought better of it meanwhile.
    if (!meeting || this.waiting !== waiting || this.busy) return;
    const { admission } = meeting.self ?? {};
    if (admission === 'admitted') {
      // Cleared first so that no tick asks again. If the service still answers "waiting", join
      // puts the meeting back.
      this.waiting = null;
      // Only now does the service give access to the call.
      await this.join(ctx, waiting);
    } else if (admission === 'denied' || isOver(meeting)) {
      this.waiting = null;
    }
    this.dirty = true;
  }

  async #leave(org: string | null, meetingId: string): Promise<void> {
    if (!org) return;
    await xrData.leaveMeeting(org, meetingId);
    // Runs after the service has taken the departure, so the list is read in its new state.
    this.#reload(org);
  }
}
