/*
 * Paints a running call: connection state, a shared screen if there is one, the participants and
 * the controls. A y position moves down as the upper parts are drawn, while the controls are
 * placed from the bottom edge and the list gets what lies between. Peers and connection are read
 * from the communications store at each drawing; the panel is passed along for the rows, and
 * leaving is left to the caller.
 */
import {
  communicationsPanelStore,
  type MeetingPeer,
} from '#world/state/communications-panel-store.ts';
import { drawHeading, drawRows } from '#xr/apps/parts/rows.ts';
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { drawCallControls } from './call-controls.ts';

const STATUS_HEIGHT = 44;
const SCREEN_HEIGHT = 108;
const CONTROLS_HEIGHT = 88;
const PERSON_HEIGHT = 80;

/** The meeting in which the wearer is. */
export function drawCall(
  painter: PanelPainter,
  ctx: PanelContext,
  panel: XrPanel,
  area: Rect,
  leave: () => void,
): void {
  const { peers } = communicationsPanelStore.getState();
  let { y } = area;
  drawConnection(painter, ctx, y + STATUS_HEIGHT / 2);
  y += STATUS_HEIGHT;
  // Takes the first peer with a screen; if two share at once, the second is not mentioned here.
  const sharing = peers.find(({ screen }) => screen);
  if (sharing) {
    // The box is 12 shorter than the step that follows, which leaves a gap before the heading.
    drawSharedScreen(painter, ctx, { ...area, y, h: SCREEN_HEIGHT - 12 }, sharing);
    y += SCREEN_HEIGHT;
  }
  y += drawHeading(painter, ctx.t('participants'), y);

  // Measured from the area's end, so the controls stay put whether or not a screen is shared.
  const bottom = area.y + area.h - CONTROLS_HEIGHT;
  // Sorts a copy, because sort works in place and the array belongs to the store. Speakers move to
  // the front, and since sorting is stable, those who are equal keep their order.
  const sorted = [...peers].sort((one, other) => Number(other.speaking) - Number(one.speaking));
  drawRows(painter, panel, { ...area, y, h: bottom - y }, sorted, PERSON_HEIGHT, (peer, row) =>
    drawParticipant(painter, ctx, peer, row),
  );
  drawCallControls(painter, ctx, { ...area, y: bottom + 12, h: CONTROLS_HEIGHT - 12 }, leave);
}

function drawConnection(painter: PanelPainter, { t }: PanelContext, middle: number): void {
  const { connection } = communicationsPanelStore.getState();
  const { success, warning } = panelColours;
  const isConnected = connection === 'connected';
  // Used only when not connected: "failed" reads as offline, and any other state as reconnecting.
  const lost = connection === 'failed' ? 'offline' : 'reconnecting';
  painter.dot(50, middle, 8, isConnected ? success : warning);
  painter.text(t(isConnected ? 'inMeeting' : lost), 72, middle, { weight: 600 });
}

function drawSharedScreen(
  painter: PanelPainter,
  { t, actions }: PanelContext,
  box: Rect,
  { identity, name }: MeetingPeer,
): void {
  const { surfaceRaised, edge, muted, accentText } = panelColours;
  painter.box(box, surfaceRaised, 20, edge);
  const middle = box.y + box.h / 2;
  drawGlyph(painter, 'screen', box.x + 48, middle, 44, accentText);
  const button = { x: box.x + box.w - 276, y: middle - 32, w: 260, h: 64 };
  // The text starts 92 into the box, so taking off 120 leaves 28 between it and the button.
  const maxWidth = button.x - box.x - 120;
  const x = box.x + 92;
  // Two texts, since each is written in the direction of its own script.
  const sharing = t('sharing');
  // The name gets what remains once the second text and a gap of 8 are taken off, so a long name
  // cannot push that text into the button.
  const who = { weight: 600, maxWidth: maxWidth - painter.measure(sharing) - 8 };
  painter.text(name, x, middle - 18, who);
  // A cut name takes up only its allowed width. With 400 in all and 120 for the second text, the
  // name may use 272; if it measures 500, the second text still starts at 280 and ends at 400.
  const nameWidth = Math.min(painter.measure(name, who), who.maxWidth);
  painter.text(sharing, x + nameWidth + 8, middle - 18);
  const note = { size: TYPE_SCALE.caption, color: muted, maxWidth };
  painter.text(t('screenOnWall'), x, middle + 20, note);
  // Hands over the peer's identity along with the name, which tells the screen panel whose screen
  // is meant.
  const show = () => actions.openPanel('screen', { identity, name });
  painter.button('screen', button, t('viewScreen'), show, {
    variant: 'primary',
    glyph: 'expand',
    size: 24,
  });
}

function drawParticipant(
  painter: PanelPainter,
  { t }: PanelContext,
  { identity, name, local, speaking, microphone }: MeetingPeer,
  row: Rect,
): void {
  const { text, faint, success } = panelColours;
  painter.row(`peer:${identity}`, row, undefined, speaking);
  const middle = row.y + row.h / 2;
  painter.avatar(name, row.x + 12, middle, 28);
  const shown = local ? `${name} (${t('you')})` : name;
  // Keeps 380 of the row free of the name, for the space before it and for the speaking label and
  // microphone at the end.
  const maxWidth = row.w - 380;
  painter.text(shown, row.x + 88, middle, { size: TYPE_SCALE.item, weight: 600, maxWidth });
  const end = row.x + row.w - 40;
  if (speaking) {
    const style = { size: TYPE_SCALE.caption, weight: 600, align: 'end', color: success } as const;
    painter.text(t('speaking'), end - 40, middle, style);
  }
  drawGlyph(painter, microphone ? 'mic' : 'micOff', end, middle, 32, microphone ? text : faint);
}
