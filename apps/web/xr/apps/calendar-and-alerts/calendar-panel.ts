/*
 * Shows seven days of calendar events as a scrolling list with three kinds of rows. Opening the
 * panel starts a load into an AsyncSlot, whose callback marks the panel dirty so that it is drawn
 * again. draw leaves the slot's other states to drawSlotState and goes on to the rows only when
 * that lets it through. The events are turned into rows during the draw, since the day headings
 * need the context's time function.
 */
import type { CalendarEvents } from '#contracts/work/work.ts';
import { isJoinable, JOIN_BUTTON } from '#xr/apps/meetings/meeting-rows.ts';
import { areaBelow, drawRows, drawTwoLines } from '#xr/apps/parts/rows.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { AsyncSlot } from '#xr/panels/slot/async-slot.ts';
import { drawSlotState } from '#xr/panels/slot/draw-slot-state.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { xrData } from '#xr/xr-data.ts';
import { type CalendarItem, calendarItems } from './calendar-items.ts';

const DAYS = 7;
/**
 * Row heights by the kind of item; a new kind in CalendarItem needs an entry here, or heightOf no
 * longer compiles.
 */
const HEIGHTS = { day: 60, meeting: 92, leave: 96 };

/** The wearer's meetings of the next days, and who is away. */
export class XrCalendarPanel extends XrPanel {
  readonly id = 'calendar';
  readonly data = new AsyncSlot<CalendarEvents>(() => {
    this.dirty = true;
  });

  override onOpen({ org }: PanelContext): void {
    this.#load(org, true);
  }

  draw(painter: PanelPainter, ctx: PanelContext): void {
    const { t, time, actions } = ctx;
    painter.background();
    const onClose = () => actions.closePanel(this.id);
    const top = painter.header(t('calendar'), { subtitle: t('thisWeek'), onClose });
    const area = areaBelow(painter, top);
    const itemsOf = (events: CalendarEvents) =>
      calendarItems(events, (startsAt) => time(startsAt, 'day'));
    // Judged by the rows and not by the raw events: a week with nothing but cancelled meetings
    // also counts as empty.
    const isEmpty = (events: CalendarEvents) => itemsOf(events).length === 0;
    // Unlike the load on opening, a retry is not quiet.
    const retry = () => this.#load(ctx.org);
    const none = t('noEvents');
    // Must come before any use of the data below, which is there only once this returns true.
    if (!drawSlotState(painter, ctx, area, this.data, isEmpty, none, retry, 'calendar')) return;
    const items = itemsOf(this.data.data);
    const heightOf = ({ kind }: CalendarItem) => HEIGHTS[kind];
    drawRows(painter, this, area, items, heightOf, (item, row) =>
      drawItem(painter, ctx, item, row),
    );
  }

  #load(org: string | null, quiet = false): void {
    const today = new Date();
    // Starts at local midnight, so meetings from earlier today are still asked for: at 15:00 the
    // range begins fifteen hours back.
    today.setHours(0, 0, 0, 0);
    if (org) void this.data.load(() => xrData.calendar(org, today, DAYS), quiet);
  }
}

function drawItem(painter: PanelPainter, ctx: PanelContext, item: CalendarItem, row: Rect): void {
  if (item.kind === 'meeting') {
    drawMeeting(painter, ctx, item.meeting, row);
  } else if (item.kind === 'day') {
    const style = { size: TYPE_SCALE.caption, weight: 700, color: panelColours.muted };
    painter.text(item.day, row.x + 8, row.y + row.h / 2 + 4, style);
  } else {
    const { name, startsOn, endsOn } = item.leave;
    painter.box(row, panelColours.warningSoft, 20);
    const place = { x: row.x + 24, middle: row.y + row.h / 2, maxWidth: row.w - 48 };
    drawTwoLines(painter, place, `${name} · ${ctx.t('onLeave')}`, `${startsOn} → ${endsOn}`);
  }
}

function drawMeeting(
  painter: PanelPainter,
  { t, time, actions }: PanelContext,
  { id, title, status, startsAt, host }: CalendarEvents['meetings'][number],
  row: Rect,
): void {
  const middle = row.y + row.h / 2;
  const clock = { size: TYPE_SCALE.item, weight: 700, color: panelColours.accentText };
  painter.text(time(startsAt, 'time'), row.x + 8, middle, clock);
  // The title starts at 176, after the clock, and may run to 40 short of the button's width from
  // the right edge. The button begins 12 short of it, which leaves 28 between them. The width is
  // reserved even when no button is drawn, so titles line up across rows.
  const place = { x: row.x + 176, middle, maxWidth: row.w - JOIN_BUTTON.w - 216 };
  drawTwoLines(painter, place, title, host ? t('hostRole') : '');
  if (!isJoinable({ status })) return;
  const button = { x: row.x + row.w - JOIN_BUTTON.w - 12, y: middle - 32, ...JOIN_BUTTON };
  // The meeting's id travels along as an argument, so the meetings panel learns which one to join.
  const join = () => actions.openPanel('meetings', { join: id });
  painter.button(`join:${id}`, button, t('join'), join, { size: 24 });
}
