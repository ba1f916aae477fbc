/*
 * Paints the lower part of the assistant panel: a box with the latest question and answer, an
 * error line if there is one, and the button that opens the keyboard. The box shows either the
 * written exchange handed in by the panel or the words of a voice call from voiceSessionStore.
 * With nothing to show, it offers suggested questions. Nothing is stored here; a new question
 * leaves through the ask callback.
 */
import { plainLines } from '#assistant/rich-text/rich-text-rules.ts';
import { isAssistantCallActive, voiceSessionStore } from '#assistant/voice-store.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { panelColours } from '#xr/panels/theme.ts';

const SUGGESTIONS = ['ailuneSuggestion1', 'ailuneSuggestion2', 'ailuneSuggestion3'] as const;
const LONGEST_QUESTION = 2000;
const ASK_BUTTON = { w: 260, h: 68 };
const ERROR_HEIGHT = 36;
const PADDING = 24;
const LINE_HEIGHT = 36;
const LABEL_HEIGHT = 32;

interface Asking {
  question: string;
  answer: string;
  error: string | null;
  isAsking: boolean;
  ask(text: string): void;
}

/** The last question and its answer, and the way to ask another. */
export function drawConversation(
  painter: PanelPainter,
  ctx: PanelContext,
  area: Rect,
  asking: Asking,
): void {
  const { t, actions } = ctx;
  const { question, error, isAsking, ask } = asking;
  const isCalling = isAssistantCallActive(voiceSessionStore.getState());
  const bottom = area.y + area.h - ASK_BUTTON.h;
  const errorRoom = error ? ERROR_HEIGHT : 0;
  // The box gives up room for the error line. For an area at y 100 and 600 high, the button starts
  // at 632 and the box is 516 high, or 480 with an error, whose text is then centred at 606.
  drawBox(painter, ctx, { ...area, h: bottom - 16 - errorRoom - area.y }, asking, isCalling);
  if (error) {
    const { danger: color } = panelColours;
    const style = { size: TYPE_SCALE.caption, color, maxWidth: area.w };
    painter.text(error, area.x + 8, bottom - 8 - ERROR_HEIGHT / 2, style);
  }
  const type = async () => {
    // What got no answer need not be typed again.
    const initial = error ? question : '';
    const maxLength = LONGEST_QUESTION;
    const request = { title: t('ailuneAsk'), initial, maxLength, keptAs: 'question' };
    const text = await actions.keyboard(request);
    // A keyboard closed without text asks nothing.
    if (text) ask(text);
  };
  const button = { x: area.x, y: bottom, ...ASK_BUTTON };
  painter.button('ask', button, t('ailuneAsk'), () => void type(), {
    glyph: 'keyboard',
    disabled: isCalling || isAsking,
  });
}

function drawBox(
  painter: PanelPainter,
  { t }: PanelContext,
  box: Rect,
  asking: Asking,
  isCalling: boolean,
): void {
  const { surfaceRaised, edge, muted, accentText } = panelColours;
  painter.box(box, surfaceRaised, 20, edge);
  const { phase, heard, reply } = voiceSessionStore.getState();
  // The words of a call stay after it has ended, until the store leaves that phase; a new written
  // question resets it.
  const isSpoken = isCalling || phase === 'ended';
  const question = isSpoken ? heard : asking.question;
  const answer = isSpoken ? reply : asking.answer;
  const inside = { x: box.x + PADDING, w: box.w - 2 * PADDING, h: LINE_HEIGHT };
  let y = box.y + 12;
  // Writes a label and its text at y and moves y on, so the calls must follow the order on screen.
  const write = (label: string, color: string, text: string, mostLines: number) => {
    const style = { size: TYPE_SCALE.min, weight: 600, color };
    painter.text(label, inside.x, y + LABEL_HEIGHT / 2, style);
    y += LABEL_HEIGHT;
    const end = y + mostLines * LINE_HEIGHT;
    const lines = plainLines(text).filter(Boolean);
    for (const [index, line] of lines.entries()) {
      const maxLines = (end - y) / LINE_HEIGHT;
      if (maxLines < 1) break;
      const style = { size: 24, lineHeight: LINE_HEIGHT, maxLines };
      // Marks the last line that fits when more follow. With mostLines 2 and three short lines,
      // the second is drawn with one line of room left and gets the dots; the third finds none and
      // ends the loop.
      const isCut = maxLines < 2 && index < lines.length - 1;
      y += painter.paragraph(isCut ? `${line} …` : line, { ...inside, y }, style);
    }
    y += 8;
  };
  if (question) write(t('you'), muted, question, 2);
  if (answer) {
    // Room left under the question, less the answer's own label. In a box at y 100 and 516 high, a
    // question of one line leaves y at 188 and 388 of room, so 10 lines; a tight box still gets
    // one.
    const room = box.y + box.h - 8 - y - LABEL_HEIGHT;
    write(t('ailune'), accentText, answer, Math.max(1, Math.floor(room / LINE_HEIGHT)));
  } else if (asking.isAsking) {
    // Gives way to the answer as soon as its first piece arrives.
    painter.text(t('ailuneThinking'), inside.x, y + LINE_HEIGHT / 2, { color: muted });
  } else if (!question) {
    drawSuggestions(painter, t, box, isCalling, asking.ask);
  }
}

function drawSuggestions(
  painter: PanelPainter,
  t: PanelContext['t'],
  box: Rect,
  disabled: boolean,
  ask: (text: string) => void,
): void {
  const gap = 12;
  // Four gaps are set aside, above, between and below the three buttons. A box 200 high gives
  // buttons of about 51, a tall one stops at 68.
  const h = Math.min(68, (box.h - 4 * gap) / SUGGESTIONS.length);
  // Centres the group; the added gap makes up for the one counted after the last button. In a box
  // 516 high the buttons take 228, which leaves 144 above and below.
  const top = box.y + (box.h - SUGGESTIONS.length * (h + gap) + gap) / 2;
  for (const [index, key] of SUGGESTIONS.entries()) {
    const text = t(key);
    const rect = { x: box.x + PADDING, y: top + index * (h + gap), w: box.w - 2 * PADDING, h };
    // Sends the translated text itself, just as if it had been typed.
    painter.button(key, rect, text, () => ask(text), { size: 24, disabled });
  }
}
