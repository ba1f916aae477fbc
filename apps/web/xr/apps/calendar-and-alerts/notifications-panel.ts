/*
 * Lists the notifications of an organisation and lets the wearer mark them as read. Loads come
 * from opening the panel, a retry, a press on an unread row or an outside call to refresh, and
 * they share one path that ends by reporting the unread count through onUnread. Whoever made the
 * panel can thus keep a badge up to date while the panel itself is closed. Drawing reads only what
 * the slot holds.
 */
import type {
  NotificationList,
  NotificationRecord,
} from '#contracts/notifications/notifications.ts';
import { deviceTimeZone } from '#contracts/time-zones.ts';
import { noticeBody, noticeTitle } from '#rules/notifications/notice-titles.ts';
import { areaBelow, drawRows } from '#xr/apps/parts/rows.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { AsyncSlot } from '#xr/panels/slot/async-slot.ts';
import { drawSlotState } from '#xr/panels/slot/draw-slot-state.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { MOST_NOTIFICATIONS, xrData } from '#xr/xr-data.ts';

const ROW_HEIGHT = 104;
const TIME_WIDTH = 260;

export class XrNotificationsPanel extends XrPanel {
  readonly id = 'notifications';
  readonly data = new AsyncSlot<NotificationList>(() => {
    this.dirty = true;
  });
  /**
   * Called with the service's own count after a load, not with a count of the listed items, which
   * may be cut short.
   */
  readonly onUnread: (count: number) => void;

  constructor(onUnread: (count: number) => void) {
    super();
    this.onUnread = onUnread;
  }

  override onOpen(ctx: PanelContext): void {
    this.refresh(ctx);
  }

  /**
   * Needs no open panel, so it can also serve just to renew the count.
   */
  refresh({ org }: PanelContext): void {
    void this.#load(org, true);
  }

  draw(painter: PanelPainter, ctx: PanelContext): void {
    const { t, org, actions } = ctx;
    painter.background();
    // A list as long as the limit may have left out older entries, so the subtitle says that only
    // the newest are shown. A list of exactly that length gets it too.
    const isCut = (this.data.data?.items.length ?? 0) >= MOST_NOTIFICATIONS;
    const top = painter.header(t('notifications'), {
      subtitle: isCut ? t('newestOnly') : undefined,
      onClose: () => actions.closePanel(this.id),
    });
    const area = areaBelow(painter, top);
    const isEmpty = ({ items }: NotificationList) => items.length === 0;
    const retry = () => void this.#load(org);
    if (!drawSlotState(painter, ctx, area, this.data, isEmpty, t('empty'), retry, 'bell')) return;
    const { items } = this.data.data;
    drawRows(painter, this, area, items, ROW_HEIGHT, (item, row) => {
      // Rows already read get no press action, so a second press cannot send the same request
      // again once the row is redrawn.
      const read = org && !item.read_at ? () => void this.#read(org, item) : undefined;
      painter.row(`read:${item.id}`, row, read);
      drawNotification(painter, ctx, item, row);
    });
  }

  async #load(org: string | null, quiet = false): Promise<void> {
    if (!org) return;
    await this.data.load(() => xrData.notifications(org), quiet);
    // Waits for the load; before it the slot would still give the old count, or none.
    if (this.data.data) this.onUnread(this.data.data.unread);
  }

  /** Shown as read at once; the next load tells whether the service agrees. */
  async #read(org: string, item: NotificationRecord): Promise<void> {
    // Changes the record inside the slot's data, so the next draw shows it without its dot and in
    // lighter type. The unread count stays as it was until the load below brings a new one.
    item.read_at = new Date().toISOString();
    this.dirty = true;
    // A failure becomes null, which skips the reload and leaves the row as it is now shown.
    const answer = await xrData.readNotification(org, item.id).catch(() => null);
    if (answer) await this.#load(org, true);
  }
}

function drawNotification(
  painter: PanelPainter,
  { time, language }: PanelContext,
  item: NotificationRecord,
  row: Rect,
): void {
  const { read_at, created_at } = item;
  const title = noticeTitle(item, language);
  // A missed call says nothing more than whose it was.
  const body =
    noticeBody(item, language, deviceTimeZone()) || (item.actor_name !== title && item.actor_name);
  const { accent, muted, faint } = panelColours;
  const middle = row.y + row.h / 2;
  // With a body the title moves up 18 and the body sits 20 below the middle; alone, the title is
  // centred.
  const line = body ? middle - 18 : middle;
  if (!read_at) painter.dot(row.x + 22, line, 8, accent);
  const x = row.x + 48;
  const weight = read_at ? 500 : 700;
  const maxWidth = row.w - TIME_WIDTH - 72;
  painter.text(title, x, line, { size: TYPE_SCALE.item, weight, maxWidth });
  const small = { size: TYPE_SCALE.caption };
  const end = row.x + row.w - 20;
  painter.text(time(created_at), end, line, { ...small, align: 'end', color: faint });
  if (body) painter.text(body, x, middle + 20, { ...small, color: muted, maxWidth: row.w - 72 });
}
