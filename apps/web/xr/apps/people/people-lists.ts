/*
 * Draws the two lists of the people panel: the players who are in the office now, and the
 * company's directory. Both go through drawPerson, which paints the avatar, the presence dot and
 * two lines of text; the first list adds a button that walks the wearer to the person. A player's
 * second line comes from whereabouts, which looks up rooms and speakers in the stores while
 * drawing, and a colleague's comes from the directory entry.
 */
import type { PlayerState } from '#contracts/office/live.ts';
import type { DirectoryEntry } from '#contracts/people/members.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { joinParts } from '#world/page/labels.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { drawRows, drawTwoLines } from '#xr/apps/parts/rows.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { presenceColour } from '#xr/panels/widgets/badges.ts';
import { roomNameOf } from './room-names.ts';

const ROW_HEIGHT = 96;
const BUTTON_WIDTH = 200;
/** Beside somebody, not inside them. */
const POLITE_DISTANCE_M = 0.9;

export function drawPeopleHere(
  painter: PanelPainter,
  ctx: PanelContext,
  panel: XrPanel,
  area: Rect,
  seeCompany: () => void,
): void {
  const { t, actions } = ctx;
  const people = Object.values(useLiveStore.getState().players);
  if (people.length === 0) {
    const action = { label: t('seeCompany'), run: seeCompany };
    painter.state(area, t('nobodyHere'), undefined, action, 'people');
    return;
  }
  // Object.values gives a new array, so sorting it in place leaves the store untouched.
  const sorted = people.sort((one, other) => one.name.localeCompare(other.name));
  drawRows(painter, panel, area, sorted, ROW_HEIGHT, (person, row) => {
    // The text starts 92 into the row and so ends 248 before its right edge, 36 short of the
    // button.
    const textWidth = row.w - BUTTON_WIDTH - 140;
    drawPerson(painter, row, person, whereabouts(person, t), textWidth);
    const button = {
      x: row.x + row.w - BUTTON_WIDTH - 12,
      y: row.y + 12,
      w: BUTTON_WIDTH,
      h: 64,
    };
    // Runs at the press, perhaps long after the draw. Someone who has left since then is missing
    // from the store, and the place known from the drawing serves instead.
    const walk = () => {
      // They walk on while the list stands as it was drawn.
      const { position, floorId } = useLiveStore.getState().players[person.sessionId] ?? person;
      const { x, y, z } = position;
      // Shifted on both axes, the goal lies about 1.27 m from the person in a straight line; the
      // height is kept.
      const beside = { x: x + POLITE_DISTANCE_M, y, z: z + POLITE_DISTANCE_M };
      // The panel stays open when walkTo gives false.
      if (actions.walkTo(beside, floorId)) actions.closePanel(panel.id);
    };
    painter.button(`walk:${person.sessionId}`, button, t('goTo'), walk, { size: 24 });
  });
}

export function drawColleagues(
  painter: PanelPainter,
  panel: XrPanel,
  area: Rect,
  people: readonly DirectoryEntry[],
): void {
  drawRows(painter, panel, area, people, ROW_HEIGHT, (person, row) => {
    const { name = '', position, department, location } = person;
    // In a right-to-left layout a missing Arabic room name falls back to the other one.
    const room = painter.rtl ? (location?.roomAr ?? location?.room) : location?.room;
    const detail = joinParts(position, department, room);
    drawPerson(painter, row, { name, status: person.status }, detail, row.w - 120);
  });
}

function drawPerson(
  painter: PanelPainter,
  { x, y, h }: Rect,
  { name, status }: { name: string; status?: string | undefined },
  detail: string,
  maxWidth: number,
): void {
  const middle = y + h / 2;
  painter.avatar(name, x + 8, middle, 32);
  painter.dot(x + 64, middle + 22, 9, presenceColour(status));
  drawTwoLines(painter, { x: x + 92, middle, maxWidth }, name, detail);
}

function whereabouts({ name, actorType, roomId }: PlayerState, t: PanelContext['t']): string {
  const { peers } = communicationsPanelStore.getState();
  const isSpeaking = peers.some((peer) => peer.speaking && peer.name === name);
  return joinParts(
    actorType === 'guest' && t('guest'),
    roomNameOf(roomId),
    isSpeaking && t('speaking'),
  );
}
