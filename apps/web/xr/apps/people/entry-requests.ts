/*
 * Draws the strip of people who ask to be let in, with a button to approve and one to refuse
 * beside each name. requestsOf reads the live store at the moment of drawing and brings visits and
 * knocks into one shape, so the drawing loop needs no case for either. A press runs the decide
 * function kept in the request, which passes the id back through the caller's EntryDecisions.
 */
import { useLiveStore } from '#core/live/live-store.ts';
import { joinParts } from '#world/page/labels.ts';
import { drawHeading, drawTwoLines } from '#xr/apps/parts/rows.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { roomNameOf } from './room-names.ts';

export interface EntryDecisions {
  /** The visits that are being decided. */
  busy: ReadonlySet<string>;
  notice: string | null;
  decideVisit(visitId: string, approve: boolean): void;
  decideKnock(knockId: string, accept: boolean): void;
}

interface EntryRequest {
  id: string;
  name: string;
  detail: string;
  isBusy: boolean;
  decide(accept: boolean): void;
}

/**
 * Visitors come before colleagues, so with two visitors and two knocks the second knock is not
 * drawn until one of the others leaves the store.
 */
const MOST_SHOWN = 3;
const ROW_HEIGHT = 84;
const BUTTON_WIDTH = 170;

/** Visitors at the door and colleagues who knock; gives the height used. */
export function drawEntryRequests(
  painter: PanelPainter,
  { t }: PanelContext,
  top: number,
  decisions: EntryDecisions,
): number {
  const waiting = requestsOf(t, decisions);
  // Zero means that nothing was drawn, so the caller can add the result to its own offset without
  // a test.
  if (waiting.length === 0) return 0;
  const { warning: color } = panelColours;
  let y = top + 8;
  y += drawHeading(painter, t('requests'), y, color);
  for (const { id, name, detail, isBusy, decide } of waiting.slice(0, MOST_SHOWN)) {
    const middle = y + ROW_HEIGHT / 2;
    painter.avatar(name, 40, middle, 30, panelColours.warningSoft);
    // The text ends at width - 420, which leaves 28 before the first button at width - 392.
    drawTwoLines(painter, { x: 120, middle, maxWidth: painter.width - 540 }, name, detail);
    const letIn = {
      x: painter.width - 40 - 2 * BUTTON_WIDTH - 12,
      y: middle - 32,
      w: BUTTON_WIDTH,
      h: 64,
    };
    const refuse = { ...letIn, x: letIn.x + BUTTON_WIDTH + 12 };
    const look = { size: 24, disabled: isBusy };
    painter.button(`approve:${id}`, letIn, t('approve'), () => decide(true), {
      ...look,
      variant: 'primary',
    });
    painter.button(`refuse:${id}`, refuse, t('refuse'), () => decide(false), {
      ...look,
      variant: 'danger',
    });
    y += ROW_HEIGHT;
  }
  if (decisions.notice) y += drawHeading(painter, decisions.notice, y, color);
  painter.divider(y + 4);
  // With two requests and no notice this is 8, the heading, 168 for the rows and 6.
  return y + 6 - top;
}

function requestsOf(t: PanelContext['t'], decisions: EntryDecisions): EntryRequest[] {
  const { guestRequests, knocks } = useLiveStore.getState();
  const visitors = guestRequests.map(({ visitId, name }) => ({
    id: visitId,
    name,
    detail: t('guestWaiting'),
    isBusy: decisions.busy.has(visitId),
    decide: (approve: boolean) => decisions.decideVisit(visitId, approve),
  }));
  const colleagues = knocks.map(({ knockId, name, roomId }) => ({
    id: knockId,
    name,
    detail: joinParts(t('knockAt'), roomNameOf(roomId)),
    isBusy: false,
    decide: (accept: boolean) => decisions.decideKnock(knockId, accept),
  }));
  return [...visitors, ...colleagues];
}
