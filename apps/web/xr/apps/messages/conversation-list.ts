/*
 * Draws the conversations as a scrolling list of equally high rows, each of which hands its
 * conversation to `select` when pressed. `drawRows` decides which rows are in sight and where they
 * lie; the callback fills one with the avatar, the name, a line of mark and preview, and at the
 * far end the time and the unread count. Nothing is kept between drawings.
 */
import { messageContent } from '#communications/messenger/conversation-rules.ts';
import { messengerTextIn } from '#communications/messenger/messenger-texts.ts';
import type { LastMessageSummary } from '#contracts/communications/chat.ts';
import { joinParts } from '#world/page/labels.ts';
import { drawRows, drawTwoLines } from '#xr/apps/parts/rows.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { drawCountBadge } from '#xr/panels/widgets/badges.ts';
import type { MarkedConversation } from './partner-marks.ts';

const ROW_HEIGHT = 96;
const END_WIDTH = 180;

export function drawConversations(
  painter: PanelPainter,
  ctx: PanelContext,
  panel: XrPanel,
  area: Rect,
  conversations: readonly MarkedConversation[],
  select: (conversation: MarkedConversation) => void,
): void {
  const { time } = ctx;
  drawRows(painter, panel, area, conversations, ROW_HEIGHT, (conversation, row) => {
    const { id, name, mark, unreadCount, lastMessage } = conversation;
    painter.row(`chat:${id}`, row, () => select(conversation));
    const middle = row.y + row.h / 2;
    painter.avatar(name, row.x + 12, middle, 32);
    // The text starts 96 into the row and stops short of the time and the badge: in a row 1000
    // wide it gets 1000 - 180 - 120 = 700, and so ends at 796.
    const place = { x: row.x + 96, middle, maxWidth: row.w - END_WIDTH - 120 };
    const preview = lastMessage ? previewOf(lastMessage, ctx) : '';
    drawTwoLines(painter, place, name, joinParts(mark, preview), {
      weight: unreadCount > 0 ? 700 : 500,
    });

    const end = row.x + row.w - 16;
    const style = { size: TYPE_SCALE.caption, align: 'end', color: panelColours.faint } as const;
    if (lastMessage) painter.text(time(lastMessage.sentAt, 'time'), end, middle - 18, style);
    drawCountBadge(painter, end - 48, middle + 22, unreadCount);
  });
}

function previewOf(message: LastMessageSummary, { t, language }: PanelContext): string {
  // A deleted message gives a dash before its content is looked at. The wearer's own still gets
  // the "you" in front.
  const text = message.deleted ? '—' : messageContent(message, messengerTextIn[language]);
  return message.mine ? `${t('you')}: ${text}` : text;
}
