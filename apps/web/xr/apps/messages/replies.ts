/*
 * Draws the lower part of an open thread: four ready answers in two columns, and below them the
 * button for typing one, with the outcome of the last send beside it. A ready answer is sent as
 * soon as it is pressed, while a typed one first goes through the keyboard. Nothing is kept here;
 * the caller passes the status, the unsent text and whether sending is under way for each drawing.
 */
import type { Conversation } from '#contracts/communications/chat.ts';
import { drawOutcome, type Outcome } from '#xr/apps/parts/outcome.ts';
import { drawHeading } from '#xr/apps/parts/rows.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';

const QUICK_REPLIES = ['qrOnMyWay', 'qrInVr', 'qrThanks', 'qrJoining'] as const;
const LONGEST_REPLY = 1000;
const MARGIN = 32;
const GAP = 12;
const BUTTON_HEIGHT = 64;
/** From the thread down to the panel's edge, but for its usual margin. */
export const REPLIES_HEIGHT = 44 + 3 * (BUTTON_HEIGHT + GAP);

interface Replying {
  conversation: Pick<Conversation, 'id' | 'name'>;
  status: Outcome | null;
  disabled: boolean;
  unsent: string;
  send(text: string): void;
  /** In place of what was unsent. */
  sendTyped(text: string): void;
}

/** Ready answers, and the way to type another. */
export function drawReplies(
  painter: PanelPainter,
  { t, actions }: PanelContext,
  { conversation, status, disabled, unsent, send, sendTyped }: Replying,
): void {
  // In a panel 820 high, 820 - 24 - 272 gives 524. The heading takes 44, so the answers start at
  // 568 and the reply button at 720.
  let y = painter.height - 24 - REPLIES_HEIGHT;
  y += drawHeading(painter, t('quickReplies'), y);
  const w = (painter.width - 2 * MARGIN - GAP) / 2;
  for (const [index, key] of QUICK_REPLIES.entries()) {
    const text = t(key);
    const x = MARGIN + (index % 2) * (w + GAP);
    // The remainder picks the column and the quotient the row: index 3 lands at the right of the
    // second row.
    const rect = { x, y: y + Math.floor(index / 2) * (BUTTON_HEIGHT + GAP), w, h: BUTTON_HEIGHT };
    painter.button(`quick:${key}`, rect, text, () => send(text), { size: 24, disabled });
  }

  // Steps over exactly two rows. A fifth answer would need another row here and in
  // `REPLIES_HEIGHT`.
  y += 2 * (BUTTON_HEIGHT + GAP);
  const reply = async () => {
    const text = await actions.keyboard({
      title: `${t('reply')} · ${conversation.name}`,
      initial: unsent,
      maxLength: LONGEST_REPLY,
      keptAs: `reply:${conversation.id}`,
    });
    // Null and empty text both end here without sending.
    if (text) sendTyped(text);
  };
  const button = { x: MARGIN, y, w: 260, h: BUTTON_HEIGHT };
  painter.button('reply', button, t('reply'), () => void reply(), {
    variant: 'primary',
    glyph: 'keyboard',
    disabled,
  });
  if (status) drawOutcome(painter, status, { x: MARGIN + 284, y: y + BUTTON_HEIGHT / 2 });
}
