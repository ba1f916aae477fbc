/*
 * Draws a thread as bubbles from oldest to newest, the wearer's own at the right and the others at
 * the left. Heights are worked out from the wrapped text first, because both the scroll position
 * and the rows depend on them. The scroll position lives in the panel and is moved to the end here
 * before the rows are drawn.
 */
import { withOwnInvitation } from '#communications/messenger/call-invitation.ts';
import { messengerTextIn } from '#communications/messenger/messenger-texts.ts';
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { richTextToPlain } from '#rules/communications/rich-text/parse-rich-text.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { drawRows } from '#xr/apps/parts/rows.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { wrapText } from '#xr/panels/painter/text-rules.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { panelColours } from '#xr/panels/theme.ts';

const BODY = { size: 23 };
const LINE_HEIGHT = 32;
const MOST_LINES = 8;
const PADDING = 20;
/** Of a bubble without its body, and of the gap below it. */
const FRAME_HEIGHT = 70;

/** The newest message comes last. A thread shows it first, and goes on doing so until scrolled. */
export function drawThread(
  painter: PanelPainter,
  ctx: PanelContext,
  panel: XrPanel,
  area: Rect,
  messages: readonly ChatMessage[],
): void {
  const width = area.w * 0.7;
  const heightOf = (message: ChatMessage) => {
    // Has to use the same font, width and words as `drawBubble`, or the measured height would not
    // fit the text.
    const fits = (line: string) => painter.measure(line, BODY) <= width - 2 * PADDING;
    const lines = wrapText(wordsOf(message, ctx), MOST_LINES, fits);
    // A message without words still gets one line, 70 + 32 = 102, and the longest gets eight, 70 +
    // 256 = 326.
    return FRAME_HEIGHT + LINE_HEIGHT * Math.max(1, lines.length);
  };
  // Sorts a copy, as the list belongs to the caller. Times are compared as text, which gives the
  // right order for ISO times of one format.
  const sorted = [...messages].sort((one, other) => (one.sentAt < other.sentAt ? -1 : 1));
  // True at the end, and also right after `select`, which sets both to 0. With a total of 2000 and
  // an area 500 high, the scroll becomes 1500; a short thread stays at 0.
  if (panel.scroll >= panel.maxScroll) {
    const total = sorted.reduce((sum, message) => sum + heightOf(message), 0);
    panel.scroll = Math.max(0, total - area.h);
  }
  drawRows(painter, panel, area, sorted, heightOf, (message, row) => {
    // Without the first check, a message with no sender would count as the wearer's own when `me`
    // is missing too, since both sides would be undefined.
    const isOwn = Boolean(message.senderUserId) && message.senderUserId === ctx.me?.userId;
    const x = isOwn ? row.x + row.w - width : row.x;
    drawBubble(painter, ctx, message, { ...row, x, w: width }, isOwn);
  });
}

function drawBubble(
  painter: PanelPainter,
  ctx: PanelContext,
  message: ChatMessage,
  box: Rect,
  isOwn: boolean,
): void {
  const { t, time } = ctx;
  const { accentSoft, surfaceRaised, muted: color } = panelColours;
  painter.box(box, isOwn ? accentSoft : surfaceRaised, 20);
  const { name, sentAt } = message;
  const x = box.x + PADDING;
  const w = box.w - 2 * PADDING;
  // Apart from a Latin name, or an Arabic "AM" would stand on its far side.
  const sent = isolateText(time(sentAt, 'time'));
  const first = `${isOwn ? t('you') : isolateText(name)} · ${sent}`;
  const style = { size: TYPE_SCALE.min, weight: 600, color, maxWidth: w };
  painter.text(first, x, box.y + 24, style);
  // The 70 of the frame are these 42 above the text, 20 below it and the gap of 8 that `drawRows`
  // takes off.
  const body = { x, y: box.y + 42, w, h: box.h - 42 };
  painter.paragraph(wordsOf(message, ctx), body, {
    ...BODY,
    lineHeight: LINE_HEIGHT,
    maxLines: MOST_LINES,
  });
}

/** Also of what is heard, chosen or opened on the flat screen. */
function wordsOf(message: ChatMessage, { language }: PanelContext): string {
  const { body, deletedAt, poll, attachments } = message;
  // Comes before everything else, so that no text, poll or file name of a deleted message is
  // shown.
  if (deletedAt) return '—';
  const t = messengerTextIn[language];
  const files = attachments.map(({ voice, transcript, name }) =>
    voice ? `🎤 ${transcript || t('voiceNote')}` : `📎 ${isolateText(name)}`,
  );
  // A message without a body or a poll leaves an empty entry here, which the filter drops before
  // joining.
  const words = [richTextToPlain(withOwnInvitation(body, t)), poll && `📊 ${poll.question}`];
  return [...words, ...files].filter(Boolean).join(' ');
}
